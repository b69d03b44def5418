import type { NodeData, PropValue } from '../../src/engine/assets/format';
import { colors, type RoleName, roles } from '../art/palette';
import { node, type Place, withComponent } from './node';

/**
 * - a role: white on a part of that colour;
 * - `ink`, `soft`: on cream and white; `pale`: on dark;
 * - `number`: white on pictures.
 */
export type Look = RoleName | 'ink' | 'soft' | 'pale' | 'number';

/** What is written: one of the three, or nothing where code writes it. */
export interface Words {
  /** Key of the language table. */
  readonly text?: string;
  /** As it stands: numbers, and samples that code replaces. */
  readonly string?: string;
  /** As `text`, on a label whose text code changes by keys. */
  readonly key?: string;
}

export interface Writing extends Place, Words {
  readonly size?: number;
  readonly look?: Look;
  /** With a width the text shrinks to fit; with more lines it is wrapped first. */
  readonly lines?: number;
  readonly align?: 'left' | 'center' | 'right';
}

/** Titles, names, numbers and what stands on buttons. */
export function label(name: string, writing: Writing = {}): NodeData {
  return writtenNode(name, 'Lane Round', writing);
}

/** Whole sentences. */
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
    ...lookOf(look, size),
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

/** Nothing smaller can be read on a phone. */
const smallest = 20;

const plain: Partial<Record<Look, string>> = {
  ink: colors.ink,
  soft: colors.soft,
  pale: colors.cream,
};

function lookOf(look: Look, size: number): Record<string, PropValue> {
  const color = plain[look];
  if (color) return { color };
  if (look === 'number') return { outline: { color: colors.ink, width: size > 30 ? 5 : 4 } };
  // The outline stands once more a little lower: the letters get a foot, as the part has its lip.
  return {
    outline: { color: roles[look as RoleName].edge, width: Math.max(size * 0.085, 2.5) },
    drop: size * 0.06,
  };
}

/** For a `Label` or `RichText` of many lines, which grows with its text. */
export const prose = {
  fontFamily: 'Lane Text',
  fontSize: 27,
  lineHeight: 42,
  color: colors.ink,
  align: 'left',
  overflow: 'resizeHeight',
};
