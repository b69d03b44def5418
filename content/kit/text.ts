import type { NodeData, PropValue } from '../../src/engine/assets/format';
import { colors, type RoleName, roles } from '../art/palette';
import { node, type Place, withComponent } from './node';

/**
 * Colour of a text, by its background:
 * - a role: white, on a part of that colour
 * - `ink`, `soft`: on cream and white
 * - `pale`: on dark parts
 * - `number`: white, on pictures
 */
export type Look = RoleName | 'ink' | 'soft' | 'pale' | 'number';

/** The text of a label. Give at most one of these; give none if code writes the text. */
export interface Words {
  /** A key of the language table. */
  readonly text?: string;
  /** Shown as it is, for numbers and for samples that code replaces. */
  readonly string?: string;
  /**
   * A key of the language table. Use this in place of `text` if code later shows another text on
   * the label by setting another key.
   */
  readonly key?: string;
}

export interface Writing extends Place, Words {
  readonly size?: number;
  readonly look?: Look;
  /**
   * Number of lines. If the place has a width, the text is first wrapped to these lines and then
   * shrunk until it fits.
   */
  readonly lines?: number;
  readonly align?: 'left' | 'center' | 'right';
}

/** Use this for titles, names, numbers and the text on buttons. */
export function label(name: string, writing: Writing = {}): NodeData {
  return writtenNode(name, 'Lane Round', writing);
}

/** Makes a label in the font for whole sentences. */
export function sentence(name: string, writing: Writing = {}): NodeData {
  return writtenNode(name, 'Lane Text', { size: 25, ...writing });
}

function writtenNode(name: string, fontFamily: string, writing: Writing): NodeData {
  const { text, string, key, size = 27, look = 'ink', lines = 1, align, ...place } = writing;
  const bounded = place.width !== undefined;
  const lineHeight = Math.ceil(size * (fontFamily === 'Lane Round' ? 1.25 : 1.4));
  const props = {
    fontSize: size,
    fontFamily: fontFamily === 'Lane Round' ? undefined : fontFamily,
    ...colorProps(look, size),
    align: align === 'center' ? undefined : align,
    overflow: bounded ? 'shrink' : undefined,
    smallestSize: bounded ? smallest : undefined,
    wrap: lines > 1 || undefined,
    lineHeight: lines > 1 ? lineHeight : undefined,
    string: text !== undefined ? { $text: text } : (key ?? string),
  };
  const sized = bounded ? { height: lineHeight * lines, ...place } : place;
  return node(name, withComponent(sized, key === undefined ? 'Label' : 'i18nLabel', props));
}

/** Smaller text can't be read on a phone. */
const smallest = 20;

const plain: Partial<Record<Look, string>> = {
  ink: colors.ink,
  soft: colors.soft,
  pale: colors.cream,
};

function colorProps(look: Look, size: number): Record<string, PropValue> {
  const color = plain[look];
  if (color) return { color };
  if (look === 'number') return { outline: { color: colors.ink, width: size > 30 ? 5 : 4 } };
  // The outline is drawn a second time, a little lower. This gives the letters a dark lower edge,
  // like that of the button or ribbon below them.
  return {
    outline: { color: roles[look as RoleName].edge, width: Math.max(size * 0.085, 2.5) },
    drop: size * 0.06,
  };
}

/** Settings of a `Label` or `RichText` with many lines, which grows with its text. */
export const prose = {
  fontFamily: 'Lane Text',
  fontSize: 27,
  lineHeight: 42,
  color: colors.ink,
  align: 'left',
  overflow: 'resizeHeight',
};
