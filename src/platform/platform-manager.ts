import { Logger } from '../core/logger';
import { host } from '../engine';
import type { PlatformBase } from './platform-base';
import { WebPlatform } from './web-platform';

/** The adapter for each system that a host can name. Node runs the browser's build for tests. */
const adapters: Readonly<Record<string, new () => PlatformBase>> = {
  browser: WebPlatform,
  node: WebPlatform,
};

export class PlatformManager {
  static readonly instance = new PlatformManager();

  private adapter: PlatformBase | null | undefined;

  /** None on a system that the game doesn't know: what needs a platform is then left out. */
  get platform(): PlatformBase | null {
    if (this.adapter === undefined) this.adapter = this.create();
    return this.adapter;
  }

  version(): string {
    return this.platform?.version() ?? '';
  }

  private create(): PlatformBase | null {
    const { system } = host().device;
    const Adapter = adapters[system];
    if (!Adapter) {
      Logger.warn(`There is no platform adapter for "${system}".`);
      return null;
    }
    const adapter = new Adapter();
    adapter.init();
    return adapter;
  }
}
