import type { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import type { TimerHandle } from '../core/timer-manager';
import { tip } from '../core/tips-manager';
import { timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import { LoadingManager } from './loading-manager';
import { viewPorts } from './ports';

/** Seconds for which a player waits for a view: then they are told, and go on. */
export const PATIENCE = 10;
/** Seconds: a list that comes sooner isn't announced. */
export const QUICK_REPLY = 0.4;

/**
 * Watches over one view while it loads, which can take long in a browser even if the view ships with
 * the game. A slow load shows the loading indicator; a very slow one tells the player, and the view may
 * still come.
 */
export class SlowLoad {
  private readonly path: string;
  /** Only these loads are reported. */
  private readonly remote: boolean;
  /** Seconds until the loading indicator shows. */
  private readonly quick: number;
  private spinner: TimerHandle = 0;
  private limit: TimerHandle = 0;
  private indicator = 0;

  /** Until its code is there, a view has no path, and comes from the server in any case. */
  constructor(
    private readonly controller: AnyViewController,
    assets: AssetsManager,
  ) {
    const { view, viewName } = controller;
    this.path = view?.viewPrefabPath ?? viewName;
    this.remote = !view || assets.isRemoteAsset(this.path);
    this.quick = view && assets.isAssetBundleLoaded(this.path) ? 5 : 1;
    this.report('start');
  }

  /** Somebody wants it, perhaps again. */
  wait(): void {
    if (this.awaited) return;
    this.spinner = timers.delay(this.quick, () => {
      this.indicator = Entry.getManager(LoadingManager)?.showLoading(undefined, 0) ?? 0;
    });
    this.limit = timers.delay(PATIENCE, () => {
      this.stopWaiting();
      tip(this.controller.lateTip);
      this.report('timeout');
    });
  }

  /** Whether the player waits for it. */
  get awaited(): boolean {
    return this.limit > 0;
  }

  end(): void {
    this.stopWaiting();
    this.report('complete');
  }

  /** Nobody wants it any more, or the player has waited for long enough. */
  stopWaiting(): void {
    timers.cancel(this.spinner);
    timers.cancel(this.limit);
    this.limit = 0;
    Entry.getManager(LoadingManager)?.hideLoading(this.indicator);
    this.indicator = 0;
  }

  private report(step: 'start' | 'complete' | 'timeout'): void {
    if (this.remote) viewPorts.report(`load_remote_asset_${step}`, { asset_path: this.path });
  }
}
