import { tunables } from '../../config/tunables';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import type { GameBoardBubble } from './game-board-bubble';
import { ItemState, type TotalSeconds } from './item-define';
import { ItemHelper } from './item-helper';
import { player, videoAvailability } from './ports';
import { BoxProduceItem, ProduceItem } from './produce-item';
import { isStoppedByEventEnd } from './production';

/**
 * The actions that the player can take with an item, and their prices. All values are computed when
 * they are read, so they are always current.
 */
export class GameItemOperateData {
  private readonly bubble: GameBoardBubble | null;

  constructor(
    private readonly board: BoardData,
    private readonly item: BaseItem,
  ) {
    this.bubble = board.findBubble(item);
  }

  // ---- time ----

  /**
   * Seconds until the bubble bursts, the producer is refilled, or a special butterfly or balloon on
   * the item turns into a normal one.
   */
  get countdownTime(): number {
    return (this.bubble ?? this.item).secondsLeft;
  }

  get canShowCountDownTimer(): boolean {
    return this.bubble !== null || this.isWaitingForRefill || this.item.payload.isCounting;
  }

  get canSpeedup(): boolean {
    const { item, board } = this;
    return (
      !item.isFrozen &&
      this.isWaitingForRefill &&
      this.countdownTime > 0 &&
      !isStoppedByEventEnd(board, item)
    );
  }
  /** Whether a video can speed the item up, provided that `canSpeedup` is true. */
  get canAdSpeedUp(): boolean {
    return !this.item.isFrozen && videoAvailability.canSpeedUp();
  }
  /** Diamonds that it costs to skip the whole countdown. */
  get speedupPrice(): number {
    return Math.ceil(this.countdownTime / (tunables.minutesSkippedPerDiamond * 60));
  }

  // ---- freeing and opening ----

  get isLockUpBox(): boolean {
    const { item } = this;
    return item instanceof BoxProduceItem && item.isLockedBox && !item.isFrozen;
  }

  get canUnlock(): boolean {
    const isForSale = this.isSealed && this.item.itemConfig.unlockPrice >= 0;
    return !this.item.isInit && (this.bubble !== null || this.isLockUpBox || isForSale);
  }
  get canAdUnlock(): boolean {
    return (
      !this.isLockUpBox &&
      this.unlockPrice <= tunables.maxItemPriceForVideo &&
      videoAvailability.canUnlock()
    );
  }
  /**
   * Diamonds that it costs to free a sealed item or to buy the item in a bubble. Opening a box is
   * free.
   */
  get unlockPrice(): number {
    if (this.isLockUpBox) return 0;
    const { unlockPrice, bubblePrice } = this.item.itemConfig;
    return this.isSealed ? unlockPrice : bubblePrice;
  }
  /** Seconds that opening the box takes. */
  get boxUnlockTime(): TotalSeconds {
    const { item } = this;
    return item instanceof BoxProduceItem ? item.currentCdTime : item.itemConfig.cdTime;
  }

  // ---- selling ----

  /**
   * Whether the player may sell the item. Some items must be kept, for example the last copy of a
   * chain's best producer, and items on which a live event has put something that can still win a
   * prize.
   */
  get canBeSell(): boolean {
    const { item, board } = this;
    if (item.isFrozen || this.bubble || this.sellPrice < 0) return false;
    if (item.payload.blocksSale) return false;
    if (!ItemHelper.isItemProduceLine(item.itemId)) return true;
    const isSpare =
      !ItemHelper.isItemHighestLevel(item.itemId) ||
      board.gameBoard.hasMutipleItemInBoard(item.itemId);
    return isSpare && player.level() > tunables.producerSaleLevel;
  }
  /** Stars that the player gets for the item. An item with the price 0 can only be thrown away. */
  get sellPrice(): number {
    return this.item.itemConfig.sellPrice;
  }

  private get isSealed(): boolean {
    return this.item.state === ItemState.Sealed;
  }
  private get isWaitingForRefill(): boolean {
    return this.item instanceof ProduceItem && this.item.isWaitingForRefill;
  }
}
