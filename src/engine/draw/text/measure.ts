import { DOMAdapter, type ICanvasRenderingContext2D } from 'pixi.js';
import { fonts } from './fonts';
import type { Run, TextStyle } from './text-style';

/** Font size at which each width is measured once. Widths grow in proportion to the size. */
const BASE_SIZE = 100;
const MOST_WIDTHS = 4000;

let context: ICanvasRenderingContext2D | null = null;
let present = '';
const widths = new Map<string, Map<string, number>>();

export const cssFont = (family: string, size: number): string =>
  `${size}px ${fonts.cssFamilies(family)}`;

export function textWidth(text: string, { fontFamily, fontSize }: TextStyle): number {
  let known = widths.get(fontFamily);
  if (!known) {
    known = new Map();
    widths.set(fontFamily, known);
  }
  let width = known.get(text);
  if (width === undefined) {
    width = measureAtBaseSize(text, fontFamily);
    if (known.size >= MOST_WIDTHS) known.clear();
    known.set(text, width);
  }
  return (width * fontSize) / BASE_SIZE;
}

export function runWidth({ text, style, frame }: Run): number {
  if (!frame) return textWidth(text, style);
  return frame.height === 0 ? 0 : (frame.width / frame.height) * style.fontSize * PICTURE_HEIGHT;
}

/** Height of a picture in a text, as a multiple of the font size. */
export const PICTURE_HEIGHT = 1.15;

/**
 * Called when a font has arrived, because widths that were measured with its replacement are wrong.
 */
export function forgetWidths(): void {
  widths.clear();
  present = '';
}

function measureAtBaseSize(text: string, family: string): number {
  context ??= DOMAdapter.get().createCanvas(1, 1).getContext('2d');
  if (!context) return text.length * BASE_SIZE;
  if (family !== present) {
    context.font = cssFont(family, BASE_SIZE);
    present = family;
  }
  return context.measureText(text).width;
}
