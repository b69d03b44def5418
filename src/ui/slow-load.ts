import type { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import type { TimerHandle } from '../core/timer-manager';
import { tip } from '../core/tips-manager';
import { timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import { LoadingManager } from './loading-manager';
import { viewPorts } from './ports';

/** Seconds for which a player waits for a view: then they are told, and go on. */
export const VIEW_TIMEOUT = 10;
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
  private readonly isRemote: boolean;
  /** Seconds until the loading indicator shows. */
  private readonly indicatorDelay: number;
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
    this.isRemote = !view || assets.isRemoteAsset(this.path);
    this.indicatorDelay = view && assets.isAssetBundleLoaded(this.path) ? 5 : 1;
    this.report('start');
  }

  /** Somebody wants it, perhaps again. */
  startWaiting(): void {
    if (this.isAwaited) return;
    this.spinner = timers.delay(this.indicatorDelay, () => {
      this.indicator = Entry.getManager(LoadingManager)?.showLoading(undefined, 0) ?? 0;
    });
    this.limit = timers.delay(VIEW_TIMEOUT, () => {
      this.stopWaiting();
      tip(this.controller.lateTip);
      this.report('timeout');
    });
  }

  /** Whether the player waits for it. */
  get isAwaited(): boolean {
    return this.limit > 0;
  }

  finish(): void {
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
    if (this.isRemote) viewPorts.report(`load_remote_asset_${step}`, { asset_path: this.path });
  }
}
