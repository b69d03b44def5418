import type { TextureSource } from 'pixi.js';
import type { AtlasData } from '../assets/format';
import type { DecodedImage } from '../host/host';
import { Frame } from './frame';
import { freePage, makePage } from './page';

/** A texture atlas, which returns its frames by name. A name may contain "/". */
export class Atlas {
  private readonly frames = new Map<string, Frame>();

  private constructor(private readonly pages: readonly TextureSource[]) {}

  /** `images` are the atlas's pages, in their order. */
  static from(images: readonly DecodedImage[], { scale, frames }: AtlasData): Atlas {
    const atlas = new Atlas(images.map((image) => makePage(image, scale)));
    for (const [name, data] of Object.entries(frames)) {
      const page = atlas.pages[data.page];
      if (!page) throw new Error(`Frame "${name}" is on page ${data.page}, which doesn't exist.`);
      atlas.frames.set(name, Frame.fromPage(name, page, data, scale));
    }
    return atlas;
  }

  frame(name: string): Frame | null {
    return this.frames.get(name) ?? null;
  }

  get frameNames(): string[] {
    return [...this.frames.keys()];
  }

  /**
   * Frees the atlas's memory. Whatever still shows one of its frames shows nothing from then on.
   */
  destroy(): void {
    for (const page of this.pages) freePage(page);
    for (const frame of this.frames.values()) frame.destroyGrey();
  }
}
