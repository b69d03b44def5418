/*
 * Builds the window that lists the cups, with one card for each entry of the cup table. A card has
 * a tilted room photo on the left and the trophy, name, state, progress and enter button on the
 * right. The window grows with the number of cups, so a new table entry needs no layout change
 * here.
 */
import { CupKind } from '../../../../../src/events/cup/cup-define';
import {
  button,
  card,
  icon,
  label,
  node,
  plate,
  pressable,
  progressBar,
  sentence,
  smallButton,
  sprite,
  textPill,
  window,
} from '../../../../kit';
import { trophySprite } from '../../../../kit/cup';
import { type Cup, cups } from '../../../../tables/cup-board';

const HEIGHT = 420;
const GAP = 18;
/** x of the middle of everything that is next to the photo. */
const RIGHT = 138;

/**
 * Cards are stacked around the middle and moved down by 22. With two cups the first is at 0.5 *
 * 438 - 22 = 197 and the second at -241. The lock has the same place and size as the enter button
 * and starts inactive, so the button has to give way when the lock is shown.
 */
function cupCard({ id, kind }: Cup, index: number) {
  const isLimited = kind === CupKind.Limited;
  return card(
    `card_${id}`,
    {
      ...{ width: 636, height: HEIGHT, tint: isLimited ? 'honey' : 'grape' },
      y: ((cups.length - 1) / 2 - index) * (HEIGHT + GAP) - 22,
    },
    plate(
      'photo',
      'card/white',
      pressable({ width: 264, height: 384, x: -170, y: 2, angle: index % 2 ? -2 : 2 }),
      sprite('room', `remote/-cup/cuplist/rooms#${id}`, { y: 3 }),
      textPill('kind', {
        text: `cup_kind_${kind}`,
        role: isLimited ? 'rose' : 'sky',
        width: 96,
        x: -74,
        y: 172,
        scale: 1.25,
      }),
    ),
    sprite('glow', 'glow', { x: 56, y: 104, width: 260, height: 260, color: '#FFE59A' }),
    trophySprite('trophy', id, 164, pressable({ x: 56, y: 104 })),
    icon('won', 'check-mark-button', 46, { x: 106, y: 42, active: false }),
    label('name', { text: `cup_${id}`, size: 46, x: 218, y: 92, width: 156 }),
    smallButton('help_btn', 'help', { x: 270, y: 164, scale: 0.8 }),
    sentence('state', { size: 27, x: RIGHT, y: -22, width: 320 }),
    progressBar('progress', { width: 290, x: RIGHT, y: -74, role: 'honey' }),
    label('built', { size: 23, look: 'number', x: RIGHT, y: -74 }),
    button('enter_btn', {
      x: RIGHT,
      y: -146,
      width: 290,
      labelName: 'enter_text',
      text: 'cup_start',
    }),
    node(
      'lock',
      pressable({ x: RIGHT, y: -146, width: 290, height: 88, active: false }),
      plate('plate', 'button/mute-88', { width: 290, height: 88 }),
      icon('padlock', 'locked', 52, { y: 4 }),
    ),
  );
}

/**
 * Each cup adds 438 to the height, so two cups give 2 * 438 + 110 = 986.
 */
export const cupListView = window(
  'cup_list_view',
  {
    ...{ title: 'cup_list_title', role: 'honey', width: 690 },
    height: cups.length * (HEIGHT + GAP) + 110,
    view: { destroyWhenClose: true },
  },
  ...cups.map(cupCard),
);
