import type { ActivityType } from '../../activities/activity-type';
import type { ButtonRules } from '../../activities/entrances/ports';
import { ViewAutoPopupFlow } from '../../activities/popups/view-auto-popup-flow';
import { Entry } from '../../core/entry';
import { timers } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import type { Pack } from '../../store/gift-packs/pack-define';
import { eventPacks, purchasesLeft } from '../../store/gift-packs/pack-rules';
import type { EventPackView } from './event-pack-view';
import { EventViewController } from './event-view-controller';

/** What opened the window. The numbers go into reports. */
export enum PackTrigger {
  Button = 1,
  Popup = 2,
  Countdown = 4,
}

export interface PackOptions {
  readonly triggerType: PackTrigger;
}

export interface TimedOffer extends PackOptions {
  /** How often it may still come today; the daily reset renews it. */
  readonly preference: string;
  readonly seconds: number;
}

/** The gift packs of an event, in the kit's `packWindow`. */
export abstract class EventPackViewController extends EventViewController<EventPackView> {
  abstract readonly packType: ActivityType;
  private timer: ReturnType<typeof timers.delay> | null = null;

  override get viewName(): string {
    return 'EventPackView';
  }

  /** The last row of the table comes first. */
  get giftPacks(): Pack[] {
    return eventPacks(this.packType).reverse();
  }

  override get canStayOpen(): boolean {
    return this.isShowActivityBtn();
  }

  /** Then it does not come by itself. */
  protected get isSoldOut(): boolean {
    return this.giftPacks.every((pack) => purchasesLeft(pack) < 1);
  }

  /** What `onStartCountTime` brings. */
  protected get timedOffer(): TimedOffer | null {
    return null;
  }

  /** Whether that offer may come now. If so, other pop-ups keep their distance from it. */
  protected takeMoment(): boolean {
    return ViewAutoPopupFlow.instance.takeMoment();
  }

  isShowActivityBtn(): boolean {
    return SDKManager.Pay.hasPay && this.event.isActivityOpen && this.giftPacks.length > 0;
  }

  /** Opens the window once, after a while, unless the player is busy then or has bought it all. */
  onStartCountTime(): void {
    this.onStopCountTime();
    const offer = this.timedOffer;
    if (!offer) return;
    const showsLeft = () =>
      this.isShowActivityBtn() ? PlayerPrefs.getInt(offer.preference, 3) : 0;
    if (showsLeft() <= 0) return;
    this.timer = timers.delay(offer.seconds, () => {
      if (showsLeft() <= 0 || this.isSoldOut || !this.takeMoment()) return;
      PlayerPrefs.setInt(offer.preference, showsLeft() - 1);
      this.showView({ triggerType: offer.triggerType });
    });
  }

  onStopCountTime(): void {
    if (this.timer) timers.cancel(this.timer);
    this.timer = null;
  }

  override onDestroy(): void {
    this.onStopCountTime();
  }
}

/** Its button in the left column, for `activityButtons` or `featureButtons`. */
export const packButton = (type: new () => EventPackViewController): ButtonRules => ({
  canShow: () => Entry.require(type).isShowActivityBtn(),
  getCountDownInterval: () => Entry.require(type).event.activity?.intervalToClose() ?? 0,
  onClickHandle() {
    Entry.require(type).showView({ triggerType: PackTrigger.Button });
    return false;
  },
});
