import type { NodeData } from '../../src/engine/assets/format';
import type { RoleName } from '../art/palette';
import { node, type Place, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label, type Words } from './text';

/**
 * Usual width of a button by its height. The heights are for buttons on pages, in windows, on cards
 * and in rows.
 */
const widths = { 104: 340, 88: 260, 74: 186, 62: 150 } as const;

interface Pressed extends Place {
  /** Whether the button starts disabled, until code enables it. */
  readonly off?: boolean;
  /**
   * Set this if a tap can't be undone and the button's look doesn't show that. The button then
   * ignores taps that were probably meant for something else, such as the second half of a double
   * tap.
   */
  readonly deliberate?: boolean;
}

export interface ButtonPlace extends Pressed, Words {
  readonly role?: RoleName;
  readonly height?: keyof typeof widths;
  /** The icon before the text: its name, or a node of its own. */
  readonly icon?: string | NodeData;
  /** Names of the nodes inside, for views whose code expects other names. */
  readonly labelName?: string;
  readonly iconName?: string;
}

export function button(name: string, options: ButtonPlace = {}, ...children: NodeData[]): NodeData {
  const { role = 'jade', height = 88, icon: picture, text, string, key, ...rest } = options;
  const { labelName = 'label', iconName = 'icon', ...place } = rest;
  const width = place.width ?? widths[height];
  const size = Math.round(height * 0.42);
  // The text is placed a little above the middle of the button, because the button's darker lower
  // edge isn't part of its face.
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

/** A button that shows a price, or another amount of a resource. */
export const priceButton = (name: string, options: ButtonPlace = {}): NodeData =>
  button(name, { role: 'honey', height: 74, icon: 'gem-stone', ...options });

export interface RoundPlace extends Pressed, Words {
  readonly role?: RoleName;
  readonly size?: number;
}

/**
 * Creates a round button with a picture. If a text is given, it is written at the button's lower
 * edge.
 */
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

/** The small round buttons that all windows use. */
export const smallButton = (
  name: string,
  sign: 'close' | 'plus' | 'info' | 'menu' | 'back' | 'help',
  place: Place = {},
): NodeData => sprite(name, `round/${sign}`, pressable(place));

export const closeButton = (place: Place = {}, name = 'close_btn'): NodeData =>
  smallButton(name, 'close', place);

/** Adds a button component to a node's properties, so that the node can be tapped. */
export const pressable = ({ off, deliberate, ...place }: Pressed): Place =>
  withComponent(place, 'PLButton', { interactable: off ? false : undefined, deliberate });
