import type { ICanvasRenderingContext2D } from 'pixi.js';
import { drawTexture } from '../canvas';
import { greyOut } from '../color';
import { cssFont, PICTURE_HEIGHT, runWidth } from './measure';
import type { TextLayout } from './text-layout';
import type { Run } from './text-style';

export type Align = 'left' | 'center' | 'right';

export interface TextPicture {
  readonly layout: TextLayout;
  readonly align: Align;
  readonly grey: boolean;
}

/** Height of the letters' middle above their lower edge, as a part of the font size. */
const MIDDLE = 0.36;
/** Bold letters are thickened by this part of the font size. */
const BOLD = 0.03;

/**
 * Returns the room that is needed around a text for outlines, and for letters that reach beyond
 * their line.
 */
export function textMargin({ lines }: TextLayout): number {
  let most = 0;
  for (const { runs } of lines) {
    for (const { style } of runs) {
      const reach = (style.outline?.width ?? 0) + style.drop + style.fontSize * 0.15;
      most = Math.max(most, reach);
    }
  }
  return Math.ceil(most);
}

/**
 * Paints a text with its upper left corner at the context's origin. One unit of the context is one
 * design unit.
 */
export function paintText(
  context: ICanvasRenderingContext2D,
  { layout, align, grey }: TextPicture,
): void {
  const shade = grey ? greyOut : (color: string): string => color;
  context.lineJoin = 'round';
  context.textBaseline = 'alphabetic';

  const stroke = (run: Run, x: number, y: number, width: number, color: string): void => {
    context.lineWidth = width * 2;
    context.strokeStyle = shade(color);
    context.strokeText(run.text, x, y);
  };
  // All outlines are painted before all letters, because otherwise an outline would cover the
  // letter next to it.
  forEachRun(layout, align, (run, x, y) => {
    const { outline, drop, fontSize, fontFamily, bold } = run.style;
    if (!outline || run.frame) return;
    context.font = cssFont(fontFamily, fontSize);
    const width = outline.width + (bold ? BOLD * fontSize : 0);
    if (drop) stroke(run, x, y + drop, width, outline.color);
    stroke(run, x, y, width, outline.color);
  });
  forEachRun(layout, align, (run, x, y) => {
    const { fontSize, fontFamily, color, bold } = run.style;
    if (run.frame) {
      const height = fontSize * PICTURE_HEIGHT;
      const top = y - MIDDLE * fontSize - height / 2;
      const texture = (grey ? run.frame.grey : run.frame).texture;
      drawTexture(context, texture, x, top, runWidth(run), height);
      return;
    }
    context.font = cssFont(fontFamily, fontSize);
    if (bold) stroke(run, x, y, BOLD * fontSize, color);
    context.fillStyle = shade(color);
    context.fillText(run.text, x, y);
  });
}

function forEachRun(
  { lines, width }: TextLayout,
  align: Align,
  call: (run: Run, x: number, y: number) => void,
): void {
  let top = 0;
  for (const line of lines) {
    const rest = width - line.width;
    let x = align === 'left' ? 0 : align === 'right' ? rest : rest / 2;
    const size = Math.max(...line.runs.map(({ style }) => style.fontSize));
    for (const run of line.runs) {
      call(run, x, top + line.height / 2 + MIDDLE * size);
      x += runWidth(run);
    }
    top += line.height;
  }
}
