import { RandomGenerator } from '../../core/random-generator';
import { TickManager } from '../../core/tick-manager';
import type { pbMsg } from '../../protocol/messages';
import { BaseItem } from './base-item';
import {
  BoxItemState,
  ItemInitialState,
  MAX_RECOVER_INCREASE_COUNT,
  ProduceItemState,
} from './item-define';
import { boardHooks } from './ports';

/**
 * Makes other items from its store, which time refills round by round. What it holds follows from
 * its fields and the time, so that playing on, coming back after a week and paying for speed are
 * one rule.
 */
export class ProduceItem extends BaseItem {
  produceState = ProduceItemState.Normal;
  /** When the running round ends. */
  endCoolTimestamp = 0;
  /** Items left in the store. */
  produceCount = 0;
  /** Refills of the day, up to a limit: each makes the next round longer. */
  recoverTimes = 0;
  /** Of the next item that it makes. */
  seed = RandomGenerator.generateSeed();

  get canProduce(): boolean {
    return this.produceCount > 0;
  }
  get maxStoreCount(): number {
    return this.itemConfig.outPut * this.itemConfig.storeNum;
  }
  get isStoreReachMax(): boolean {
    return this.produceCount >= this.maxStoreCount;
  }
  get isCooling(): boolean {
    return this.produceState === ProduceItemState.Cool;
  }
  /** An event lets it give without using its store. */
  get needsNoStore(): boolean {
    return boardHooks.producesFreely.some(this.itemId);
  }
  /** It gives nothing until its round ends. */
  get isWaitingForRefill(): boolean {
    return this.isCooling && !this.canProduce && !this.needsNoStore;
  }
  /** Seconds that a round takes now. */
  get currentCdTime(): number {
    return this.itemConfig.cdTime + this.recoverTimes * this.itemConfig.cdupTime;
  }
  /** Seconds until the running round ends. */
  get curRoundCdTime(): number {
    return this.isCooling ? Math.max(0, this.endCoolTimestamp - TickManager.timestamp) : 0;
  }
  override get secondsLeft(): number {
    return this.curRoundCdTime || super.secondsLeft;
  }

  protected get canRecover(): boolean {
    return true;
  }

  override applyInitialState(state: ItemInitialState): void {
    super.applyInitialState(state);
    if (this.isFrozen || this.isCooling || this.canProduce) return;
    const rounds =
      state === ItemInitialState.FullRoundStore
        ? this.itemConfig.storeNum
        : Number(state === ItemInitialState.OneRoundStore);
    for (let round = 0; round < rounds; round++) this.fillOneRoundStore();
    this.recover();
  }

  /** Starts the next round if there is room for it. */
  recover(): void {
    if (!this.isCooling && !this.isStoreReachMax && this.canRecover) this.startCoolDown();
  }

  override advanceTo(now: number): boolean {
    super.advanceTo(now);
    const before = this.produceCount;
    // Its row may have got more room since it was full.
    if (!this.isFrozen) this.recover();
    this.refill(now);
    return this.produceCount > before;
  }

  /** Rounds are short again from midnight on; those that ended before it are counted first. */
  override resetRecoverTimes(midnight: number): void {
    this.refill(midnight);
    this.recoverTimes = 0;
  }

  /** Whole rounds that fit are filled at once; the rest shortens the running one. */
  speedUp(seconds: number): void {
    let rest = seconds;
    while (this.isCooling && rest >= this.currentCdTime) {
      rest -= this.currentCdTime;
      this.fillOneRoundStore();
    }
    this.endCoolTimestamp -= rest;
    this.advanceTo(TickManager.timestamp);
  }

  /** Returns the seed of the next pick and moves on. */
  takeSeed(): number {
    const { seed } = this;
    this.seed = RandomGenerator.updateSeed(seed);
    return seed;
  }

  minusProduceCount(count: number): void {
    this.produceCount = Math.max(0, this.produceCount - count);
  }

  override serialization(): pbMsg.BoardItem {
    const record = super.serialization();
    record.produceState = this.produceState;
    record.endCoolDownTs = this.endCoolTimestamp;
    record.produceCount = this.produceCount;
    record.recoverCount = this.recoverTimes;
    record.produceSeed = this.seed;
    return record;
  }

  override deserialization(record: pbMsg.BoardItem): void {
    super.deserialization(record);
    this.produceState = record.produceState;
    this.endCoolTimestamp = record.endCoolDownTs;
    // Also more than there is room for: a table can be wrong for a day.
    this.produceCount = record.produceCount;
    this.recoverTimes = record.recoverCount;
    this.seed = record.produceSeed || this.seed;
  }

  private refill(now: number): void {
    while (this.isCooling && now >= this.endCoolTimestamp) {
      this.fillOneRoundStore();
      this.endCoolTimestamp += this.currentCdTime;
    }
  }

  protected startCoolDown(): void {
    this.produceState = ProduceItemState.Cool;
    this.endCoolTimestamp = TickManager.timestamp + this.currentCdTime;
  }

  protected stopCoolDown(): void {
    this.produceState = ProduceItemState.Normal;
  }

  protected fillOneRoundStore(): void {
    const filled = Math.min(this.produceCount + this.itemConfig.outPut, this.maxStoreCount);
    this.produceCount = Math.max(this.produceCount, filled);
    this.recoverTimes = Math.min(this.recoverTimes + 1, MAX_RECOVER_INCREASE_COUNT);
    if (this.isStoreReachMax) this.stopCoolDown();
  }
}

/** Is filled once in its life; its last product takes it from the board. */
export class DisappearProduceItem extends ProduceItem {
  hasRecovered = false;

  get shouldDisappear(): boolean {
    return !this.canProduce && this.hasRecovered;
  }

  protected override get canRecover(): boolean {
    return !this.canProduce && !this.hasRecovered;
  }

  protected override fillOneRoundStore(): void {
    super.fillOneRoundStore();
    this.hasRecovered = true;
  }

  override serialization(): pbMsg.BoardItem {
    return Object.assign(super.serialization(), { hasRecovered: this.hasRecovered });
  }

  override deserialization(record: pbMsg.BoardItem): void {
    super.deserialization(record);
    this.hasRecovered = record.hasRecovered;
    // The last product takes it from the board, so only a wrong table can have emptied this one.
    if (this.shouldDisappear) this.produceCount = this.maxStoreCount;
  }
}

/** The player begins to open it, waits, and then empties it. */
export class BoxProduceItem extends DisappearProduceItem {
  unlockState = BoxItemState.LockUp;

  /** The player has yet to begin opening it. */
  get isLocked(): boolean {
    return this.unlockState === BoxItemState.LockUp;
  }
  get isUnlocking(): boolean {
    return this.unlockState === BoxItemState.Unlocking;
  }

  /** Some of it was taken out already. */
  get hasStarted(): boolean {
    return this.unlockState === BoxItemState.Unlock && !this.isStoreReachMax;
  }

  unlock(): void {
    if (this.isLocked) this.startCoolDown();
  }

  override recover(): void {}
  /** It has one round only. In the warehouse it stays as it was put away, so that `boxIn` can tell. */
  override resetRecoverTimes(): void {}

  protected override startCoolDown(): void {
    super.startCoolDown();
    this.unlockState = BoxItemState.Unlocking;
  }

  protected override stopCoolDown(): void {
    super.stopCoolDown();
    this.unlockState = BoxItemState.Unlock;
  }

  override serialization(): pbMsg.BoardItem {
    return Object.assign(super.serialization(), { unlockState: this.unlockState });
  }

  override deserialization(record: pbMsg.BoardItem): void {
    super.deserialization(record);
    this.unlockState = record.unlockState;
  }
}
