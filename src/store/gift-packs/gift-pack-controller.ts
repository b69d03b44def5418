import { GiftModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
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

/** The preference with the time at which the player last looked at the offers. */
const SEEN_TIME_KEY = 'gift_pack_seen_time';

const userData = () => PlayerManager.instance.userData;
const counterKey = (trigger: GiftBoxTriggerType): string => GiftBoxTriggerType[trigger];

/** What each trigger compares with a pack's threshold. */
const triggerValues: Readonly<Record<GiftBoxTriggerType, () => number>> = {
  [Level]: () => userData().level,
  [PowerEmpty]: () => PlayerPrefs.getInt(counterKey(PowerEmpty), 0),
  [PowerEmptyInDay]: () => PlayerPrefs.getInt(counterKey(PowerEmptyInDay), 0),
  [DiamondShort]: () => userData().level,
  [OnlineTime]: () => TickManager.onlineTime,
};

/** Which gift packs are on offer, and for how long. */
@registered('GiftPackController')
export class GiftPackController extends BaseController {
  static readonly allPowerGiftType = [PowerEmpty, PowerEmptyInDay] as const;

  /** When the next offer ends or a quota renews. */
  private nextChange = 0;

  static get instance(): GiftPackController {
    return Entry.require(GiftPackController);
  }

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.UP_LEVEL, () => this.offerDuePack([Level]));
    this.scope.add(playerHooks.secondPassed, () => {
      if (TickManager.timestamp >= this.nextChange) this.resetGiftBoxs();
    });
    // For players who never close the game.
    this.scope.add(playerHooks.dayBegan, () => this.offerDuePack([Level]));
    this.offerDuePack([Level]);
  }

  /** The packs on offer, the best first. */
  get giftBoxs(): Pack[] {
    return storePacks().filter((pack) => this.isValid(pack));
  }

  currentOffer(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
    return storePacks().find((pack) => hasTrigger(pack, triggers) && this.isValid(pack));
  }

  isPackOffered(id: string): boolean {
    const pack = GiftModel.getModelById(id);
    return pack !== undefined && this.isValid(pack);
  }

  /** Seconds until its offer ends; 0 without a countdown. */
  countGiftTime(id: string): number {
    const end = endOfOffer(id);
    return end === Infinity ? 0 : Math.max(end - TickManager.timestamp, 0);
  }

  /** An offer has come since the player last looked. */
  get showGiftBoxRedDot(): boolean {
    const seen = PlayerPrefs.getInt(SEEN_TIME_KEY, 0);
    return userData().shopData.showGiftBoxs.some(
      ({ id, triggerTime }) => triggerTime > seen && this.isPackOffered(id),
    );
  }

  markSeen(): void {
    PlayerPrefs.setInt(SEEN_TIME_KEY, TickManager.timestamp);
    RedDotManager.sendRedDotRefresh([RedDotType.GiftBoxs]);
  }

  /** Returns whether it was paid. */
  async buy(pack: Pack): Promise<boolean> {
    return this.isValid(pack) && buyPack(pack);
  }

  /** Puts the best pack that is due on offer, and returns it. Each kind has one offer at a time. */
  offerDuePack(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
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

  /** The pack that `trigger` would put on offer now. */
  duePack(triggers: readonly GiftBoxTriggerType[]): Pack | undefined {
    if (!SDKManager.Pay.hasPay || this.currentOffer(triggers)) return undefined;
    return storePacks().find((one) => isDue(one, triggers));
  }

  /** Takes down what has ended or is sold out, and tells the screens. */
  resetGiftBoxs(): void {
    const { shopData } = userData();
    // A pack of a later release is on offer in the game that has it.
    const over = shopData.showGiftBoxs.filter(
      ({ id }) => GiftModel.getModelById(id) && !this.isPackOffered(id),
    );
    // Without payment every offer is invalid, but only for now.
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

  private isValid(pack: Pack): boolean {
    if (!SDKManager.Pay.hasPay || purchasesLeft(pack) < 1) return false;
    const needsOffer = !pack.actType && pack.Triggertype.length > 0;
    return !needsOffer || TickManager.timestamp < endOfOffer(pack.id);
  }
}

/** The preferences that count how often energy ran out. */
export const energyCounterKeys: readonly string[] =
  GiftPackController.allPowerGiftType.map(counterKey);

export function clearDayCounters(): void {
  for (const key of ['DayPowerEmptyNumber', counterKey(PowerEmptyInDay)]) {
    userData().resData.clearPowerEmptyNumber(key);
  }
}

/** The packs of no event, the best first. */
const storePacks = (): Pack[] => eventPacks(0).sort((a, b) => b.weight - a.weight);

const hasTrigger = ({ Triggertype }: Pack, triggers: readonly GiftBoxTriggerType[]): boolean =>
  triggers.some((trigger) => Triggertype.includes(trigger));

/** 0 for a pack that no trigger has put on offer. */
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
