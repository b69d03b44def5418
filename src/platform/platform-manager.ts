import { Adapter } from '#platform';
import type { PlatformBase } from './platform-base';

/** Has the adapter of this build. `imports` of package.json chooses it, so no other is bundled. */
export class PlatformManager {
  static readonly instance = new PlatformManager();

  private adapter: PlatformBase | null = null;

  get platform(): PlatformBase {
    if (!this.adapter) {
      this.adapter = new Adapter();
      this.adapter.init();
    }
    return this.adapter;
  }

  version(): string {
    return this.platform.version();
  }
}
