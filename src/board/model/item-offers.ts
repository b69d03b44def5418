import type { BoardData } from './board-data';
import type { GameBoardBubble } from './game-board-bubble';
import type { GameBoardGrid } from './game-board-grid';
import { GameItemOperateData } from './game-item-operate-data';

/** What the player can choose: the cell of an item, or a bubble. */
export type BoardChoice = GameBoardGrid | GameBoardBubble;

/** What the panel's buttons do. */
export enum OprType {
  NONE = 0,
  SALE = 1,
  UNLOCK = 2,
  SPEED_UP = 3,
  DROP = 4,
}

/** Something that the player can do with what is chosen. */
export interface ItemOffer {
  readonly type: OprType;
  /** How it is paid. A sale costs nothing. */
  readonly by: 'free' | 'diamonds' | 'video';
  /** In diamonds; what a sale brings, in stars. */
  readonly price: number;
  /** What a video takes off a rest that goes on after it. */
  readonly minutes?: number;
}

/** What is on offer at this moment, the best first and selling last. `isGift`: a guide pays. */
export function offersFor(board: BoardData, choice: BoardChoice, isGift = false): ItemOffer[] {
  const { item } = choice;
  if (!item || (choice.isBubble && !board.gameBubbles.includes(choice))) return [];
  const isFree = isGift || (choice.isBubble && choice.isFree);
  const data = new GameItemOperateData(board, item, choice.isBubble ? choice : null);
  const sale = data.canBeSell ? [saleOf(data.sellPrice)] : [];
  if (data.canSpeedup) {
    if (isFree) return [free(OprType.SPEED_UP)];
    const paid = diamonds(OprType.SPEED_UP, data.speedupPrice);
    return [paid, ...(data.canAdSpeedUp ? [speedUpByVideo(data)] : []), ...sale];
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

function speedUpByVideo({ countdownTime }: GameItemOperateData): ItemOffer {
  const { videoSpeedup: most } = GameItemOperateData;
  const offer = video(OprType.SPEED_UP);
  return countdownTime > most ? { ...offer, minutes: Math.round(most / 60) } : offer;
}
