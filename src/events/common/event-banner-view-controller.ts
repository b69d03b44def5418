import { isAtBoard } from '../../activities/pages';
import { popupHooks } from '../../activities/popups/ports';
import { BoardType } from '../../board/model/game-board-define';
import { timers } from '../../engine';
import { prepareSounds } from '../../ui';
import { EventBannerQueue } from './event-banner-queue';
import type { EventBannerView } from './event-banner-view';
import { EventViewController } from './event-view-controller';

/** Seconds. */
const LOAD_TIMEOUT = 5;

export interface Banner {
  /** Which of the prefab's banners. */
  readonly name: string;
  readonly sound?: string;
  /** For its label "amount". */
  readonly amount?: number;
  /** For other labels, by their paths in the banner. */
  readonly labels?: Readonly<Record<string, string>>;
}

/** News of an event over the board, in the kit's `bannerView`. */
export abstract class EventBannerViewController extends EventViewController<EventBannerView> {
  private readonly queue = EventBannerQueue.instance;

  override get viewName(): string {
    return 'EventBannerView';
  }

  /** Also asked of one that is still to come. It tells of the board, so it leaves with that. */
  override get canStayOpen(): boolean {
    return this.event.isActivityOpen && isAtBoard(BoardType.MAIN, BoardType.CUP);
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(popupHooks.holdsScreen, () => this.queue.isTurnOf(this));
  }

  /** It waits for those of other events. Settles when the view is gone, or could not come. */
  protected showBanner(banner: Banner): Promise<void> {
    return new Promise((resolve) => {
      const show = async () => {
        if (banner.sound) prepareSounds(banner.sound);
        if (await this.loadInTime()) await this.showUntilClosed(banner);
        resolve();
        // The same event may be showing its next banner already.
        if (!this.isViewVisible) this.queue.endTurn(this);
      };
      this.queue.add({ owner: this, show: () => void show(), drop: resolve });
    });
  }

  /** Nobody has asked for it, so nobody waits for its files. What comes late is no news any more. */
  protected async loadInTime(): Promise<boolean> {
    const files = this.viewManager.preloadViewController(this).catch(() => null);
    return (await timers.atMost(LOAD_TIMEOUT, files)) !== null && this.canStayOpen;
  }
}
