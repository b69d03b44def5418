import type { NodeData } from '../../../../../../src/engine/assets/format';
import {
  entranceButton,
  full,
  icon,
  label,
  node,
  plate,
  pressable,
  sprite,
} from '../../../../../kit';

const leaves = { components: [['MoveOutOfScreenAnimation']] } as const;

const side = (name: string, edge: 'left' | 'right', ...children: NodeData[]): NodeData =>
  node(
    name,
    { width: 112, height: 0, pin: { top: 108, [edge]: 8, safeArea: true }, ...leaves },
    ...children,
  );

const rightsCard = (name: string, role: string, picture: string, x: number): NodeData =>
  node(
    name,
    pressable({ width: 70, height: 76, x }),
    sprite('face', `lead/${role}`, { width: 59, height: 64 }, icon('icon', picture, 44, { y: 3 })),
  );

/** The entrances over the room. Code puts a list of buttons into each side. */
export const giftPackLayer = node(
  'gift_pack_layer',
  { pin: full },
  node(
    'center',
    { width: 144, height: 160, pin: { bottom: 166, centerX: 0, safeArea: true }, ...leaves },
    sprite('rays', 'rays', { width: 280, height: 280, y: 12, color: '#FFF3C4' }),
    entranceButton('center_button', 124),
  ),
  side(
    'left_btn_list',
    'left',
    node(
      'cardLayer',
      { y: -36 },
      rightsCard('vipButton', 'grape', 'crown', -20),
      rightsCard('adButton', 'sky', 'clapper-board', 50),
      plate(
        'timeContainer',
        'pill/small',
        { width: 66, height: 26, x: -20, y: -36 },
        label('time', { size: 20, look: 'pale', width: 58 }),
      ),
    ),
  ),
  side('right_btn_list', 'right'),
);
