import { Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { FrameData, PictureData, Slice } from '../assets/format';
import type { DecodedImage } from '../host/host';
import { picture } from '../scene/picture';
import { greyCopy } from './grey-copy';
import { freePage, makePage } from './page';

/**
 * A picture that components can show: a part of an atlas page, or an image of its own. Its size, in
 * design units, is the size of a node that shows the picture without stretching it. The pixels may
 * cover a smaller area if transparent borders were cut off, or a larger one if a shadow reaches
 * beyond the picture.
 */
export class Frame {
  private greyFrame: Frame | null = null;
  private cutTexture: Texture | null = null;

  /** Only files of the engine may use `texture`. */
  constructor(
    readonly name: string,
    readonly texture: Texture,
    /**
     * Borders that keep their size when the picture is stretched. They are measured from the edges
     * of the stored pixels, which can differ from those of the picture.
     */
    readonly slice: Slice | null = null,
  ) {}

  /** Creates a frame from an image that contains only this picture. */
  static fromImage(name: string, image: DecodedImage, { scale, slice }: PictureData): Frame {
    return new Frame(name, new Texture({ source: makePage(image, scale) }), slice);
  }

  /** `scale` is the number of pixels in one design unit. */
  static fromPage(name: string, page: TextureSource, data: FrameData, scale: number): Frame {
    const width = data.width / scale;
    const height = data.height / scale;
    const frame = new Rectangle(data.x / scale, data.y / scale, width, height);
    if (!data.trim) return new Frame(name, new Texture({ source: page, frame }), data.slice);
    const [left, top, wholeWidth, wholeHeight] = data.trim;
    const texture = new Texture({
      source: page,
      frame,
      orig: new Rectangle(0, 0, wholeWidth / scale, wholeHeight / scale),
      trim: new Rectangle(left / scale, top / scale, width, height),
    });
    return new Frame(name, texture, data.slice);
  }

  get width(): number {
    return this.texture.orig.width;
  }

  get height(): number {
    return this.texture.orig.height;
  }

  get grey(): Frame {
    this.greyFrame ??= new Frame(this.name, greyCopy(this.texture), this.slice);
    return this.greyFrame;
  }

  /**
   * A texture with exactly the stored pixels of the picture. It lacks the transparent borders that
   * were trimmed, and includes shadows that reach beyond the node. Used for sliced pictures. For
   * engine files only.
   */
  get textureWithoutPadding(): Texture {
    const { source, frame, trim } = this.texture;
    if (!trim) return this.texture;
    this.cutTexture ??= new Texture({ source, frame });
    return this.cutTexture;
  }

  /** Frees the frame's memory. Whatever still shows the frame shows nothing from then on. */
  destroy(): void {
    const { texture } = this;
    const { source } = texture;
    if (texture.dynamic) {
      // This frame is a snapshot with a texture source of its own. Replacing the source notifies
      // the sprites that show the frame, and destroying the old source frees its memory. The
      // texture must be destroyed, too, because the empty source exists forever and would keep it.
      texture.source = Texture.EMPTY.source;
      texture.destroy();
      source.destroy();
      picture.changed = true;
    } else freePage(source);
    this.destroyGrey();
  }

  destroyGrey(): void {
    if (this.greyFrame && this.greyFrame.texture !== this.texture) this.greyFrame.destroy();
    this.greyFrame = null;
  }
}
