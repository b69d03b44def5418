import type { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import type { TimerHandle } from '../core/timer-manager';
import { tip } from '../core/tips-manager';
import { timers } from '../engine';
import type { AnyViewController } from './base-view-controller';
import { LoadingManager } from './loading-manager';
import { viewPorts } from './ports';

/**
 * Seconds for which a player waits for a view. After that, a tip tells them that it is late, and
 * they can do something else.
 */
export const VIEW_TIMEOUT = 10;
/** Seconds that a list may take to arrive before a loading message appears. */
export const QUICK_REPLY_SECONDS = 0.4;

/**
 * Watches one view while it loads. A slow load shows the loading indicator. A very slow load tells
 * the player that the view is late, but the view may still open. In a browser, even views that ship
 * with the game can load slowly.
 */
export class SlowLoad {
  /**
   * Path of the view's prefab if it isn't part of the game's package. Only these loads are reported
   * to analytics.
   */
  private remotePath: string | null = null;
  /** Seconds until the loading indicator shows. */
  private readonly indicatorDelay: number;
  private spinner: TimerHandle = 0;
  private limit: TimerHandle = 0;
  private indicator = 0;

  constructor(
    private readonly controller: AnyViewController,
    private readonly assets: AssetsManager,
  ) {
    const { view } = controller;
    this.indicatorDelay = view && assets.isAssetBundleLoaded(view.viewPrefabPath) ? 5 : 1;
  }

  /** Called when the view's class has loaded, because only the view knows the path of its prefab. */
  reportStart(): void {
    const { viewPrefabPath } = this.controller.vm_init();
    if (this.assets.isRemoteAsset(viewPrefabPath)) this.remotePath = viewPrefabPath;
    this.reportRemoteLoad('start');
  }

  /**
   * Called when the player asks for the view, or asks for it again. Does nothing if they are
   * already waiting.
   */
  startWaiting(): void {
    if (this.isPlayerWaiting) return;
    this.spinner = timers.delay(this.indicatorDelay, () => {
      this.indicator = Entry.getManager(LoadingManager)?.showLoading(undefined, 0) ?? 0;
    });
    this.limit = timers.delay(VIEW_TIMEOUT, () => {
      this.stopWaiting();
      tip(this.controller.lateTip);
      this.reportRemoteLoad('timeout');
    });
  }

  /** Whether the player is waiting for the view and hasn't been told yet that it is late. */
  get isPlayerWaiting(): boolean {
    return this.limit > 0;
  }

  finish(): void {
    this.stopWaiting();
    this.reportRemoteLoad('complete');
  }

  /** Called when nobody wants the view any more, or when the player has waited long enough. */
  stopWaiting(): void {
    timers.cancel(this.spinner);
    timers.cancel(this.limit);
    this.limit = 0;
    Entry.getManager(LoadingManager)?.hideLoading(this.indicator);
    this.indicator = 0;
  }

  private reportRemoteLoad(step: 'start' | 'complete' | 'timeout'): void {
    const { remotePath } = this;
    if (remotePath) viewPorts.report(`load_remote_asset_${step}`, { asset_path: remotePath });
  }
}
