import { popupHooks } from '../../activities/popups/ports';
import type { EventBannerView } from './event-banner-view';
import { EventViewController } from './event-view-controller';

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
  private readonly waiting: (() => void)[] = [];

  override get viewName(): string {
    return 'EventBannerView';
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(popupHooks.holdsScreen, () => this.isViewVisible);
  }

  /** Takes the place of one that is showing. Settles when the view is gone, or could not come. */
  protected play(banner: Banner): Promise<void> {
    return new Promise((resolve) => {
      this.showView(banner, (_, isShown) => {
        if (isShown && this.isViewVisible) this.waiting.push(resolve);
        else resolve();
      });
    });
  }

  override viewDidDisappear(): void {
    for (const resolve of this.waiting.splice(0)) resolve();
  }
}
