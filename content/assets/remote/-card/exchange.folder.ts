/*
 * Builds the views for giving cards to friends: a large card with a button to give it, and a
 * window that lists given and taken cards. The list's rows come from a separate cell prefab,
 * attached to the window as `change_cell`. A cell holds every state of a gift in the same corner.
 */
import {
  button,
  card,
  closeButton,
  icon,
  label,
  node,
  plate,
  prefab,
  sentence,
  sunburst,
  tabs,
  textPill,
  window,
  withAssets,
} from '../../../kit';
import { cardTable, viewWithoutPanel } from '../../../kit/album';
import { cardFace } from '../../../kit/card';

const giveCardView = viewWithoutPanel(
  'give_card_view',
  true,
  node('light', { y: 130 }, ...sunburst(0)),
  node('card', { y: 130 }, cardFace('large_face', { scale: 2.1 })),
  label('group_name', { size: 34, look: 'grape', y: -230, width: 640 }),
  sentence('note', { size: 27, look: 'pale', y: -290, width: 640 }),
  button('give_btn', {
    text: 'album_give',
    icon: 'love-letter',
    deliberate: true,
    height: 104,
    width: 360,
    y: -400,
  }),
  closeButton({ x: 280, y: 460 }),
);

/**
 * With the anchor at the left, the lines of a cell start at x -168 and grow to the right. The
 * player's line, 308 wide, ends at 140, just before the pills, which begin at 149.
 */
const words = { align: 'left', anchorX: 0, x: -168 } as const;
/**
 * One place for three pills and a button, so only one of them can be shown at a time.
 */
const state = { x: 214, y: -24, width: 130 };

/**
 * The veil's position in the order matters: it dims the card and the two titles before it, while
 * the player and the state after it stay clear. The button's width of 160 has to follow the
 * spread, or the 130 from `state` would win.
 */
const changeCell = card(
  'change_cell',
  { width: 630, height: 184 },
  cardFace('single_card_view', { x: -240, y: 3, scale: 0.54 }),
  label('title', { ...words, size: 30, y: 48, width: 440 }),
  label('match_name', { ...words, key: 'album_main', size: 24, look: 'soft', y: 6, width: 270 }),
  plate('mask', 'card/veil', { width: 630, height: 184, opacity: 190 }),
  label('player', { ...words, size: 26, y: -40, width: 308 }),
  textPill('sended', { ...state, role: 'jade', text: 'album_gift_sent' }),
  textPill('received', { ...state, role: 'jade', text: 'album_gift_received' }),
  textPill('match_over', { ...state, role: 'mute', text: 'album_gift_over' }),
  button('give_btn', { ...state, width: 160, role: 'sky', height: 74, text: 'album_share_again' }),
);

/**
 * `begin_btn` and `spare_note` are both at y -442. The button starts inactive, so the note is what
 * shows at first, and activating one calls for hiding the other. The `empty` node lies over the
 * list and starts with the loading text.
 */
const changeListView = window(
  'change_list_view',
  {
    title: 'album_exchange',
    role: 'jade',
    width: 690,
    height: 1040,
    view: { destroyWhenClose: true },
  },
  tabs(
    'tabs',
    { width: 620, y: 410 },
    { name: 'given', text: 'album_given' },
    { name: 'taken', text: 'album_taken' },
  ),
  cardTable('list', { width: 640, height: 740, y: -16 }),
  node(
    'empty',
    {},
    icon('letter', 'love-letter', 150, { y: 60 }),
    sentence('empty_note', { key: 'album_loading', size: 28, look: 'soft', y: -60, width: 580 }),
    button('retry_btn', { role: 'sky', text: 'album_retry', y: -170 }),
  ),
  button('begin_btn', { text: 'album_begin_gift', y: -442, active: false }),
  sentence('spare_note', { text: 'album_no_spare', size: 25, look: 'soft', y: -442, width: 600 }),
);

export const exchange = {
  'give_card_view.prefab': giveCardView,
  'change_cell.prefab': changeCell,
  'change_list_view.prefab': withAssets(
    { change_cell: prefab('remote/-card/exchange/change_cell') },
    changeListView,
  ),
};
