import type { AssetType, AssetValues } from '../../engine';
import { AssetsManager } from './assets-manager';

interface Held {
  readonly type: AssetType;
  readonly load: Promise<unknown>;
}

/** Keeps assets loaded for as long as their owner may show them. */
export class HeldAssets {
  private readonly held = new Map<string, Held>();

  /** Loads an asset only once. After a failure, the next call tries again. */
  load<T extends AssetType>(path: string, type: T): Promise<AssetValues[T]> {
    const present = this.held.get(path);
    if (present) return present.load as Promise<AssetValues[T]>;
    const load = AssetsManager.instance.loadAssetAsync(path, type);
    const held = { type, load };
    this.held.set(path, held);
    load.catch(() => {
      if (this.held.get(path) === held) this.held.delete(path);
    });
    return load;
  }

  /**
   * Releases all assets that are no longer needed. An asset that is still loading is released when
   * it arrives.
   */
  release(isNeeded: (path: string) => boolean = () => false): void {
    for (const [path, { type, load }] of [...this.held]) {
      if (isNeeded(path)) continue;
      this.held.delete(path);
      load.then(
        () => AssetsManager.release(path, type),
        () => {},
      );
    }
  }
}
