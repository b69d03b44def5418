import type { NodeData } from '../../src/engine/assets/format';
import { colors, type RoleName } from '../art/palette';
import { type ButtonPlace, priceButton, smallButton } from './button';
import { node, type Place } from './node';
import { icon, plate, sprite } from './picture';
import { label, sentence, type Words } from './text';

export type CardTint = 'white' | 'mint' | 'honey' | 'grape';

/** A white sheet for one item, or for one row of a list. */
export const card = (
  name: string,
  { tint = 'white', ...place }: Place & { readonly tint?: CardTint },
  ...children: NodeData[]
): NodeData => plate(name, `card/${tint}`, place, ...children);

export interface GoodsPlace extends Place {
  readonly title?: Words;
  readonly icon?: string;
  readonly amount?: string;
  readonly price?: ButtonPlace;
  readonly discColor?: string;
}

/**
 * Something to buy, with its picture, amount and price. Three of them fit side by side, 14 apart.
 */
export function goodsCard(name: string, options: GoodsPlace, ...children: NodeData[]): NodeData {
  const { title, icon: picture = 'wrapped-gift', amount, price, discColor, ...place } = options;
  return card(
    name,
    { width: 222, height: 252, ...place },
    sprite('disc', 'disc', { y: 12, color: discColor ?? '#FFF0CF' }),
    icon('icon', picture, 112, { y: 14 }),
    label('name', { ...title, y: 101, width: 190 }),
    label('amount', { string: amount, size: 32, look: 'number', x: 58, y: -22 }),
    priceButton('price_btn', { y: -78, ...price }),
    ...children,
  );
}

/** One item that the player has won: its picture and amount, with its name below. */
export function rewardTile(
  name: string,
  options: GoodsPlace & { readonly size?: number },
): NodeData {
  const { icon: picture = 'wrapped-gift', amount, title, size = 144, ...place } = options;
  return plate(
    name,
    'tile/reward',
    { width: size, height: size, ...place },
    icon('icon', picture, Math.round(size * 0.64), { y: size * 0.06 }),
    label('amount', { string: amount, size: 30, look: 'number', y: -size * 0.32 }),
    ...(title ? [label('name', { ...title, size: 25, look: 'pale', y: -size * 0.66 })] : []),
  );
}

/** A reward's picture with its amount. `lineUpRewards` makes a line of rewards from this prefab. */
export const rewardIcon = (name: string): NodeData =>
  node(
    name,
    { width: 100, height: 100 },
    icon('icon', 'wrapped-gift', 84, { y: 4 }),
    label('value', { string: '×10', size: 30, look: 'number', y: -36 }),
  );

export interface BarPlace extends Place, Words {
  readonly role?: RoleName;
  readonly progress?: number;
  /** Name of the label inside. A view can only bind it if no other node has the same name. */
  readonly labelName?: string;
}

/** A progress bar. Code sets `ProgressBar.progress`. */
export function progressBar(
  name: string,
  options: BarPlace & { readonly width: number },
): NodeData {
  const { role = 'jade', progress = 0, text, string, key, width, ...rest } = options;
  const { labelName = 'label', ...place } = rest;
  return plate(
    name,
    'bar/track',
    { height: 30, ...place, width, components: [['ProgressBar', { progress }]] },
    plate('bar', `bar/${role}`, { x: -width / 2, anchorX: 0, width, height: 30 }),
    label(labelName, { text, string, key, size: 25, look: 'number', width: width - 20 }),
  );
}

export interface PillPlace extends Place {
  readonly icon: string;
  readonly string?: string;
  /** Whether there is a plus sign. Use it only if a tap leads to more of the resource. */
  readonly plus?: boolean;
}

/** Shows how much of a resource the player has. */
export function countPill(name: string, options: PillPlace): NodeData {
  const { icon: picture, string, plus, width = 138, ...place } = options;
  return plate(
    name,
    'pill/dark',
    { height: 52, ...place, width },
    icon('icon', picture, 62, { x: -width / 2 + 8 }),
    label('label', { string, size: 31, look: 'number', x: plus ? -2 : 14, width: width - 76 }),
    ...(plus ? [smallButton('plus_btn', 'plus', { x: width / 2 - 26 })] : []),
  );
}

/** A small coloured pill with a word or a number, such as a level or a state. */
export function textPill(
  name: string,
  {
    role = 'sky',
    width = 64,
    text,
    string,
    key,
    ...place
  }: Place & Words & { readonly role?: RoleName },
): NodeData {
  const words = { text, string, key, size: 21, look: 'pale', width: width - 14 } as const;
  return plate(name, `pill/${role}`, { height: 30, ...place, width }, label('label', words));
}

/**
 * Alert badge for something that can be collected or is new. It belongs on the upper right corner
 * of a part.
 */
export const badge = (name: string, { count, ...place }: Place & { count?: string }): NodeData =>
  count === undefined
    ? sprite(name, 'badge/dot', place)
    : sprite(
        name,
        'badge/number',
        place,
        label('count', { string: count, size: 22, look: 'pale', width: 33 }),
      );

/** Heading of a section inside a window. */
export const heading = (
  name: string,
  picture: string,
  { text, string, key, ...place }: Place & Words,
): NodeData =>
  node(
    name,
    { height: 52, ...place, components: [['Layout', { spacingX: 10, alignX: 'left' }]] },
    icon('icon', picture, 46),
    label('label', { text, string, key, size: 38 }),
  );

/** A speech bubble with an NPC's words. */
export const speechBubble = (name: string, words: Words, place: Place): NodeData =>
  plate(
    name,
    'speech/bubble',
    place,
    sentence('label', { ...words, lines: 3, width: (place.width ?? 300) - 48 }),
  );

/** A dark sheet behind items that shine. */
export const darkSheet = (name: string, place: Place = {}): NodeData =>
  sprite(name, 'plain', { color: `${colors.night}CC`, ...place });
