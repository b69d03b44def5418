import type { BoardData } from '../../model/board-data';
import { GameItemOperateData } from '../../model/game-item-operate-data';
import type { BoardChoice } from '../game-board-view';

/** What the panel's buttons do. */
export enum OprType {
  NONE = 0,
  SALE = 1,
  UNLOCK = 2,
  SPEED_UP = 3,
  DROP = 4,
}

/** One thing that the player can do with what is chosen. */
export interface ItemOffer {
  readonly type: OprType;
  /** How it is paid. A sale costs nothing. */
  readonly by: 'free' | 'diamonds' | 'video';
  /** In diamonds; what a sale brings, in stars. */
  readonly price: number;
}

/** What is on offer at this moment, the best first and selling last. */
export function offersFor(board: BoardData, choice: BoardChoice, isFree: boolean): ItemOffer[] {
  const { item } = choice;
  if (!item) return [];
  const data = new GameItemOperateData(board, item, choice.isBubble ? choice : null);
  const sale = data.canBeSell ? [saleOf(data.sellPrice)] : [];
  if (data.canSpeedup) {
    if (isFree) return [free(OprType.SPEED_UP)];
    const paid = diamonds(OprType.SPEED_UP, data.speedupPrice);
    return [paid, ...(data.canAdSpeedUp ? [video(OprType.SPEED_UP)] : []), ...sale];
  }
  if (data.canUnlock) {
    if (isFree || data.isLockUpBox) return [free(OprType.UNLOCK), ...sale];
    const paid = diamonds(OprType.UNLOCK, data.unlockPrice);
    return data.canAdUnlock ? [video(OprType.UNLOCK), paid] : [paid];
  }
  return sale;
}

const free = (type: OprType): ItemOffer => ({ type, by: 'free', price: 0 });
const video = (type: OprType): ItemOffer => ({ type, by: 'video', price: 0 });
const diamonds = (type: OprType, price: number): ItemOffer => ({ type, by: 'diamonds', price });
const saleOf = (price: number): ItemOffer => ({
  type: price > 0 ? OprType.SALE : OprType.DROP,
  by: 'free',
  price,
});
