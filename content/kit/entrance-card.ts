import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { pressable } from './button';
import { node } from './node';
import { badge, card, progressBar } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';

/** Shows the time left, over the top of a card. */
export const timePlate = (role: RoleName): NodeData =>
  plate(
    'time',
    `entrance/plate-${role}`,
    { y: 48, width: 114, height: 32 },
    label('timeLabel', { size: 24, look: 'pale', width: 102 }),
  );

/**
 * Alert badge, shown while the player can do or claim something in the event. It is placed so that
 * the time stays readable.
 */
export const entranceDot = (): NodeData => badge('dot', { x: 46, y: 22 });

/** Size of an entrance card. Two of them fit into one column of the order strip. */
export const entranceSize = { width: 114, height: 122 };

/** Greatest width of anything at the bottom of an entrance card. */
export const FOOT_WIDTH = 98;

interface EntranceLook {
  readonly role: RoleName;
  /** Icon of the event's points. */
  readonly token: string;
  /** Pictures that replace the token. They lie behind the badge with the level. */
  readonly figure?: readonly NodeData[];
  /**
   * Nodes that lie over the middle of the progress bar. They may cover at most `FOOT_WIDTH` × 30.
   */
  readonly foot?: readonly NodeData[];
}

/**
 * A live event's card at the start of the order strip, for an `EntranceCardView`. Draw `figure` and
 * `children` to match a token that is 92 wide at y = 28: the card scales everything down together.
 */
export const entranceCard = (
  name: string,
  { role, token, figure = [], foot = [] }: EntranceLook,
  ...children: NodeData[]
): NodeData =>
  node(
    name,
    entranceSize,
    card(
      'clickButton',
      pressable(entranceSize),
      node(
        'stage',
        { y: -14, scale: 0.64 },
        sprite('disc', 'disc', { y: 26, width: 108, height: 108, color: '#FFF0CF' }),
        icon('token', token, 92, figure.length > 0 ? { y: 28, active: false } : { y: 28 }),
        ...figure,
        sprite(
          'badge',
          'level',
          { x: 56, y: 8, scale: 0.78 },
          label('levelLabel', { size: 40, look: 'sky', y: 2 }),
          // On the left of the level's badge, because the red alert badge is on its right.
          icon('fullLevel', 'crown', 52, { x: -26, y: 36, angle: 24, active: false }),
        ),
        ...children,
      ),
      timePlate(role),
      node(
        'foot',
        { y: -39 },
        progressBar('progress', { role: 'honey', width: 120, scale: 0.88 }),
        label('progressLabel', { size: 25, look: 'number', width: 98 }),
        ...foot,
      ),
      entranceDot(),
    ),
  );
