import type { ActivityType } from '../../activities/activity-type';
import type { ButtonRules } from '../../activities/entrances/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupName } from '../../activities/popups/popup-order';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { timers } from '../../engine';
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
  /** Made with `timedPackTask`. */
  readonly task: PopupName;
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

  /** What `onStartCountTime` brings. */
  get timedOffer(): TimedOffer | null {
    return null;
  }

  get canShowOffer(): boolean {
    return this.isShowActivityBtn() && this.offersLeft > 0;
  }

  countShownOffer(): void {
    const { timedOffer: offer, offersLeft } = this;
    if (offer) PlayerPrefs.setInt(offer.preference, offersLeft - 1);
  }

  private get offersLeft(): number {
    const { timedOffer: offer } = this;
    return offer ? PlayerPrefs.getInt(offer.preference, 3) : 0;
  }

  /** There is something left to buy. Else the window has no button, and doesn't come by itself. */
  isShowActivityBtn(): boolean {
    return this.event.isActivityOpen && this.giftPacks.some((pack) => purchasesLeft(pack) > 0);
  }

  /** Asks for the offer once, after a while. */
  onStartCountTime(): void {
    this.onStopCountTime();
    const { timedOffer: offer } = this;
    if (offer) this.timer = timers.delay(offer.seconds, () => PopupJudge.request(offer.task));
  }

  onStopCountTime(): void {
    if (this.timer) timers.cancel(this.timer);
    this.timer = null;
  }

  override onDestroy(): void {
    this.onStopCountTime();
  }
}

/** Brings its timed offer. */
export const timedPackTask = <C extends EventPackViewController>(type: new () => C) =>
  new ShowViewTask<C>(type, {
    urgency: 'offer',
    isDue: (window) => window.canShowOffer,
    open(window) {
      const { timedOffer: offer } = window;
      if (offer) window.showView({ triggerType: offer.triggerType });
    },
    onShown: (window) => window.countShownOffer(),
  });

/** Its button in the left column, for `activityButtons` or `featureButtons`. */
export const packButton = (type: new () => EventPackViewController): ButtonRules => ({
  canShow: () => Entry.require(type).isShowActivityBtn(),
  getCountDownInterval: () => Entry.require(type).event.activity?.intervalToClose() ?? 0,
  onClickHandle() {
    Entry.require(type).showView({ triggerType: PackTrigger.Button });
    return false;
  },
});
