import { Adapter } from '#platform';
import type { PlatformBase } from './platform-base';

/**
 * Holds the platform adapter of this build. `imports` in package.json selects the adapter's module,
 * so no other adapter is bundled.
 */
export class PlatformManager {
  static readonly instance = new PlatformManager();

  private Adapter: new () => PlatformBase = Adapter;
  private adapter: PlatformBase | null = null;

  get platform(): PlatformBase {
    if (!this.adapter) {
      this.adapter = new this.Adapter();
      this.adapter.init();
    }
    return this.adapter;
  }

  /** Replaces the adapter, for tools and tests that run several builds in one process. */
  useAdapter(adapter: new () => PlatformBase = Adapter): void {
    this.Adapter = adapter;
    this.adapter = null;
  }

  version(): string {
    return this.platform.version();
  }
}
