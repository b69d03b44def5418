import type { AssetType, AssetValues } from '../../engine';
import { AssetsManager } from './assets-manager';

interface Held {
  readonly type: AssetType;
  readonly load: Promise<unknown>;
}

/** Assets that stay loaded for as long as their owner may show them. */
export class HeldAssets {
  private readonly held = new Map<string, Held>();

  /** What is asked for again is the same; what did not come is tried anew. */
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

  /** Gives back all that is no longer needed; what is still on its way, as soon as it has come. */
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
