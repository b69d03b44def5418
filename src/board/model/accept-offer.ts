import { ResourceType, UseType } from '../../player/resource-type';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { reportOpenedBubble } from './board-reports';
import { breakBubble } from './board-time';
import type { GameBoardGrid } from './game-board-grid';
import { GameItemOperateData } from './game-item-operate-data';
import { type BoardChoice, type ItemOffer, OprType, offersFor } from './item-offers';
import {
  sellItem,
  speedUpItem,
  type UnlockBoxResult,
  unlockBox,
  unlockItem,
} from './operate-items';
import { player } from './ports';
import { ProduceItem } from './produce-item';

/** An offer as the player saw it. A question or a video may come between seeing and accepting. */
export interface Deal {
  readonly choice: BoardChoice;
  readonly item: BaseItem;
  readonly offer: ItemOffer;
  /** A guide pays for it. */
  readonly isGift?: boolean;
}

export type DealResult =
  | { readonly kind: 'bubbleOpened' }
  | { readonly kind: 'sold' | 'spedUp'; readonly grid: GameBoardGrid }
  | { readonly kind: 'freed'; readonly grid: GameBoardGrid; readonly uncovered: GameBoardGrid[] }
  | { readonly kind: 'box'; readonly grid: GameBoardGrid; readonly box: UnlockBoxResult };

/** The same offer as it is now; nothing when the item is gone or the price has risen. */
export function presentOffer(board: BoardData, deal: Deal): ItemOffer | undefined {
  const { choice, item, offer, isGift } = deal;
  if (choice.item !== item) return undefined;
  return offersFor(board, choice, isGift).find(
    ({ type, by, price }) => type === offer.type && by === offer.by && price <= offer.price,
  );
}

/**
 * Takes the price and acts, in one step. Returns null, with nothing changed, when the offer no
 * longer stands or the player is short. A video has been watched by now.
 */
export function acceptOffer(board: BoardData, deal: Deal): DealResult | null {
  // The video that was just watched may have been the last of the day.
  const wanted = deal.offer.by === 'video' ? anyPrice(deal) : deal;
  const offer = presentOffer(board, wanted);
  if (!offer) return null;
  const use = offer.type === OprType.UNLOCK ? UseType.Unlock : UseType.Quicken;
  const { by } = deal.offer;
  if (by === 'diamonds' && !player.pay(ResourceType.Diamond, offer.price, use)) return null;
  const result = carryOut(board, deal);
  if (by !== 'free') player.save();
  return result;
}

/** A video stands in for diamonds, so it is good as long as they would be. */
const anyPrice = (deal: Deal): Deal => ({
  ...deal,
  offer: { type: deal.offer.type, by: 'diamonds', price: Number.POSITIVE_INFINITY },
});

function carryOut(board: BoardData, { choice, item, offer }: Deal): DealResult {
  if (choice.isBubble) {
    breakBubble(board, choice, item.itemId);
    reportOpenedBubble(choice);
    return { kind: 'bubbleOpened' };
  }
  const grid = choice;
  if (offer.type === OprType.SPEED_UP && item instanceof ProduceItem) {
    const most = offer.by === 'video' ? GameItemOperateData.videoSpeedup : Number.POSITIVE_INFINITY;
    speedUpItem(board, grid, Math.min(item.curRoundCdTime, most));
    return { kind: 'spedUp', grid };
  }
  if (offer.type !== OprType.UNLOCK) {
    sellItem(board, grid);
    return { kind: 'sold', grid };
  }
  if (item.isFrozen) return { kind: 'freed', grid, uncovered: unlockItem(board, grid) };
  return { kind: 'box', grid, box: unlockBox(board, grid) };
}
