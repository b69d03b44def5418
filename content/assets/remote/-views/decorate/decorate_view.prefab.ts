/*
 * Builds the window where players change their avatar, frame and business card. A preview on top
 * layers the avatar and its frame over the card, and the tabs below switch the kind that the grid
 * offers. One set of slots serves all three kinds.
 */
import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  grid,
  icon,
  label,
  node,
  plate,
  pressable,
  sprite,
  sunkenPanel,
  tabs,
  window,
} from '../../../../kit';

/**
 * The part after `#` selects one picture of the atlas by the decoration's id.
 */
const picture = (id: string): string => `remote/-views/decorate/decorations#${id}`;

/** The largest number of decorations of one kind. */
const CHOICES = 8;

/**
 * `Array.from` passes the value first, which is unused here. Slots count from `choice_0`. Eight of
 * them fill the grid exactly: 4 * 140 + 3 * 8 = 584 wide and 2 * 140 + 8 = 288 high.
 */
const choice = (_: unknown, index: number): NodeData =>
  node(
    `choice_${index}`,
    pressable({ width: 140, height: 140 }),
    plate('chosen', 'card/mint', { width: 140, height: 140, y: -2 }),
    sprite('picture', picture('180101'), { width: 116, height: 116, y: 2 }),
    icon('tick', 'badge/tick', 40, { x: 50, y: 50 }),
  );

/**
 * Shows the player as others see them, and all avatars, frames and business cards to choose from.
 */
export const decorateView = window(
  'decorate_view',
  { title: 'decorate_title', width: 690, height: 800 },
  plate(
    'card',
    picture('180300'),
    { width: 600, height: 150, y: 236 },
    sprite('avatar', picture('180101'), { x: -218, y: 4 }),
    sprite('frame', picture('180200'), { x: -218, y: 4 }),
    label('player', { size: 38, align: 'left', width: 320, x: 24, y: 4 }),
  ),
  tabs(
    'kinds',
    { width: 600, y: 104 },
    { name: 'avatars', text: 'decorate_avatars' },
    { name: 'frames', text: 'decorate_frames' },
    { name: 'cards', text: 'decorate_cards' },
  ),
  sunkenPanel(
    'well',
    { width: 612, height: 324, y: -114 },
    grid(
      'choices',
      { width: 584, height: 288, columns: 4, gap: 8 },
      ...Array.from({ length: CHOICES }, choice),
    ),
  ),
  label('note', { size: 25, look: 'soft', width: 600, y: -322 }),
);
