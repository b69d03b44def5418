import type { Color } from '../color';
import type { Frame } from '../frame';

export interface Outline {
  readonly color: Color;
  /** How far it reaches beyond the letters. */
  readonly width: number;
}

export interface TextStyle {
  readonly fontFamily: string;
  readonly fontSize: number;
  readonly color: Color;
  readonly bold: boolean;
  readonly outline: Outline | null;
  /** How far the outline stands once more below the text; 0 for not at all. */
  readonly drop: number;
}

/** The style as a whole smaller or larger. */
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

/** A stretch of text in one style, or a picture that stands in the text. */
export interface Run {
  readonly text: string;
  readonly style: TextStyle;
  /** Drawn as high as the text, in place of `text`. */
  readonly frame?: Frame;
}
