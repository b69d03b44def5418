import {
  MAX_POWER,
  RE_ONE_POWER_MINUTE,
  WEEKLYPASS_MAX_POWER,
  WEEKLYPASS_RE_ONE_POWER_MINUTE,
} from '../../content/tables/tunables';
import { tunables } from '../config/tunables';
import { countAsPlay } from '../core/acts';
import type { SecondsLeft } from '../core/durations';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { Logger } from '../core/logger';
import { TickManager } from '../core/tick-manager';
import { type Point, timers } from '../engine';
import { pbMsg } from '../protocol/messages';
import { type Energy, type EnergyRule, type EnergyStretch, energyAt } from './energy-recovery';
import { PlayerPrefs } from './player-prefs';
import { playerHooks, playerPorts } from './ports';
import type { CountToday } from './record-model';
import type { ResourceOptions } from './resource-change';
import { ResourceGrants } from './resource-grants';
import { GetType, ResourceType, TaskDetailType, UseType } from './resource-type';
import type { UserOperationDataModel } from './user-operation-data-model';
import type { UserPlayerDataModel } from './user-player-data-model';
import type { UserShopDataModel } from './user-shop-data-model';

const usualRecovery: EnergyRule = { cap: MAX_POWER, secondsAPoint: 60 * RE_ONE_POWER_MINUTE };
const weeklyPassRecovery: EnergyRule = {
  cap: WEEKLYPASS_MAX_POWER,
  secondsAPoint: 60 * WEEKLYPASS_RE_ONE_POWER_MINUTE,
};

const { STORE_CARD_WEEK } = pbMsg.EnStoreCardType;

/** The largest amount that the record can store. */
const MAX_AMOUNT = 2 ** 32 - 1;

/** Resources whose gains are logged and reported, with the names that analytics uses. */
const reports: Readonly<Partial<Record<ResourceType, readonly [string, string]>>> = {
  [ResourceType.Diamond]: ['gain_gem', 'gem'],
  [ResourceType.Power]: ['gain_energy', 'energy'],
  [ResourceType.Star]: ['gain_star', 'star'],
};

/** Changes of these resources are saved at once, and changes of all others with the next save. */
const savedAtOnce: ReadonlySet<ResourceType> = new Set([
  ResourceType.Diamond,
  ResourceType.Exp,
  ResourceType.Rose,
]);

const counted: Readonly<Partial<Record<ResourceType, TaskDetailType>>> = {
  [ResourceType.Power]: TaskDetailType.POWER,
  [ResourceType.Diamond]: TaskDetailType.DIAMOND,
};

const ORIGIN: Point = { x: 0, y: 0 };

interface Owner {
  readonly playerData: UserPlayerDataModel;
  readonly operationData: UserOperationDataModel;
  readonly shopData: Pick<UserShopDataModel, 'storeCards'>;
}

/** The player's resources. Everything that is gained or spent goes through this class. */
export class UserResDataModel extends ResourceGrants {
  override maxGashapon = 100_000;

  private readonly amounts = new Map<ResourceType, number>();

  constructor(private readonly owner: Owner) {
    super();
  }

  // ---- amounts ----

  getResourceByType(type: ResourceType): number {
    return this.amounts.get(type) ?? 0;
  }

  /**
   * Changes nothing and returns false if nobody can own this amount, because it isn't a whole
   * number, or is negative or too large.
   */
  setResourceByType(type: ResourceType, amount: number): boolean {
    const fits = Number.isInteger(amount) && amount >= 0 && amount <= MAX_AMOUNT;
    if (fits) this.amounts.set(type, amount);
    else
      Logger.error(
        `${amount} isn't a valid amount of ${ResourceType[type]}, so the old amount stays.`,
      );
    return fits;
  }

  /**
   * Adds a gain, reports it, and lets its icons fly. The sign of `amount` is ignored: -5 adds 5,
   * too.
   */
  addResource(type: ResourceType, amount: number, options?: ResourceOptions | GetType): void {
    if (!amount) return;
    // The energy that recovered while the phone slept is added before the gift. Otherwise the gift
    // could fill its place, and the recovered energy would be lost.
    if (type === ResourceType.Power) this.countPower();
    const gain = Math.abs(amount);
    const { getType = GetType.None, ...how } =
      typeof options === 'object' ? options : { getType: options };
    if (!this.setResourceByType(type, this.getResourceByType(type) + gain)) return;

    countAsPlay();
    this.trackResEvent(type, gain, getType);
    if (reports[type]) this.owner.operationData.appendResourceChange(type, getType, gain);
    if (type === ResourceType.Star) this.owner.playerData.totalBornStar += gain;
    EventManager.dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: gain,
      isNotShowAnimation: how.isNotShowAnimation ?? false,
      animationPoint: how.startWorldPoint ?? ORIGIN,
      targetWorldPoint: how.trageWorldPoint,
      animationDelay: how.animationDelay,
      isNotSaveData: how.isNotSaveData,
      isRealNumber: how.isRealNumber,
    });
    if (!how.isNotSaveData) saveIfUrgent(type);
    if (type !== ResourceType.Star) return;
    if (getType === GetType.Task) countForPass(TaskDetailType.STAR, gain);
    if (getType === GetType.Task || getType === GetType.UseProp) {
      playerHooks.starsEarned.emit(gain, how.startWorldPoint);
    }
  }

  /**
   * Spends a resource. Returns false and changes nothing if the player has too little of it. Energy
   * costs nothing while the player has an infinite amount.
   */
  minusResource(type: ResourceType, amount: number, use = UseType.None): boolean {
    const cost = Math.abs(amount);
    if (!cost) return true;
    if (type === ResourceType.Power && this.hasInfinitePower) return true;
    if (type === ResourceType.Diamond) {
      playerPorts.report('use_gem', { gemuse_type: use, gem_amount: cost });
    }
    const left = this.getResourceByType(type) - cost;
    if (!(left >= 0) || !this.setResourceByType(type, left)) return false;

    countAsPlay();
    if (type === ResourceType.Power) {
      this.startEnergyRecovery();
      if (left === 0) this.countEmptyEnergy();
    }
    EventManager.dispatch(EventName.UP_RES, {
      resourceType: type,
      addValue: -cost,
      isNotShowAnimation: true,
      animationPoint: ORIGIN,
    });
    saveIfUrgent(type);
    const detail = counted[type];
    if (detail) countForPass(detail, cost);
    if (type === ResourceType.Power) playerHooks.energySpent.emit(cost);
    return true;
  }

  get defaultDiamondCount(): number {
    return tunables.startDiamonds;
  }

  // ---- energy ----

  /** Energy recovers up to this limit. */
  get max_power(): number {
    const now = TickManager.timestamp;
    return this.energyStretches.find(({ until }) => until > now)?.cap ?? MAX_POWER;
  }

  get isPowerFull(): boolean {
    return this.getResourceByType(ResourceType.Power) >= this.max_power;
  }

  /**
   * Adds the energy that has recovered by now. Called every second. Returns the seconds until the
   * next point of energy, or 0 if the energy is full.
   */
  countPower(): SecondsLeft {
    const energy = this.currentEnergy;
    // Must be set before listeners are called, because they call this method, too.
    this.powerBeginResetTimeS = energy.since;
    const gain = energy.amount - this.getResourceByType(ResourceType.Power);
    if (gain > 0) {
      this.setResourceByType(ResourceType.Power, energy.amount);
      this.owner.operationData.appendResourceChange(ResourceType.Power, GetType.Recover, gain);
      EventManager.dispatch(EventName.UP_RES, {
        resourceType: ResourceType.Power,
        addValue: gain,
        isNotShowAnimation: true,
        animationPoint: ORIGIN,
        hasRecovered: true,
      });
    }
    return energy.left;
  }

  /** Returns the seconds until the next point of energy, or 0 if the energy is full. */
  remainingTime(): SecondsLeft {
    return this.currentEnergy.left;
  }

  private get currentEnergy(): Energy {
    const amount = this.getResourceByType(ResourceType.Power);
    const { powerBeginResetTimeS: since, energyStretches } = this;
    return energyAt({ amount, since }, TickManager.timestamp, energyStretches);
  }

  private get energyStretches(): EnergyStretch[] {
    const { storeCards } = this.owner.shopData;
    const pass = storeCards.find(({ cardType }) => cardType === STORE_CARD_WEEK);
    return [
      { ...usualRecovery, until: pass?.startTime ?? 0 },
      { ...weeklyPassRecovery, until: pass?.endTime ?? 0 },
      { ...usualRecovery, until: Infinity },
    ];
  }

  get hasInfinitePower(): boolean {
    return TickManager.timestamp <= this.infinitePowerEndTime;
  }

  /** How often the player has ever bought energy for diamonds, including the free first time. */
  get diamondBuyPoweCount(): number {
    return this.buyPowerCount;
  }
  addDiamondBuyPoweCount(): void {
    this.buyPowerCount++;
  }

  /** Counts in the preference `key` that the energy has run out once more. */
  addPowerEmptyNumber(key: string): void {
    PlayerPrefs.setInt(key, PlayerPrefs.getInt(key, 0) + 1);
  }
  clearPowerEmptyNumber(key: string): void {
    PlayerPrefs.setInt(key, 0);
  }

  // ---- record and reports ----

  /** How often the player has replaced the rose order today without watching the video for it. */
  get dailyTaskMaxAdSkipNumber(): CountToday {
    return this.dailyTaskMaxSkipAd;
  }
  set dailyTaskMaxAdSkipNumber(count: CountToday) {
    this.dailyTaskMaxSkipAd = count;
  }

  /** Reports the amounts of all resources to analytics. */
  trackRes(): void {
    const amounts = [...this.amounts].map(([type, amount]) => [`res_${type}`, amount] as const);
    playerPorts.report('source_update', Object.fromEntries(amounts));
  }

  /**
   * Reports a gain half a second later, when the player's screen has settled. Only some resources
   * are reported.
   */
  trackResEvent(type: ResourceType, gain: number, source = GetType.None): void {
    const [event, name] = reports[type] ?? [];
    if (event) {
      const parameters = { [`${name}_type`]: source, [`${name}_amount`]: gain };
      timers.delay(0.5, () => playerPorts.report(event, parameters));
    } else if (type === ResourceType.ScratchCoin) {
      timers.delay(0.5, () =>
        playerPorts.report('scratch_resource_gain', {
          current_resource_num: this.getResourceByType(type),
          gain_amount: gain,
          gain_type: source,
        }),
      );
    }
  }

  override serialization(): pbMsg.UserResourceData {
    const last = new Map(this.resMap.map((entry) => [entry.type, entry]));
    this.resMap = [...this.amounts].map(([type, value]) =>
      pbMsg.ResMap.create({ ...last.get(type), type, value }),
    );
    return this;
  }

  override deserialization(saved: pbMsg.UserResourceData | null | undefined): this {
    super.deserialization(saved);
    // Resources of a later release are kept, too, so that the player can spend them there.
    for (const { type, value } of this.resMap) this.amounts.set(type, value);
    const { giftsNotedSince = 0 } = this.orderData;
    this.orderData = pbMsg.OrderData.create({
      ...this.orderData,
      giftsNotedSince: giftsNotedSince || this.owner.playerData.version + 1,
    });
    this.giveStartAmount(ResourceType.Power, MAX_POWER);
    this.giveStartAmount(ResourceType.Diamond, this.defaultDiamondCount);
    return this;
  }

  /** Gives a player who never had this resource the amount with which everybody starts. */
  private giveStartAmount(type: ResourceType, amount: number): void {
    if (this.amounts.has(type)) return;
    this.amounts.set(type, amount);
    this.owner.operationData.appendResourceChange(type, GetType.RookieSend, amount);
  }

  private startEnergyRecovery(): void {
    if (!this.isPowerFull && this.powerBeginResetTimeS <= 0) {
      this.powerBeginResetTimeS = TickManager.timestamp;
    }
  }

  private countEmptyEnergy(): void {
    for (const key of ['AllPowerEmptyNumber', 'DayPowerEmptyNumber']) this.addPowerEmptyNumber(key);
    for (const key of playerHooks.emptyEnergyCounters.collect()) this.addPowerEmptyNumber(key);
  }
}

function saveIfUrgent(type: ResourceType): void {
  if (savedAtOnce.has(type)) playerPorts.requestSave();
}

function countForPass(type: TaskDetailType, count: number): void {
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type, count });
}
