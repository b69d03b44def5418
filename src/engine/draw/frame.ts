import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { AtlasData, FrameData, PictureData, Slice } from '../assets/format';
import type { DecodedImage } from '../host/host';
import { greyCopy } from './grey';

/**
 * A picture that components show: a place on an atlas page, or a picture of its own. Its size is
 * that of the whole picture in design units, also where clear borders were cut off.
 */
export class Frame {
  private greyTexture: Texture | null = null;

  /** `texture` is for engine files only. */
  constructor(
    readonly name: string,
    readonly texture: Texture,
    readonly slice: Slice | null = null,
  ) {}

  /** A picture on its own. */
  static fromImage(name: string, image: DecodedImage, { scale, slice }: PictureData): Frame {
    return new Frame(name, new Texture({ source: pageOf(image, scale) }), slice);
  }

  get width(): number {
    return this.texture.orig.width;
  }

  get height(): number {
    return this.texture.orig.height;
  }

  /** The same picture without its colours; made when it is first asked for. */
  get grey(): Texture {
    this.greyTexture ??= greyCopy(this.texture);
    return this.greyTexture;
  }

  /** Gives back its memory. What still shows it shows nothing from then on. */
  destroy(): void {
    release(this.texture.source);
    this.dropGrey();
  }

  dropGrey(): void {
    if (this.greyTexture && this.greyTexture !== this.texture) release(this.greyTexture.source);
    this.greyTexture = null;
  }
}

/** Frames by name; a name may hold "/". */
export class Atlas {
  private readonly frames = new Map<string, Frame>();

  constructor(private readonly pages: readonly TextureSource[]) {}

  /** `images` are the atlas' pages in their order. */
  static from(images: readonly DecodedImage[], data: AtlasData): Atlas {
    const atlas = new Atlas(images.map((image) => pageOf(image, data.scale)));
    for (const [name, frame] of Object.entries(data.frames)) {
      const page = atlas.pages[frame.page];
      if (!page)
        throw new Error(`Frame "${name}" stands on page ${frame.page}, which isn't there.`);
      atlas.frames.set(name, new Frame(name, cut(page, frame, data.scale), frame.slice));
    }
    return atlas;
  }

  /** Nothing, and no error, when there is no such frame. */
  frame(name: string): Frame | null {
    return this.frames.get(name) ?? null;
  }

  get names(): string[] {
    return [...this.frames.keys()];
  }

  /** Gives back its memory. What still shows one of its frames shows nothing from then on. */
  destroy(): void {
    for (const page of this.pages) release(page);
    for (const frame of this.frames.values()) frame.dropGrey();
  }
}

function pageOf({ resource, width, height }: DecodedImage, scale: number): TextureSource {
  return new ImageSource({
    resource: resource as ImageSource['resource'],
    width: width / scale,
    height: height / scale,
    resolution: scale,
  });
}

function cut(source: TextureSource, data: FrameData, scale: number): Texture {
  const width = data.width / scale;
  const height = data.height / scale;
  const frame = new Rectangle(data.x / scale, data.y / scale, width, height);
  if (!data.trim) return new Texture({ source, frame });
  const [left, top, wholeWidth, wholeHeight] = data.trim;
  return new Texture({
    source,
    frame,
    orig: new Rectangle(0, 0, wholeWidth / scale, wholeHeight / scale),
    trim: new Rectangle(left / scale, top / scale, width, height),
  });
}

/** PixiJS fails on a destroyed source that is still shown; one without pixels is only clear. */
export function release(source: TextureSource): void {
  source.unload();
  source.resource = null;
}
