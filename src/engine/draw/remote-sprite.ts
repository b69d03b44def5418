import { faults } from '../base/errors';
import { registered } from '../scene/registry';
import type { Frame } from './frame';
import { Sprite } from './sprite';

/** Loads pictures from the network. The game replaces both functions when it starts. */
export const remotePictures = {
  /** Each frame that this returns must be passed to `release` once. */
  load: async (url: string): Promise<Frame> => {
    throw new Error(`Can't load ${url}: remotePictures.load isn't set.`);
  },
  release: (_frame: Frame): void => {},
};

/**
 * Shows a picture from a URL. The previous picture stays until the new one has loaded, or for good
 * if loading fails.
 */
@registered('RemoteSprite')
export class RemoteSprite extends Sprite {
  private url = '';
  private loaded: Frame | null = null;

  get urlPath(): string {
    return this.url;
  }
  set urlPath(url: string) {
    if (url === this.url) return;
    this.url = url;
    if (url) void this.loadAndShow(url);
    else this.replaceLoadedFrame(null);
  }

  override dispose(): void {
    super.dispose();
    if (this.loaded) remotePictures.release(this.loaded);
    this.loaded = null;
  }

  private async loadAndShow(url: string): Promise<void> {
    try {
      const frame = await remotePictures.load(url);
      if (url === this.url && this.isValid) this.replaceLoadedFrame(frame);
      else remotePictures.release(frame);
    } catch (error) {
      faults.report(error, `picture of "${this.node?.name}"`);
    }
  }

  private replaceLoadedFrame(frame: Frame | null): void {
    const old = this.loaded;
    this.loaded = frame;
    this.frame = frame;
    if (old) remotePictures.release(old);
  }
}
