import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { carryOverUnknownFields, hasUnknownFields, pbMsg } from '../../protocol/messages';
import {
  ItemInitialState,
  ItemState,
  TOP_OF_THE_MERGE_LINE_MARK,
  type TotalSeconds,
} from './item-define';
import type { ItemRow } from './item-helper';
import { type BaseActivityPayload, ItemPayload } from './item-payload';
import { boardHooks } from './ports';

/** An item on a board, in the warehouse, in a cooking machine or in a bubble. */
export class BaseItem {
  state = ItemState.Normal;
  /**
   * Whether the item belongs to the board's start layout. If it is sealed, only a merge can free
   * it, not diamonds or a video.
   */
  isInit = false;
  /**
   * Whether an open order on the item's board asks for this item. Always false for a covered or
   * sealed item.
   */
  taskNeed = false;
  /**
   * Progress of a collecting item, such as the number of fireflies in a bottle. Other items only
   * load and save it.
   */
  customValue = 0;
  readonly payload = new ItemPayload();
  /**
   * The saved record, kept only if it has fields of a later release: they have to be saved again.
   */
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
  /** Whether the item is covered or sealed. Orders and searches ignore such items. */
  get isFrozen(): boolean {
    return this.state !== ItemState.Normal;
  }

  /** Seconds after which a butterfly of the kind `Color` on this item turns normal. */
  get colorButterFlyCountDownInterval(): TotalSeconds {
    return Math.max(tunables.colorButterflySeconds * 2 ** (this.itemConfig.lv - 8), 900);
  }
  /** Seconds after which a balloon of the kind `LIMIT` on this item turns normal. */
  get limitBalloonCountDownInterval(): TotalSeconds {
    return tunables.limitBalloonSeconds + 3 * 2 ** (this.itemConfig.lv - 1);
  }

  /**
   * Seconds until the item changes on its own, as its countdown shows them. 0 if it has no
   * countdown.
   */
  get secondsLeft(): number {
    const end = Math.min(this.colorButterFlyEnd, this.limitBalloonEnd);
    return end === Infinity ? 0 : Math.max(0, end - TickManager.timestamp);
  }

  /**
   * Sets the initial state of an item that was just created or unsealed. A new item may begin
   * sealed, and a producer may begin with products in its store.
   */
  applyInitialState(state: ItemInitialState): void {
    if (state === ItemInitialState.Sealed) this.state = ItemState.Sealed;
  }

  /**
   * Applies everything that was due by `now`: a producer is refilled, and special butterflies and
   * balloons on the item turn into normal ones.
   */
  advanceTo(now: number): 'refilled' | null {
    const { butterFly, balloon } = this.payload;
    if (butterFly && now >= this.colorButterFlyEnd) this.expireSpecialType(butterFly);
    if (balloon && now >= this.limitBalloonEnd) this.expireSpecialType(balloon);
    return null;
  }

  resetRefillCount(_midnight: number): void {}

  /**
   * Assigns the fields one by one, because that takes a third of the time of copying an object. It
   * runs for every item each second.
   */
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

  private expireSpecialType(specialPayload: BaseActivityPayload<number>): void {
    boardHooks.payloadExpired.emit(this, specialPayload);
    specialPayload.loseSpecialType();
  }

  private get colorButterFlyEnd(): number {
    const { butterFly } = this.payload;
    if (!butterFly?.isColor) return Infinity;
    return butterFly.appearTime + this.colorButterFlyCountDownInterval;
  }

  private get limitBalloonEnd(): number {
    const { balloon } = this.payload;
    if (!balloon?.isLimit) return Infinity;
    return balloon.appearTime + this.limitBalloonCountDownInterval;
  }
}
