import { DOMAdapter, type ICanvas, Texture, TextureSource } from 'pixi.js';
import { stage } from '../../stage';
import { NO_PIXELS, release } from '../canvas';
import { paintText, type TextPicture, textMargin } from './paint-text';
import type { TextStyle } from './text-style';

const LARGEST_SIDE = 2048;

/** A new canvas costs a browser thirty times as much as the text on it, so all share one. */
let easel: ICanvas | null = null;

/**
 * A text as pixels. Labels that show the same text in the same look share one; a text that only one
 * label shows is painted over when it changes, which spares PixiJS from sorting the screen anew.
 */
export class PaintedText {
  private static readonly all = new Map<string, PaintedText>();

  private readonly source = new TextureSource();
  readonly texture = new Texture({ source: this.source, dynamic: true });
  private key = '';
  private users = 1;

  /**
   * Gives `old` back. `density` is device pixels for each design unit. The text's upper left corner
   * stands `textMargin` inside the picture.
   */
  static of(picture: TextPicture, density: number, old: PaintedText | null): PaintedText {
    const key = keyOf(picture, density);
    if (old?.key === key) return old;
    const present = PaintedText.all.get(key);
    if (present) {
      present.users++;
      old?.drop();
      return present;
    }
    let text = old;
    if (!text || text.users > 1) {
      text?.drop();
      text = new PaintedText();
    }
    PaintedText.all.delete(text.key);
    PaintedText.all.set(key, text);
    text.key = key;
    text.paint(picture, density);
    return text;
  }

  /** Nobody shares what was painted so far any more. */
  static forget(): void {
    for (const text of PaintedText.all.values()) text.key = '';
    PaintedText.all.clear();
  }

  drop(): void {
    if (--this.users > 0) return;
    PaintedText.all.delete(this.key);
    release(this.source);
  }

  private paint(picture: TextPicture, density: number): void {
    const margin = textMargin(picture.layout);
    const width = picture.layout.width + 2 * margin;
    const height = picture.layout.height + 2 * margin;
    const scale = Math.min(density, LARGEST_SIDE / Math.max(width, height));
    easel ??= DOMAdapter.get().createCanvas(1, 1);
    // Setting a side clears the canvas, also to the same length, and takes its time.
    const tall = Math.ceil(height * scale);
    if (easel.height !== tall) easel.height = tall;
    easel.width = Math.ceil(width * scale);
    const context = easel.getContext('2d', { willReadFrequently: true });
    if (!context) return;
    context.setTransform(scale, 0, 0, scale, margin * scale, margin * scale);
    paintText(context, picture);

    const { source, texture } = this;
    source.resource = easel;
    source.resolution = scale;
    source.uploadMethodId = 'image';
    source.update();
    if (stage.upload(source)) {
      source.resource = null;
      source.uploadMethodId = NO_PIXELS;
    } else easel = null;
    texture.update();
  }
}

function keyOf({ layout, align, grey }: TextPicture, density: number): string {
  let key = `${density}|${grey}|${align}`;
  for (const { runs, height } of layout.lines) {
    key += `\n${height}`;
    for (const { text, style, frame } of runs) {
      key += `|${styleKey(style)}|${frame?.texture.uid ?? ''}|${text}`;
    }
  }
  return key;
}

function styleKey(style: TextStyle): string {
  const { fontFamily, fontSize, color, bold, outline, drop, letterSpacing } = style;
  const edge = outline ? `${outline.color}|${outline.width}|${drop}` : '';
  return `${fontFamily}|${fontSize}|${color}|${bold}|${edge}|${letterSpacing}`;
}
