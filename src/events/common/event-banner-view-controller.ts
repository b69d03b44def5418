import { isAtBoard } from '../../activities/pages';
import { popupHooks } from '../../activities/popups/ports';
import { BoardType } from '../../board/model/game-board-define';
import { timers } from '../../engine';
import { preloadSounds } from '../../ui';
import { EventBannerQueue } from './event-banner-queue';
import type { EventBannerView } from './event-banner-view';
import { EventViewController } from './event-view-controller';

/** Seconds that a banner's files may take to load. After that, its message would be out of date. */
const LOAD_TIMEOUT = 5;

export interface Banner {
  /** Name of the banner's node in the prefab. */
  readonly name: string;
  readonly sound?: string;
  /** Number for the banner's label "amount", which shows it with a plus sign. */
  readonly amount?: number;
  /** Texts for other labels, by their paths in the banner's node. */
  readonly labels?: Readonly<Record<string, string>>;
}

/**
 * Shows a live event's banners, which are short messages over the board. Their prefab is made with
 * `bannerView` or `fullScreenBannerView` of the prefab kit.
 */
export abstract class EventBannerViewController extends EventViewController<EventBannerView> {
  private readonly queue = EventBannerQueue.instance;

  override get viewName(): string {
    return 'EventBannerView';
  }

  /**
   * Checked before a banner appears and while it is open. A banner is about the board, so it closes
   * when the player leaves the board.
   */
  override get canStayOpen(): boolean {
    return this.event.isActivityOpen && isAtBoard(BoardType.MAIN, BoardType.CUP);
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(popupHooks.holdsScreen, () => this.queue.isTurnOf(this));
  }

  /**
   * Shows the banner after the banners of other events have closed. Resolves when this banner has
   * closed, or when it can't appear any more.
   */
  protected showBanner(banner: Banner): Promise<void> {
    return new Promise((resolve) => {
      const show = async () => {
        if (banner.sound) preloadSounds(banner.sound);
        if (await this.prepareToShow()) await this.showUntilClosed(banner);
        resolve();
        // If this event already shows its next banner, its turn in the queue isn't over.
        if (!this.isViewVisible) this.queue.endTurn(this);
      };
      this.queue.showInTurn({ owner: this, show: () => void show(), drop: resolve });
    });
  }

  /**
   * Loads the banner's files in the background, because the player hasn't asked for it. Returns
   * false if they arrive too late, or if the banner must not be shown any more, for example because
   * the player has left the board.
   */
  protected async prepareToShow(): Promise<boolean> {
    const files = this.viewManager.preloadViewController(this).catch(() => null);
    return (await timers.withTimeout(LOAD_TIMEOUT, files)) !== null && this.canStayOpen;
  }
}
