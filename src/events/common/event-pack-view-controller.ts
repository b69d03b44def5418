import type { ActivityType } from '../../activities/activity-type';
import type { ButtonDefinition } from '../../activities/entrances/ports';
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

/** How the window with the gift packs was opened. The numbers are used in analytics reports. */
export enum PackTrigger {
  Button = 1,
  Popup = 2,
  Countdown = 4,
}

export interface PackOptions {
  readonly triggerType: PackTrigger;
}

export interface DelayedOffer extends PackOptions {
  /** The pop-up that shows the offer. It must be made with `delayedOfferTask`. */
  readonly task: PopupName;
  /**
   * Key of the preference that stores how often the offer may still appear today. It is reset every
   * day.
   */
  readonly preference: string;
  readonly seconds: number;
}

/** The window with an event's gift packs. Its prefab comes from the kit's `eventPacksWindow`. */
export abstract class EventPackViewController extends EventViewController<EventPackView> {
  abstract readonly packType: ActivityType;
  private timer: ReturnType<typeof timers.delay> | null = null;

  override get viewName(): string {
    return 'EventPackView';
  }

  get giftPacks(): Pack[] {
    return eventPacks(this.packType).reverse();
  }

  /**
   * The offer that appears without a tap some time after `onStartCountTime`, or null if there is
   * none.
   */
  get delayedOffer(): DelayedOffer | null {
    return null;
  }

  get canShowDelayedOffer(): boolean {
    return this.isShowActivityBtn() && this.offerPopupsLeftToday > 0;
  }

  countShownOffer(): void {
    const { delayedOffer: offer, offerPopupsLeftToday } = this;
    if (offer) PlayerPrefs.setInt(offer.preference, offerPopupsLeftToday - 1);
  }

  private get offerPopupsLeftToday(): number {
    const { delayedOffer: offer } = this;
    return offer ? PlayerPrefs.getInt(offer.preference, 3) : 0;
  }

  /**
   * Whether the event is open and a pack is left to buy. Only then does the window have an entrance
   * button, and only then may it open without a tap.
   */
  isShowActivityBtn(): boolean {
    return this.event.isActivityOpen && this.giftPacks.some((pack) => purchasesLeft(pack) > 0);
  }

  /** Requests the offer's pop-up one time, after the offer's `seconds`. */
  onStartCountTime(): void {
    this.onStopCountTime();
    const { delayedOffer: offer } = this;
    if (offer) this.timer = timers.delay(offer.seconds, () => PopupJudge.request(offer.task));
  }

  /** Cancels the timer for the offer's pop-up. */
  onStopCountTime(): void {
    if (this.timer) timers.cancel(this.timer);
    this.timer = null;
  }

  override onDestroy(): void {
    this.onStopCountTime();
  }
}

/** Creates the pop-up for a delayed offer. It opens the event's window with the gift packs. */
export const delayedOfferTask = <C extends EventPackViewController>(type: new () => C) =>
  new ShowViewTask<C>(type, {
    urgency: 'offer',
    isDue: (window) => window.canShowDelayedOffer,
    open(window) {
      const { delayedOffer: offer } = window;
      if (offer) window.showView({ triggerType: offer.triggerType });
    },
    onShown: (window) => window.countShownOffer(),
  });

/**
 * Creates the button that opens the window with the gift packs. Add it to `activityButtons` or
 * `featureButtons`, so that it appears in the left column of the main screen.
 */
export const packButton = (type: new () => EventPackViewController): ButtonDefinition => ({
  canShow: () => Entry.require(type).isShowActivityBtn(),
  getCountDownInterval: () => Entry.require(type).event.activity?.intervalToClose() ?? 0,
  onClickHandle() {
    Entry.require(type).showView({ triggerType: PackTrigger.Button });
    return false;
  },
});
