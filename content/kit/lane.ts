import type { NodeData } from '../../src/engine/assets/format';
import { type NpcId, npcs } from '../art/npc';
import { colors, type RoleName, roles } from '../art/palette';
import { pressable } from './button';
import { node, type Place, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label, type Words } from './text';

export type CellState = 'free' | 'wanted' | 'sealed' | 'covered';

export interface CellPlace extends Place {
  readonly tint?: 'light' | 'dark';
  readonly state?: CellState;
  readonly icon?: string;
  readonly chosen?: boolean;
}

/**
 * A sample of a board's cell with an item on it, for the kit's gallery. Code creates the cells
 * of real boards.
 */
export function sampleBoardCell(name: string, options: CellPlace = {}): NodeData {
  const { tint = 'light', state = 'free', icon: picture, chosen, ...place } = options;
  if (state === 'covered') return sprite(name, 'cell/covered', place);
  return sprite(
    name,
    `cell/${tint}`,
    place,
    ...(state === 'wanted' ? [sprite('wanted', 'cell/wanted')] : []),
    ...(picture
      ? [
          sprite('shade', 'shade', { y: -34, width: 70, height: 18 }),
          icon('item', picture, 82, { opacity: state === 'sealed' ? 200 : 255 }),
        ]
      : []),
    ...(state === 'wanted' ? [sprite('tick', 'badge/tick', { x: 34, y: 34, scale: 0.8 })] : []),
    ...(state === 'sealed' ? [sprite('ivy', 'cell/sealed-0')] : []),
    ...(chosen ? [sprite('chosen', 'cell/chosen')] : []),
  );
}

/**
 * A still picture of an NPC, 120 × 180 and cut off at the chest. The head is a node of its own, so
 * that code can make it turn and nod.
 */
export const stillNpc = (name: string, id: NpcId, place: Place = {}): NodeData =>
  node(
    name,
    { width: 120, height: 180, ...place },
    sprite('body', `${id}/body`),
    sprite('head', `${id}/head`),
  );

/**
 * Returns the colour for a wall behind NPCs: a light tone of the role's colour. If an NPC wears
 * clothes of this role, returns the colour of sand instead, because only the outlines of the
 * clothes would be visible.
 */
export const wallColorBehind = (role: RoleName, ...ids: readonly NpcId[]): string =>
  ids.some((id) => npcs[id].cloth === role) ? colors.sand : roles[role].light;

/** An animated NPC, cut off at the chest. `place` is the middle of this cut. */
export const animatedNpc = (
  name: string,
  id: Exclude<NpcId, 'npc1' | 'npc9'>,
  place: Place = {},
): NodeData =>
  node(
    name,
    withComponent(place, 'Skeleton', {
      data: { $asset: `remote/tasknpcspine/${id.toUpperCase()}`, type: 'skeleton' },
      animation: 'NormalIdle1',
    }),
  );

export interface ChestPlace extends Place {
  readonly role?: 'rose' | 'jade' | 'sky' | 'grape';
  readonly open?: boolean;
}

/**
 * A reward chest, 300 × 260. To open it, code hides the lid and shows the back, in front of which
 * the items come out.
 */
export const chest = (name: string, { role = 'rose', open, ...place }: ChestPlace = {}): NodeData =>
  node(
    name,
    { width: 300, height: 260, ...place },
    sprite('back', `chest/${role}-back`, open ? {} : hidden),
    sprite('body', `chest/${role}-body`),
    sprite('lid', `chest/${role}-lid`, open ? hidden : {}),
  );

const hidden = { active: false } as const;

export interface EntrancePlace extends Place, Words {
  readonly role?: RoleName;
}

/**
 * A sample of the buttons at the screen's edge that open events, for the gallery. The plate shows
 * the event's name or the time left.
 */
export function sampleEntranceButton(
  name: string,
  picture: string,
  options: EntrancePlace = {},
): NodeData {
  const { role = 'grape', text, string, key, ...place } = options;
  const words = { text, string, key, size: 22, look: 'pale', width: 92 } as const;
  return sprite(
    name,
    `entrance/${role}`,
    pressable(place),
    icon('icon', picture, 70, { y: 4 }),
    plate(
      'plate',
      `entrance/plate-${role}`,
      { y: -50, width: 104, height: 32 },
      label('label', words),
    ),
  );
}

/** Shows what an object costs. It hangs over the object's place in the room. */
export const priceMarker = (
  name: string,
  { payable = true, string, ...place }: Place & { readonly payable?: boolean; string?: string },
): NodeData =>
  sprite(
    name,
    payable ? 'price/jade' : 'price/mute',
    pressable(place),
    icon('icon', 'star', 46, { x: -28, y: 4 }),
    label('label', { string, size: 32, look: payable ? 'jade' : 'mute', x: 26, y: 4 }),
  );
