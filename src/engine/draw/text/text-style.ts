import type { Color } from '../color';
import type { Frame } from '../frame';

export interface Outline {
  readonly color: Color;
  /** How far the outline reaches beyond the letters. */
  readonly width: number;
}

export interface TextStyle {
  readonly fontFamily: string;
  readonly fontSize: number;
  readonly color: Color;
  readonly bold: boolean;
  readonly outline: Outline | null;
  /** Distance by which the outline is drawn a second time below the text; 0 draws it only once. */
  readonly drop: number;
}

export function scaledStyle(style: Omit<TextStyle, 'bold'>, scale: number): TextStyle {
  const { fontFamily, fontSize, color, outline, drop } = style;
  return {
    fontFamily,
    fontSize: fontSize * scale,
    color,
    bold: false,
    outline: outline && { color: outline.color, width: outline.width * scale },
    drop: drop * scale,
  };
}

/** A part of a text in one style, or a picture inside the text. */
export interface Run {
  readonly text: string;
  readonly style: TextStyle;
  /** A picture that is shown instead of `text`, about as high as the letters. */
  readonly frame?: Frame;
}
