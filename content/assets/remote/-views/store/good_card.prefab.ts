/*
 * Lays out a product card whose three buttons share one spot at the foot, with buy_btn active at
 * first and the other two inactive. The prices, counts and names here are placeholders in the form
 * of plain strings, while texts that stay the same use keys. The sold_out veil is the last child
 * and has the size of the card, so it covers everything else once it is activated.
 */
import { button, card, icon, label, plate, priceButton, sprite } from '../../../../kit';

/**
 * Spread into all three buttons, so that swapping one for another doesn't move the foot of the
 * card.
 */
const foot = { height: 74, y: -78 } as const;

/** One product in the store. Only one of its three buttons is visible at a time. */
export const productCard = card(
  'good_card',
  { width: 222, height: 252 },
  sprite('disc', 'disc', { y: 14, color: '#FFF0CF' }),
  icon('picture', 'wrapped-gift', 112, { y: 20 }),
  label('name', { string: '礼盒', y: 101, width: 190 }),
  label('amount', {
    string: '×1',
    size: 32,
    look: 'number',
    align: 'right',
    x: 40,
    y: -20,
    width: 124,
  }),
  plate(
    'stock',
    'pill/small',
    { x: -68, y: -22, width: 64, height: 26 },
    label('stock_count', { string: '剩3', size: 20, look: 'pale' }),
  ),
  priceButton('buy_btn', { ...foot, iconName: 'currency', labelName: 'price', string: '10' }),
  button('free_btn', { ...foot, text: 'store_free', active: false }),
  button('video_btn', {
    ...foot,
    role: 'sky',
    icon: 'clapper-board',
    labelName: 'video_text',
    text: 'store_free',
    active: false,
  }),
  plate(
    'tag',
    'card/tag',
    { x: -68, y: 62, width: 94, height: 36 },
    label('tag_text', { string: '-30%', size: 23, look: 'pale', y: 1, width: 84 }),
  ),
  plate(
    'sold_out',
    'card/veil',
    { width: 222, height: 252, active: false },
    plate(
      'stamp',
      'card/stamp',
      { y: 16, width: 160, height: 56, angle: 12 },
      label('stamp_text', { text: 'UI_shouqing', size: 31, look: 'pale' }),
    ),
  ),
);
