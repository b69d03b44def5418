import {
  ExtensionType,
  extensions,
  type GLTextureUploader,
  type ICanvas,
  TextureSource,
} from 'pixi.js';
import { stage } from '../../stage';

/** A sheet is a grid of 16 × 32 places, each of 32 × 16 pixels. */
const SIDE = 512;
const COLUMN = 32;
const ROW = 16;
/** Sentences would fill a sheet each, and are few on any screen. */
const LARGEST = { width: 256, height: 128 };
/** Of 1 MB each. */
const MOST_SHEETS = 8;

/**
 * Short texts share a few textures. The strip alone has thirty of them: with a texture each, every
 * frame would hand all to the graphics chip anew, and phones would draw them in groups of 16.
 */
class Sheet extends TextureSource {
  /** A bit for each place of a row that is taken. */
  readonly rows = new Uint16Array(SIDE / ROW);
  /** What the next upload writes. */
  patch: { readonly image: ICanvas; readonly x: number; readonly y: number } | null = null;

  constructor() {
    super({ width: SIDE, height: SIDE });
    this.uploadMethodId = uploader.id;
  }
}

const sheets: Sheet[] = [];

/** A rectangle on a sheet, in pixels. */
export class Cell {
  private constructor(
    readonly sheet: Sheet,
    readonly x: number,
    readonly y: number,
    readonly width: number,
    readonly height: number,
  ) {
    this.toggleTaken();
  }

  /** One of at least this size. Null for a large text, when all sheets are full, and without a graphics chip. */
  static claim(width: number, height: number): Cell | null {
    if (!stage.chip.isAvailable || width > LARGEST.width || height > LARGEST.height) return null;
    const [columns, rows] = [Math.ceil(width / COLUMN), Math.ceil(height / ROW)];
    for (let index = 0; index < MOST_SHEETS; index++) {
      const sheet = sheets[index] ?? new Sheet();
      sheets[index] = sheet;
      for (let top = 0; top + rows <= sheet.rows.length; top++) {
        const taken = sheet.rows.subarray(top, top + rows).reduce((all, row) => all | row);
        for (let left = 0; left + columns <= SIDE / COLUMN; left++) {
          if (taken & bitMask(left, columns)) continue;
          return new Cell(sheet, left * COLUMN, top * ROW, columns * COLUMN, rows * ROW);
        }
      }
    }
    return null;
  }

  /** `image` is as large as the cell. */
  write(image: ICanvas): void {
    const { sheet, x, y } = this;
    stage.chip.upload(sheet);
    sheet.patch = { image, x, y };
    sheet.update();
    sheet.patch = null;
  }

  free(): void {
    this.toggleTaken();
  }

  private toggleTaken(): void {
    const { rows } = this.sheet;
    for (let row = this.y / ROW; row < (this.y + this.height) / ROW; row++) {
      rows[row] = (rows[row] as number) ^ bitMask(this.x / COLUMN, this.width / COLUMN);
    }
  }
}

const bitMask = (first: number, count: number): number => ((1 << count) - 1) << first;

/** PixiJS by itself uploads only whole textures. */
const uploader: GLTextureUploader = {
  id: 'sheet',
  upload(source, { target, internalFormat, format, type }, gl) {
    const { patch } = source as Sheet;
    if (!patch) gl.texImage2D(target, 0, internalFormat, SIDE, SIDE, 0, format, type, null);
    else gl.texSubImage2D(target, 0, patch.x, patch.y, format, type, patch.image as TexImageSource);
  },
};

extensions.add({ type: ExtensionType.TextureUploaderWebGL, name: uploader.id, ref: uploader });
