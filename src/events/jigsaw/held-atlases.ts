import { AssetsManager } from '../../core/assets/assets-manager';
import type { Atlas } from '../../engine';

/** Atlases that stay loaded for as long as their owner may show a frame of them. */
export class HeldAtlases {
  private readonly loads = new Map<string, Promise<Atlas>>();

  /** One that did not come is asked for anew the next time. */
  load(path: string): Promise<Atlas> {
    const loading = this.loads.get(path) ?? AssetsManager.instance.loadAtlasAsync(path);
    this.loads.set(path, loading);
    loading.catch(() => this.loads.delete(path));
    return loading;
  }

  release(): void {
    for (const [path, loading] of this.loads) {
      loading.then(
        () => AssetsManager.release(path, 'atlas'),
        () => {},
      );
    }
    this.loads.clear();
  }
}
