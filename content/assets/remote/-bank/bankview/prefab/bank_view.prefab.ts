/*
 * Lays out the piggy bank window from top to bottom: a stage with the pig, the saved sum, a
 * progress bar with gifts and a purchase mark, a message, and a row of buttons. The amounts, the
 * limit and the price have no text here; the labels are only named slots for them.
 */
import {
  badge,
  button,
  icon,
  label,
  node,
  offerSceneY,
  offerStage,
  plate,
  pressable,
  progressBar,
  row,
  sceneProp,
  sentence,
  sprite,
  window,
} from '../../../../../kit';
import { piggyBank } from '../../../../../kit/pig';

/**
 * Sets the window's height and, through offerSceneY, the height of the stage. The other y values
 * are fixed numbers: the buttons at -356 with height 104 end at -408, which is 42 above the lower
 * edge at -450.
 */
const HEIGHT = 900;

/**
 * A function, so that each of the three gifts gets its own nodes. They share one name and have no
 * x, so they lie on the same spot until they are moved along the bar.
 */
const gift = () =>
  node(
    'gift',
    {},
    sprite(
      'tile',
      'tile/reward',
      pressable({ width: 76, height: 76 }),
      icon('icon', 'high-voltage', 54, { y: 8 }),
      label('amount', { size: 24, look: 'number', y: -22 }),
    ),
    badge('dot', { x: 32, y: 32 }),
    sprite('tick', 'badge/tick', { x: 32, y: 32 }),
  );

export const bankView = window(
  'bank_view',
  { title: 'bank_title', width: 690, height: HEIGHT },
  offerStage(
    'scene',
    { role: 'sky', y: offerSceneY(HEIGHT) },
    sceneProp('gem-stone', 92, -226, -50, 14),
    sceneProp('star', 60, -258, 56, -10),
    sceneProp('gem-stone', 76, 232, 30, -14),
    sceneProp('star', 66, 240, -76, 10),
  ),
  piggyBank('pig_spine', { y: 104, scale: 1.05 }),
  row(
    'sum',
    { y: 46, gap: 8, width: 500, height: 80 },
    label('saved', { text: 'bank_saved', size: 36 }),
    icon('gem', 'gem-stone', 64),
    label('savings', { size: 64, look: 'sky', string: '0' }),
  ),
  plate('well', 'window/well', { y: -110, width: 634, height: 204 }),
  node(
    'way',
    { x: -8, y: -124 },
    progressBar('progress', { role: 'sky', width: 530 }),
    label('limit', { size: 25, look: 'number', x: -200 }),
    node('gifts', { y: 64 }, gift(), gift(), gift()),
    node(
      'buy_mark',
      {},
      sprite('notch', 'plain', { width: 6, height: 56, y: -12, color: '#FFA62B' }),
      plate(
        'plate',
        'pill/honey',
        { y: -50, width: 170, height: 30, scale: 1.2 },
        label('buy_score', { size: 21, look: 'honey', width: 156 }),
      ),
    ),
  ),
  sentence('message', { size: 26, lines: 2, width: 590, y: -256 }),
  row(
    'buttons',
    { y: -356, gap: 24, width: 634, height: 104 },
    button('claim_btn', { height: 104, width: 280, labelName: 'claim_text' }),
    button('buy_btn', { role: 'honey', height: 104, width: 300, labelName: 'price' }),
    button('go_btn', { role: 'sky', text: 'bank_go', height: 104 }),
  ),
);
