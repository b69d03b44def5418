import { DOMAdapter, type ICanvas, Rectangle, Texture, TextureSource } from 'pixi.js';
import type { Size } from '../../base/geometry';
import { stage } from '../../stage';
import { freeAndBlank, NO_PIXELS } from '../canvas';
import { paintText, type TextPicture, textMargin } from './paint-text';
import { SheetRegion } from './text-sheet';
import type { TextStyle } from './text-style';

const LARGEST_SIDE = 2048;
/** Transparent pixels around a text on a sheet, so that no neighbouring text shows at its edges. */
const GAP = 1;

/**
 * All texts are painted on one canvas, because a browser takes thirty times as long to create a new
 * one as to paint the text.
 */
let sharedCanvas: ICanvas | null = null;

/**
 * The pixels of a text. Labels with the same text and style share them. If only one label uses
 * them, a changed text is painted over the old one, so that PixiJS needn't sort the screen again.
 */
export class PaintedText {
  private static readonly all = new Map<string, PaintedText>();

  readonly texture = new Texture({
    source: Texture.EMPTY.source,
    frame: new Rectangle(),
    orig: new Rectangle(),
    dynamic: true,
  });
  /** The pixels' place on a shared sheet. If this is null, the pixels are in `own`. */
  private region: SheetRegion | null = null;
  private own: TextureSource | null = null;
  private key = '';
  private users = 1;

  /**
   * Returns the pixels for a text, and releases or reuses `old`. `density` is the number of device
   * pixels in one design unit. The text begins `textMargin` from the picture's left and upper
   * edges.
   */
  static getOrPaint(picture: TextPicture, density: number, old: PaintedText | null): PaintedText {
    const key = keyOf(picture, density);
    if (old?.key === key) return old;
    const present = PaintedText.all.get(key);
    if (present) {
      present.users++;
      old?.release();
      return present;
    }
    let text = old;
    if (!text || text.users > 1) {
      text?.release();
      text = new PaintedText();
    }
    PaintedText.all.delete(text.key);
    PaintedText.all.set(key, text);
    text.key = key;
    text.paint(picture, density);
    return text;
  }

  /**
   * Labels that are painted from now on get new pictures, even if an earlier label shows the same
   * text.
   */
  static forgetSharedTexts(): void {
    for (const text of PaintedText.all.values()) text.key = '';
    PaintedText.all.clear();
  }

  release(): void {
    if (--this.users > 0) return;
    PaintedText.all.delete(this.key);
    this.region?.setTaken(false);
    if (this.own) freeAndBlank(this.own);
    this.texture.destroy();
  }

  private paint(picture: TextPicture, density: number): void {
    const margin = textMargin(picture.layout);
    const width = picture.layout.width + 2 * margin;
    const height = picture.layout.height + 2 * margin;
    const scale = Math.min(density, LARGEST_SIDE / Math.max(width, height));
    const pixels = { width: Math.ceil(width * scale), height: Math.ceil(height * scale) };
    this.region?.setTaken(false);
    const region = SheetRegion.claim(pixels.width + 2 * GAP, pixels.height + 2 * GAP);
    this.region = region;

    const canvas = clearSharedCanvas(region ?? pixels);
    const context = canvas.getContext('2d', { willReadFrequently: true });
    if (!context) return;
    const corner = margin * scale + (region ? GAP : 0);
    context.setTransform(scale, 0, 0, scale, corner, corner);
    paintText(context, picture);

    const { texture } = this;
    texture.orig.set(0, 0, pixels.width / scale, pixels.height / scale);
    if (region) {
      region.upload(canvas);
      this.own?.unload();
      texture.frame.set(region.x + GAP, region.y + GAP, pixels.width, pixels.height);
    } else {
      this.uploadToOwnTexture(canvas, scale);
      texture.frame.copyFrom(texture.orig);
    }
    texture.source = region?.sheet ?? (this.own as TextureSource);
    texture.update();
  }

  private uploadToOwnTexture(canvas: ICanvas, scale: number): void {
    this.own ??= new TextureSource();
    const { own } = this;
    own.resource = canvas;
    own.resolution = scale;
    own.uploadMethodId = 'image';
    own.update();
    if (stage.gpu.upload(own)) {
      own.resource = null;
      own.uploadMethodId = NO_PIXELS;
    } else sharedCanvas = null;
  }
}

function clearSharedCanvas({ width, height }: Size): ICanvas {
  sharedCanvas ??= DOMAdapter.get().createCanvas(1, 1);
  // Assigning the height or the width clears the canvas and is slow, even if the value stays the
  // same. One assignment is enough.
  if (sharedCanvas.height !== height) sharedCanvas.height = height;
  sharedCanvas.width = width;
  return sharedCanvas;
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
  const { fontFamily, fontSize, color, bold, outline, drop } = style;
  const edge = outline ? `${outline.color}|${outline.width}|${drop}` : '';
  return `${fontFamily}|${fontSize}|${color}|${bold}|${edge}`;
}
