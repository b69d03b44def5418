import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { carryOverUnknownFields, hasUnknownFields, pbMsg } from '../../protocol/messages';
import { ItemInitialState, ItemState, TOP_OF_THE_MERGE_LINE_MARK } from './item-define';
import type { ItemRow } from './item-helper';
import { type BaseActivityPayload, ItemPayload } from './item-payload';
import { boardHooks } from './ports';

/** An item on a board, in the warehouse, in a machine or in a bubble. */
export class BaseItem {
  state = ItemState.Normal;
  /** Lay on the board from the start; it is freed by merging only. */
  isInit = false;
  /** An order of its board asks for it. */
  taskNeed = false;
  /** Collectors count with it; all others carry it along. */
  customValue = 0;
  readonly payload = new ItemPayload();
  /** As it was read or saved last; only where it has fields of a later release. */
  private recordWithUnknownFields: pbMsg.BoardItem | null = null;

  constructor(readonly itemConfig: ItemRow) {}

  get itemId(): string {
    return this.itemConfig.id;
  }
  get isTopOfTheLine(): boolean {
    return this.itemConfig.mergeTarget === TOP_OF_THE_MERGE_LINE_MARK;
  }
  get isInvisible(): boolean {
    return this.state === ItemState.Invisible;
  }
  /** Counts neither for orders nor for searches. */
  get isFrozen(): boolean {
    return this.state !== ItemState.Normal;
  }

  get colorButterFlyCountDownInterval(): number {
    return Math.max(tunables.colorButterflySeconds * 2 ** (this.itemConfig.lv - 8), 900);
  }
  get limitBalloonCountDownInterval(): number {
    return tunables.limitBalloonSeconds + 3 * 2 ** (this.itemConfig.lv - 1);
  }

  /** Seconds until something changes by itself, as the player sees them count down; or 0. */
  get secondsLeft(): number {
    const end = Math.min(this.butterFlyEnd, this.balloonEnd);
    return end === Infinity ? 0 : Math.max(0, end - TickManager.timestamp);
  }

  /** When it comes into being, or is freed. */
  applyInitialState(state: ItemInitialState): void {
    if (state === ItemInitialState.Sealed) this.state = ItemState.Sealed;
  }

  /** Does all that was due by now. Returns whether its store was filled. */
  advanceTo(now: number): boolean {
    const { butterFly, balloon } = this.payload;
    if (butterFly && now >= this.butterFlyEnd) this.expire(butterFly);
    if (balloon && now >= this.balloonEnd) this.expire(balloon);
    return false;
  }

  resetRecoverTimes(_midnight: number): void {}

  /** Runs for every item each second: set one by one, the fields cost a third of a copy. */
  serialization(): pbMsg.BoardItem {
    const record = new pbMsg.BoardItem();
    record.id = this.itemId;
    record.state = this.state;
    record.isInitItem = this.isInit;
    record.customValue = this.customValue;
    const payload = this.payload.serialization();
    if (payload) record.payload = payload;
    if (this.recordWithUnknownFields) {
      carryOverUnknownFields(this.recordWithUnknownFields, record);
      this.recordWithUnknownFields = record;
    }
    return record;
  }

  deserialization(record: pbMsg.BoardItem): void {
    this.state = record.state;
    this.isInit = record.isInitItem;
    this.customValue = record.customValue;
    if (record.payload) this.payload.deserialization(record.payload);
    if (hasUnknownFields(record)) this.recordWithUnknownFields = record;
  }

  private expire(payload: BaseActivityPayload<number>): void {
    boardHooks.payloadExpired.emit(this, payload);
    payload.turnNormal();
  }

  private get butterFlyEnd(): number {
    const { butterFly } = this.payload;
    if (!butterFly?.needCounting) return Infinity;
    return butterFly.appearTime + this.colorButterFlyCountDownInterval;
  }

  private get balloonEnd(): number {
    const { balloon } = this.payload;
    if (!balloon?.needCounting) return Infinity;
    return balloon.appearTime + this.limitBalloonCountDownInterval;
  }
}
