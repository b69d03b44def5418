import { tunables } from '../../config/tunables';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { GameItemOperateData } from './game-item-operate-data';
import { guideState } from './ports';

/** Actions of the panel's buttons. `DROP` throws the chosen item away. */
export enum OprType {
  NONE = 0,
  SALE = 1,
  UNLOCK = 2,
  SPEED_UP = 3,
  DROP = 4,
}

export interface ItemOffer {
  readonly type: OprType;
  /** How the player pays. Selling costs nothing. */
  readonly by: 'free' | 'diamonds' | 'video';
  /** Price in diamonds. For a sale, the stars that the player gets. */
  readonly price: number;
  /** Minutes that a video skips. Only set if the countdown continues after that. */
  readonly minutes?: number;
}

/**
 * Returns what the player can do at this moment with an item in a cell or a bubble. The best offer
 * comes first, selling last. Returns nothing for an item that has left the board.
 */
export function offersFor(board: BoardData, item: BaseItem): ItemOffer[] {
  const bubble = board.findBubble(item);
  if (!bubble && !board.gameBoard.gridOf(item)) return [];
  const data = new GameItemOperateData(board, item);
  const sale = data.canBeSell ? [saleOffer(data.sellPrice)] : [];
  if (data.canSpeedup) {
    if (guideState.hasFreeSpeedUp(item)) return [freeOffer(OprType.SPEED_UP)];
    const paid = diamondOffer(OprType.SPEED_UP, data.speedupPrice);
    return [paid, ...(data.canAdSpeedUp ? [videoSpeedUpOffer(data)] : []), ...sale];
  }
  if (data.canUnlock) {
    if (bubble?.isFree || data.isLockUpBox) return [freeOffer(OprType.UNLOCK), ...sale];
    const paid = diamondOffer(OprType.UNLOCK, data.unlockPrice);
    return data.canAdUnlock ? [videoOffer(OprType.UNLOCK), paid] : [paid];
  }
  return sale;
}

const freeOffer = (type: OprType): ItemOffer => ({ type, by: 'free', price: 0 });
const videoOffer = (type: OprType): ItemOffer => ({ type, by: 'video', price: 0 });
const diamondOffer = (type: OprType, price: number): ItemOffer => ({ type, by: 'diamonds', price });
const saleOffer = (price: number): ItemOffer => ({
  type: price > 0 ? OprType.SALE : OprType.DROP,
  by: 'free',
  price,
});

function videoSpeedUpOffer({ countdownTime }: GameItemOperateData): ItemOffer {
  const { secondsSkippedByVideo: most } = tunables;
  const offer = videoOffer(OprType.SPEED_UP);
  return countdownTime > most ? { ...offer, minutes: Math.round(most / 60) } : offer;
}
