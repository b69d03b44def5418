import { GiftModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
import type { SecondsLeft } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { GiftBoxTriggerType, GiftQuotaType, type Pack } from './pack-define';
import { buyPack, eventPacks, nextQuotaRenewal, purchasesLeft, renewQuota } from './pack-rules';

const { Level, PowerEmpty, PowerEmptyInDay, DiamondShort, OnlineTime } = GiftBoxTriggerType;

/** The preference with the time at which the player last looked at the gift packs. */
const SEEN_TIME_KEY = 'gift_pack_seen_time';

const userData = () => PlayerManager.instance.userData;
const counterKey = (trigger: GiftBoxTriggerType): string => GiftBoxTriggerType[trigger];

/** The value that each trigger compares with the threshold of a pack. */
const triggerValues: Readonly<Record<GiftBoxTriggerType, () => number>> = {
  [Level]: () => userData().level,
  [PowerEmpty]: () => PlayerPrefs.getInt(counterKey(PowerEmpty), 0),
  [PowerEmptyInDay]: () => PlayerPrefs.getInt(counterKey(PowerEmptyInDay), 0),
  [DiamondShort]: () => userData().level,
  [OnlineTime]: () => TickManager.onlineTime,
};

/** Decides which gift packs are on offer, and for how long. */
@registered('GiftPackController')
export class GiftPackController extends BaseController {
  static readonly allPowerGiftType = [PowerEmpty, PowerEmptyInDay] as const;

  /** The time at which the next offer ends or the next quota is renewed. */
  private nextChange = 0;

  static get instance(): GiftPackController {
    return Entry.require(GiftPackController);
  }

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.UP_LEVEL, () => this.startDueOffer([Level]));
    this.scope.add(playerHooks.secondPassed, () => {
      if (TickManager.timestamp >= this.nextChange) this.resetGiftBoxs();
    });
    // Players who keep the game open for days get the next pack for their level, too.
    this.scope.add(playerHooks.dayBegan, () => this.startDueOffer([Level]));
    this.startDueOffer([Level]);
  }

  /** The gift packs that the player can buy now, the best first. */
  get giftBoxs(): Pack[] {
    return storePacks().filter((pack) => this.isBuyable(pack));
  }

  currentOffer(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
    return storePacks().find((pack) => hasTrigger(pack, triggers) && this.isBuyable(pack));
  }

  isPackOffered(id: string): boolean {
    const pack = GiftModel.getModelById(id);
    return pack !== undefined && this.isBuyable(pack);
  }

  /** Seconds until the offer of this pack ends; 0 if it has no end or isn't on offer. */
  countGiftTime(id: string): SecondsLeft {
    const end = endOfOffer(id);
    return end === Infinity ? 0 : Math.max(end - TickManager.timestamp, 0);
  }

  /** Whether a pack has come on offer since the player last looked at the gift packs. */
  get showGiftBoxRedDot(): boolean {
    const seen = PlayerPrefs.getInt(SEEN_TIME_KEY, 0);
    return userData().shopData.showGiftBoxs.some(
      ({ id, triggerTime }) => triggerTime > seen && this.isPackOffered(id),
    );
  }

  markPacksSeen(): void {
    PlayerPrefs.setInt(SEEN_TIME_KEY, TickManager.timestamp);
    RedDotManager.sendRedDotRefresh([RedDotType.GiftBoxs]);
  }

  /** Starts the purchase. Returns whether the player paid. */
  async buy(pack: Pack): Promise<boolean> {
    return this.isBuyable(pack) && buyPack(pack);
  }

  /**
   * Puts the best pack that is due for these triggers on offer, and returns it. Does nothing while
   * another pack with one of these triggers is on offer.
   */
  startDueOffer(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
    const pack = this.duePack(triggers);
    if (!pack) return undefined;

    const { shopData, resData } = userData();
    if (pack.type === GiftQuotaType.Common) renewQuota(pack);
    shopData.setGiftBoxById(pack.id, TickManager.timestamp);
    shopData.removeTriggeredGifts(pack.id);
    shopData.addTriggeredGifts(pack.id, TickManager.timestamp);
    if (hasTrigger(pack, GiftPackController.allPowerGiftType)) {
      for (const key of energyCounterKeys) resData.clearPowerEmptyNumber(key);
    }
    PlayerManager.sync();
    this.resetGiftBoxs();
    return pack;
  }

  /** Returns the pack that `startDueOffer` would put on offer now. */
  duePack(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
    if (!SDKManager.Pay.hasPay || this.currentOffer(triggers)) return undefined;
    return storePacks().find((one) => isDue(one, triggers));
  }

  /** Ends the offers of packs that are sold out or whose time is over, and updates the screens. */
  resetGiftBoxs(): void {
    const { shopData } = userData();
    // Packs that this version of the game doesn't know stay on offer: they belong to a later
    // release, which the player has on another device.
    const over = shopData.showGiftBoxs.filter(
      ({ id }) => GiftModel.getModelById(id) && !this.isPackOffered(id),
    );
    // While payment is unavailable, every pack counts as not on offer. The saved offers are kept
    // then, because payment may become available later.
    if (over.length > 0 && SDKManager.Pay.hasPay) {
      for (const { id } of over) shopData.removeGiftBoxById(id);
      PlayerManager.sync();
    }
    const now = TickManager.timestamp;
    const ends = shopData.showGiftBoxs.map(({ id }) => endOfOffer(id)).filter((end) => end > now);
    this.nextChange = Math.min(nextQuotaRenewal(GiftQuotaType.Day, now), ...ends);
    EventManager.dispatch(EventName.GIFT_PACK_UP);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
    RedDotManager.sendRedDotRefresh([RedDotType.GiftBoxs]);
  }

  private isBuyable(pack: Pack): boolean {
    if (!SDKManager.Pay.hasPay || purchasesLeft(pack) < 1) return false;
    const needsOffer = !pack.actType && pack.Triggertype.length > 0;
    return !needsOffer || TickManager.timestamp < endOfOffer(pack.id);
  }
}

/** The preferences that count how often energy has run out. */
export const energyCounterKeys: readonly string[] =
  GiftPackController.allPowerGiftType.map(counterKey);

export function clearEnergyShortagesOfDay(): void {
  for (const key of ['DayPowerEmptyNumber', counterKey(PowerEmptyInDay)]) {
    userData().resData.clearPowerEmptyNumber(key);
  }
}

/** The packs that don't belong to a live event, the best first. */
const storePacks = (): Pack[] => eventPacks(0).sort((a, b) => b.weight - a.weight);

const hasTrigger = ({ Triggertype }: Pack, triggers: readonly GiftBoxTriggerType[]): boolean =>
  triggers.some((trigger) => Triggertype.includes(trigger));

/**
 * Returns the time at which the pack's offer ends: Infinity if it has no end, 0 if the pack isn't
 * on offer.
 */
function endOfOffer(id: string): number {
  const offer = userData().shopData.showGiftBoxs.find((one) => one.id === id);
  if (!offer) return 0;
  return offer.triggerTime + (GiftModel.getModelById(id)?.countdown || Infinity);
}

function isDue(pack: Pack, triggers: readonly GiftBoxTriggerType[]): boolean {
  const isReached = (trigger: GiftBoxTriggerType, index: number): boolean =>
    triggers.includes(trigger) && triggerValues[trigger]() >= Number(pack.TriggeNum[index] ?? 0);
  if (!pack.Triggertype.some(isReached)) return false;
  if (pack.type !== GiftQuotaType.Common && purchasesLeft(pack) < 1) return false;
  const last = userData().shopData.triggeredGifts.find(({ id }) => id === pack.id);
  if (!last) return true;
  return !hasTrigger(pack, [Level]) && TickManager.timestamp >= last.triggerTime + pack.winTime;
}
