/*
 * Builds the daily card box window. Fanned card backs, a glow and a large icon fill the stage, and
 * below it are a video button and a gem button, each with a label under it at the same x.
 */
import { button, icon, label, sprite, sunkenPanel, window } from '../../../../kit';
import { cardFrame } from '../../../../kit/card';

/**
 * The outer cards come first, so the inner ones lie over them. Place 2 gives x 184, y 10 - 40 =
 * -30 and angle -26. Place 0 is left out, because the box icon covers the middle.
 */
const fanned = [-2, 2, -1, 1].map((place) =>
  sprite(`back_${place + 2}`, cardFrame('card_back'), {
    x: place * 92,
    y: 10 - Math.abs(place) ** 2 * 10,
    angle: place * -13,
    scale: 0.62,
  }),
);

export const dailyCardBoxView = window(
  'video_chest_view',
  { title: 'card_chest_title', role: 'sky', height: 740 },
  sunkenPanel(
    'stage',
    { y: 130, width: 572, height: 330 },
    ...fanned,
    sprite('glow', 'glow', { width: 380, height: 330, color: '#FFE9A8' }),
    icon('box', 'flower-playing-cards', 200),
  ),
  label('note', { text: 'card_chest_note', size: 32, width: 560, y: -88 }),
  button('video_btn', {
    text: 'card_chest_free',
    role: 'sky',
    icon: 'clapper-board',
    x: -142,
    y: -204,
  }),
  button('buy_btn', {
    string: '15',
    role: 'honey',
    icon: 'gem-stone',
    labelName: 'price',
    x: 142,
    y: -204,
  }),
  label('videos_left', { size: 27, look: 'soft', x: -142, y: -286 }),
  label('purchases_left', { size: 27, look: 'soft', x: 142, y: -286 }),
);
