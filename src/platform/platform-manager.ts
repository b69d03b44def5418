import { Adapter } from '#platform';
import type { PlatformBase } from './platform-base';

/** Has the adapter of this build. `imports` of package.json chooses it, so no other is bundled. */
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

  /** For tools and tests, which run several builds in one process. */
  useAdapter(adapter: new () => PlatformBase = Adapter): void {
    this.Adapter = adapter;
    this.adapter = null;
  }

  version(): string {
    return this.platform.version();
  }
}
