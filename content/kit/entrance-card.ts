import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { pressable } from './button';
import { node } from './node';
import { badge, card, progressBar } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';

/** The time that is left, over the head of a card. */
export const timePlate = (role: RoleName): NodeData =>
  plate(
    'time',
    `entrance/plate-${role}`,
    { y: 48, width: 114, height: 32 },
    label('timeLabel', { size: 24, look: 'pale', width: 102 }),
  );

/** Something waits there. It leaves the time readable. */
export const entranceDot = (): NodeData => badge('dot', { x: 46, y: 22 });

/** Two share a column. */
export const entranceSize = { width: 114, height: 122 };

/** What stands at the foot of a card is no wider. */
export const FOOT_WIDTH = 98;

interface EntranceLook {
  readonly role: RoleName;
  /** What its points look like. */
  readonly token: string;
  /** Stands in place of the token, behind the badge. */
  readonly figure?: readonly NodeData[];
  /** Lies over the bar, round its middle, at most `FOOT_WIDTH` × 30. */
  readonly foot?: readonly NodeData[];
}

/**
 * An event before the orders of a strip, for `EntranceCardView`. Its figure and children are drawn
 * large, round a token of 92 at y 28, and shrink with it.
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
          // On the badge's left shoulder: the dot has the right one.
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
