/*
 * Builds the payment window, which has two states as sibling nodes: open, with a receipt and three
 * buttons for paying, failing and cancelling, and closed, with a message and an OK button. Only
 * open starts active.
 */
import {
  button,
  card,
  iconOnDisc,
  label,
  node,
  rewardTile,
  row,
  sentence,
  sprite,
  sunkenPanel,
  window,
} from '../../../../kit';

/**
 * The height also sets the paper's y. At -165, half of 330, its upper edge lies exactly on the
 * receipt's origin.
 */
const PAPER = { width: 500, height: 330 };

/**
 * Four tiles of 108 and three gaps of 8 take 456, which fits on the paper's width of 500.
 */
const TILE = 108;

/**
 * Index 9 is the middle of the 19 dots, so the line runs from x -198 to 198 in steps of 22 and
 * stays centred on the paper.
 */
const perforation = Array.from({ length: 19 }, (_, index) =>
  sprite('dot', 'disc', { color: '#E8CFAE', width: 8, height: 8, x: (index - 9) * 22, y: -30 }),
);

/** The receipt. Its origin is at the upper edge, so that it can slide out of the slot. */
const receipt = node(
  'receipt',
  { y: 268 },
  card(
    'paper',
    { ...PAPER, y: -PAPER.height / 2 },
    row(
      'goods',
      { y: 92, height: TILE, gap: 8 },
      ...Array.from({ length: 4 }, () => rewardTile('tile', { size: TILE, amount: '×60' })),
    ),
    label('good', { string: '一小袋钻石', size: 33, width: 420, y: 8 }),
    ...perforation,
    label('total', { text: 'till_total', size: 30, look: 'soft', x: -160, y: -90 }),
    label('price', { string: '￥6', size: 64, look: 'honey', anchorX: 1, x: 196, y: -90 }),
  ),
);

/**
 * The receipt follows the slot and is therefore drawn over it. Its origin at y 268 lies within the
 * slot, which spans 244 to 300.
 */
export const tillView = window(
  'till_view',
  { title: 'till_title', role: 'sky', height: 780, view: { viewLayer: 5 } },
  node(
    'open',
    {},
    sunkenPanel('slot', { width: 556, height: 56, y: 272 }),
    receipt,
    sentence('note', { text: 'till_note', look: 'soft', width: 540, y: -102 }),
    button('till_pay_btn', {
      text: 'till_pay',
      deliberate: true,
      height: 104,
      width: 480,
      y: -192,
    }),
    button('till_fail_btn', {
      text: 'till_fail',
      role: 'rose',
      height: 74,
      width: 228,
      x: -126,
      y: -300,
    }),
    button('till_cancel_btn', {
      text: 'ui_cancel',
      role: 'sky',
      height: 74,
      width: 228,
      x: 126,
      y: -300,
    }),
  ),
  node(
    'closed',
    { active: false },
    iconOnDisc('halo', 'locked', { y: 140, scale: 1.4 }),
    label('message', { text: 'till_closed', size: 38, y: -60 }),
    sentence('reason', { text: 'till_closed_note', look: 'soft', width: 540, y: -122 }),
    button('ok_btn', { text: 'ui_ok', y: -270 }),
  ),
);
