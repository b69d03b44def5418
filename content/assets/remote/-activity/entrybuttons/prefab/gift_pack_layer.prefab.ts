/*
 * Lays out the entrance buttons on a full-size layer: a large button at the bottom center and a
 * holder pinned to each side edge. The left holder also carries two store cards. They are 96 wide
 * and stand at x -12 and 84, so they touch without overlapping.
 */
import type { NodeData } from '../../../../../../src/engine/assets/format';
import type { RoleName } from '../../../../../art/palette';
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

/**
 * Both side holders share this animation; the center has its own entry because it also sets
 * crossesButtons.
 */
const leaves = { components: [['MoveOutOfScreenAnimation']] } as const;

/**
 * The computed key picks the edge: 'left' gives the pin top 108, left 8. Anything that leaves sets
 * replaces the same option written before it.
 */
const side = (name: string, edge: 'left' | 'right', ...children: NodeData[]): NodeData =>
  node(
    name,
    { width: 112, height: 0, pin: { top: 108, [edge]: 8, safeArea: true }, ...leaves },
    ...children,
  );

/** Entrance button for a store card. Its picture is grey until the player has the card. */
const rightsCard = (name: 'vip' | 'ad', role: RoleName, picture: string, x: number): NodeData =>
  node(
    `${name}Button`,
    pressable({ width: 96, height: 92, x, y: -6 }),
    sprite(
      'face',
      `lead/${role}`,
      { width: 70, height: 76, y: 8 },
      icon(`${name}Icon`, picture, 52, { y: 4 }),
    ),
    plate(
      'plate',
      `entrance/plate-${role}`,
      { width: 88, height: 30, y: -32 },
      label(`${name}Label`, { text: `entrance_${name}`, size: 22, look: 'pale', width: 74 }),
    ),
  );

/** The entrance buttons above the room. Code adds a list of buttons on each side. */
export const entranceLayer = node(
  'gift_pack_layer',
  { pin: full },
  node(
    'center',
    {
      width: 144,
      height: 160,
      pin: { bottom: 166, centerX: 0, safeArea: true },
      components: [['MoveOutOfScreenAnimation', { crossesButtons: true }]],
    },
    sprite('rays', 'rays', { width: 280, height: 280, y: 12, color: '#FFF3C4' }),
    entranceButton('center_button', 124),
  ),
  side(
    'left_btn_list',
    'left',
    node(
      'cardLayer',
      { y: -36 },
      rightsCard('vip', 'grape', 'crown', -12),
      rightsCard('ad', 'sky', 'clapper-board', 84),
    ),
  ),
  side('right_btn_list', 'right'),
);
