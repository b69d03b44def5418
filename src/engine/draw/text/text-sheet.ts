import {
  ExtensionType,
  extensions,
  type GLTextureUploader,
  type ICanvas,
  TextureSource,
} from 'pixi.js';
import { stage } from '../../stage';

/** A sheet is a grid of 16 × 32 places with 32 × 16 pixels each. */
const SIDE = 512;
const COLUMN = 32;
const ROW = 16;
/**
 * Largest size of a text on a sheet, in pixels. Longer texts get a texture of their own: they would
 * fill a whole sheet each, and no screen has many of them.
 */
const LARGEST = { width: 256, height: 128 };
/** Each sheet takes 1 MB. */
const MOST_SHEETS = 8;

/**
 * A texture that many short texts share. The row of order cards above the board alone shows thirty
 * short texts. If each had its own texture, all these textures would be passed to the GPU again in
 * every frame, and phones would draw them in groups of 16.
 */
class Sheet extends TextureSource {
  /** The places that are taken: a number for each row, with one bit for each place. */
  readonly rows = new Uint16Array(SIDE / ROW);
  /** The image that the next upload writes to the sheet, and its position there. */
  patch: { readonly image: ICanvas; readonly x: number; readonly y: number } | null = null;

  constructor() {
    super({ width: SIDE, height: SIDE });
    this.uploadMethodId = uploader.id;
  }
}

const sheets: Sheet[] = [];

/** A rectangle on a sheet, in pixels. */
export class SheetRegion {
  private constructor(
    readonly sheet: Sheet,
    readonly x: number,
    readonly y: number,
    readonly width: number,
    readonly height: number,
  ) {
    this.setTaken(true);
  }

  /**
   * Reserves a free rectangle of at least this size. Returns null for a large text, if all sheets
   * are full, or if there is no GPU.
   */
  static claim(width: number, height: number): SheetRegion | null {
    if (!stage.gpu.isAvailable || width > LARGEST.width || height > LARGEST.height) return null;
    const [columns, rows] = [Math.ceil(width / COLUMN), Math.ceil(height / ROW)];
    for (let index = 0; index < MOST_SHEETS; index++) {
      const sheet = sheets[index] ?? new Sheet();
      sheets[index] = sheet;
      for (let top = 0; top + rows <= sheet.rows.length; top++) {
        const taken = sheet.rows.subarray(top, top + rows).reduce((all, row) => all | row);
        for (let left = 0; left + columns <= SIDE / COLUMN; left++) {
          if (taken & bitMask(left, columns)) continue;
          return new SheetRegion(sheet, left * COLUMN, top * ROW, columns * COLUMN, rows * ROW);
        }
      }
    }
    return null;
  }

  /** `image` must be as large as the region. */
  upload(image: ICanvas): void {
    const { sheet, x, y } = this;
    stage.gpu.upload(sheet);
    sheet.patch = { image, x, y };
    sheet.update();
    sheet.patch = null;
  }

  /** Reserves the region for a text, or frees it for other texts. */
  setTaken(isTaken: boolean): void {
    const { rows } = this.sheet;
    const places = bitMask(this.x / COLUMN, this.width / COLUMN);
    for (let row = this.y / ROW; row < (this.y + this.height) / ROW; row++) {
      const others = (rows[row] as number) & ~places;
      rows[row] = isTaken ? others | places : others;
    }
  }
}

const bitMask = (first: number, count: number): number => ((1 << count) - 1) << first;

/** Uploads a part of a texture, because PixiJS itself can only upload whole textures. */
const uploader: GLTextureUploader = {
  id: 'sheet',
  upload(source, { target, internalFormat, format, type }, gl) {
    const { patch } = source as Sheet;
    if (!patch) gl.texImage2D(target, 0, internalFormat, SIDE, SIDE, 0, format, type, null);
    else gl.texSubImage2D(target, 0, patch.x, patch.y, format, type, patch.image as TexImageSource);
  },
};

extensions.add({ type: ExtensionType.TextureUploaderWebGL, name: uploader.id, ref: uploader });
