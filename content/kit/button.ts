import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { node, type Place, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label, type Words } from './text';

/** Usual widths by height: page, window, card, row. */
const widths = { 104: 340, 88: 260, 74: 186, 62: 150 } as const;

interface Pressed extends Place {
  /** The button can't be pressed yet; code switches it on. */
  readonly off?: boolean;
  /** It can't be taken back, though it shows no price: only a tap that was meant for it counts. */
  readonly deliberate?: boolean;
}

export interface ButtonPlace extends Pressed, Words {
  readonly role?: RoleName;
  readonly height?: keyof typeof widths;
  /** The name of an icon before the words, or a picture of its own. */
  readonly icon?: string | NodeData;
  /** Names of the nodes inside, where code asks for them by another name. */
  readonly labelName?: string;
  readonly iconName?: string;
}

export function button(name: string, options: ButtonPlace = {}, ...children: NodeData[]): NodeData {
  const { role = 'jade', height = 88, icon: picture, text, string, key, ...rest } = options;
  const { labelName = 'label', iconName = 'icon', ...place } = rest;
  const width = place.width ?? widths[height];
  const size = Math.round(height * 0.42);
  // The face's middle is a little above the part's: the lip is below it.
  const y = height * 0.05;
  const words = { text, string, key, size, look: role };
  const face = picture
    ? node(
        'face',
        { y, components: [['Layout', { spacingX: size * 0.2, resize: true }]] },
        typeof picture === 'string' ? icon(iconName, picture, size * 1.28) : picture,
        label(labelName, words),
      )
    : label(labelName, {
        ...words,
        y,
        lines: 2,
        width: width - height * 0.5,
        height: height * 0.72,
      });
  const whole = { ...pressable(place), width, height };
  return plate(name, `button/${role}-${height}`, whole, face, ...children);
}

/** A price or any other amount of a resource. */
export const priceButton = (name: string, options: ButtonPlace = {}): NodeData =>
  button(name, { role: 'honey', height: 74, icon: 'gem-stone', ...options });

export interface RoundPlace extends Pressed, Words {
  readonly role?: RoleName;
  readonly size?: number;
}

/** With words they stand below it. */
export function roundButton(
  name: string,
  picture: string,
  options: RoundPlace = {},
  ...children: NodeData[]
): NodeData {
  const { role = 'sky', size = 104, text, string, key, ...place } = options;
  const hasWords = (text ?? string ?? key) !== undefined;
  return sprite(
    name,
    `round/${role}`,
    { ...pressable(place), width: size, height: size },
    icon('icon', picture, Math.round(size * 0.66), { y: size * 0.03 }),
    ...(hasWords
      ? [label('label', { text, string, key, size: 27, look: 'number', y: -size * 0.54 })]
      : []),
    ...children,
  );
}

/** The small ones that every window knows: close, plus, info, menu, back, help. */
export const smallButton = (
  name: string,
  sign: 'close' | 'plus' | 'info' | 'menu' | 'back' | 'help',
  place: Place = {},
): NodeData => sprite(name, `round/${sign}`, pressable(place));

export const closeButton = (place: Place = {}, name = 'close_btn'): NodeData =>
  smallButton(name, 'close', place);

/** Any part that can be tapped. */
export const pressable = ({ off, deliberate, ...place }: Pressed): Place =>
  withComponent(place, 'PLButton', { interactable: off ? false : undefined, deliberate });
