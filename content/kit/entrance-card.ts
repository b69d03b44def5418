import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { pressable } from './button';
import { node } from './node';
import { badge, bar, card } from './parts';
import { icon, plate, sprite } from './picture';
import { label } from './text';

const size = { width: 150, height: 244 };

interface EntranceLook {
  readonly role: RoleName;
  /** What its points look like. */
  readonly token: string;
  /** Stands in place of the token, behind the badge. */
  readonly figure?: readonly NodeData[];
}

/** An event before the orders of a strip, for `EntranceCardView`. The children lie on the card. */
export const entranceCard = (
  name: string,
  { role, token, figure = [] }: EntranceLook,
  ...children: NodeData[]
): NodeData =>
  node(
    name,
    size,
    card(
      'clickButton',
      pressable(size),
      sprite('disc', 'disc', { y: 26, width: 124, height: 124, color: '#FFF0CF' }),
      icon('token', token, 92, figure.length > 0 ? { y: 28, active: false } : { y: 28 }),
      ...figure,
      plate(
        'time',
        `entrance/plate-${role}`,
        { y: 102, width: 128, height: 32 },
        label('timeLabel', { size: 22, look: 'pale', width: 116 }),
      ),
      sprite(
        'badge',
        'level',
        { x: 40, y: -28, scale: 0.72 },
        label('levelLabel', { size: 36, look: 'sky', y: 2 }),
        icon('fullLevel', 'crown', 52, { y: 42, active: false }),
      ),
      bar('progress', { role: 'honey', width: 124, y: -84 }),
      label('progressLabel', { size: 22, look: 'number', y: -84, width: 116 }),
      ...children,
      badge('dot', { x: 64, y: 112 }),
    ),
  );
