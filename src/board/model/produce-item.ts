import type { SecondsLeft } from '../../core/durations';
import { RandomGenerator } from '../../core/random-generator';
import { TickManager } from '../../core/tick-manager';
import type { pbMsg } from '../../protocol/messages';
import { BaseItem } from './base-item';
import {
  BoxItemState,
  ItemInitialState,
  MAX_RECOVER_INCREASE_COUNT,
  ProduceItemState,
  type TotalSeconds,
} from './item-define';
import { boardHooks } from './ports';

/**
 * A producer makes other items from its store, which is refilled in rounds. The content of the
 * store is calculated from the saved fields and the time. So the same code works while the player
 * plays, after a week away, and for paid refills.
 */
export class ProduceItem extends BaseItem {
  produceState = ProduceItemState.Normal;
  /** When the current refill round ends, in seconds of the game's clock. */
  endCoolTimestamp = 0;
  /** Number of products left in the store. */
  produceCount = 0;
  /** Number of refills today, up to a limit. Each of them makes the next round longer. */
  recoverTimes = 0;
  /** Random seed that decides the next product. */
  seed = RandomGenerator.generateSeed();

  /** Whether products are left in the store. */
  get canProduce(): boolean {
    return this.produceCount > 0;
  }
  get maxStoreCount(): number {
    return this.itemConfig.outPut * this.itemConfig.storeNum;
  }
  get isStoreReachMax(): boolean {
    return this.produceCount >= this.maxStoreCount;
  }
  get isRefilling(): boolean {
    return this.produceState === ProduceItemState.Cool;
  }
  /** Whether a live event lets the producer work without using up its store. */
  get hasEndlessStoreNow(): boolean {
    return boardHooks.hasEndlessStoreNow.some(this.itemId);
  }
  /**
   * Whether the producer has no products left, so that a tap gives nothing until the current refill
   * round ends.
   */
  get isWaitingForRefill(): boolean {
    return this.isRefilling && !this.canProduce && !this.hasEndlessStoreNow;
  }
  /** Length of a refill round in seconds. It grows with the refills of the day. */
  get currentCdTime(): TotalSeconds {
    return this.itemConfig.cdTime + this.recoverTimes * this.itemConfig.cdupTime;
  }
  /** Seconds until the current refill round ends; 0 if none is running. */
  get curRoundCdTime(): SecondsLeft {
    return this.isRefilling ? Math.max(0, this.endCoolTimestamp - TickManager.timestamp) : 0;
  }
  override get secondsLeft(): number {
    return this.curRoundCdTime || super.secondsLeft;
  }

  protected get canRecover(): boolean {
    return true;
  }

  override applyInitialState(state: ItemInitialState): void {
    super.applyInitialState(state);
    if (this.isFrozen || this.isRefilling || this.canProduce) return;
    const rounds =
      state === ItemInitialState.FullRoundStore
        ? this.itemConfig.storeNum
        : Number(state === ItemInitialState.OneRoundStore);
    for (let round = 0; round < rounds; round++) this.fillOneRoundStore();
    this.recover();
  }

  recover(): void {
    if (!this.isRefilling && !this.isStoreReachMax && this.canRecover) this.startCoolDown();
  }

  override advanceTo(now: number): 'refilled' | null {
    super.advanceTo(now);
    const before = this.produceCount;
    // If the producer's table row has changed, its full store may have room again.
    if (!this.isFrozen) this.recover();
    this.fillDueRounds(now);
    return this.produceCount > before ? 'refilled' : null;
  }

  /**
   * Resets the number of today's refills at midnight, so that refill rounds are short again. Rounds
   * that ended before midnight are filled first.
   */
  override resetRefillCount(midnight: number): void {
    this.fillDueRounds(midnight);
    this.recoverTimes = 0;
  }

  /**
   * Shortens the refill by `seconds`. Whole rounds that fit into this time are completed at once,
   * and the rest of it shortens the current round.
   */
  speedUp(seconds: number): void {
    let rest = seconds;
    while (this.isRefilling && rest >= this.currentCdTime) {
      rest -= this.currentCdTime;
      this.fillOneRoundStore();
    }
    this.endCoolTimestamp -= rest;
    this.advanceTo(TickManager.timestamp);
  }

  /** Returns the seed for the next product, and prepares the one after it. */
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
    // Keeps the saved count even if it exceeds the producer's capacity, because the table with the
    // capacity can be wrong for a day.
    this.produceCount = record.produceCount;
    this.recoverTimes = record.recoverCount;
    this.seed = record.produceSeed || this.seed;
  }

  private fillDueRounds(now: number): void {
    while (this.isRefilling && now >= this.endCoolTimestamp) {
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

/** A producer that is filled only once, and leaves the board with its last product. */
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
    // A saved producer is never empty, because the last product removes it from the board. A wrong
    // table must have emptied this one, so it is filled again.
    if (this.shouldDisappear) this.produceCount = this.maxStoreCount;
  }
}

/** A box. The player starts to open it, waits, and then takes out its items. */
export class BoxProduceItem extends DisappearProduceItem {
  unlockState = BoxItemState.LockUp;

  /** Whether the player hasn't started to open the box yet. */
  get isLockedBox(): boolean {
    return this.unlockState === BoxItemState.LockUp;
  }
  get isUnlocking(): boolean {
    return this.unlockState === BoxItemState.Unlocking;
  }

  /** Whether the box is open and some of its items were already taken out. */
  get isPartlyEmptied(): boolean {
    return this.unlockState === BoxItemState.Unlock && !this.isStoreReachMax;
  }

  /** Starts to open the box. */
  unlock(): void {
    if (this.isLockedBox) this.startCoolDown();
  }

  override recover(): void {}
  /**
   * Does nothing, because a box is filled only once. The usual reset could also mark a stored box
   * as open, and then `boxOpeningState` wouldn't recognise that the box was being opened when it
   * was stored.
   */
  override resetRefillCount(): void {}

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
