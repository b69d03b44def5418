import { tunables } from '../../config/tunables';
import { ResourceType, UseType } from '../../player/resource-type';
import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { reportOpenedSmartBubble } from './board-reports';
import { breakBubble } from './board-time';
import type { GameBoardGrid } from './game-board-grid';
import { type ItemOffer, OprType, offersFor } from './item-offers';
import {
  type OtherBox,
  sellItem,
  speedUpItem,
  startOpeningBox,
  type UncoveredCells,
  unsealItem,
} from './operate-items';
import { player } from './ports';
import { ProduceItem } from './produce-item';

/**
 * Something that the player can do with an item, at the price that the player saw. A question or a
 * video may delay the moment in which it is done.
 */
export interface ItemAction {
  readonly item: BaseItem;
  readonly offer: ItemOffer;
}

export type ItemActionResult =
  | { readonly kind: 'bubbleOpened' }
  | { readonly kind: 'sold' | 'spedUp'; readonly grid: GameBoardGrid }
  | { readonly kind: 'freed'; readonly grid: GameBoardGrid; readonly uncovered: GameBoardGrid[] }
  | { readonly kind: 'box'; readonly grid: GameBoardGrid; readonly box: UncoveredCells | OtherBox };

/**
 * Returns the offer under which the action is possible now. Returns nothing if the item is gone, if
 * there is no such offer any more, or if the price has risen.
 */
export function currentOffer(board: BoardData, { item, offer }: ItemAction): ItemOffer | undefined {
  return offersFor(board, item).find(
    ({ type, by, price }) => type === offer.type && by === offer.by && price <= offer.price,
  );
}

/**
 * Whether the reward of a video that the player has just watched still has an effect. The current
 * offers can't always answer this, because the video may have been the last one of the day. If the
 * producer was refilled during the video, the reward shortens its next refill instead.
 */
export function isWatchedVideoStillUseful(board: BoardData, { item, offer }: ItemAction): boolean {
  const isFilling = item instanceof ProduceItem && item.isRefilling && !item.isFrozen;
  return offer.type === OprType.SPEED_UP
    ? isFilling && board.gameBoard.gridOf(item) !== null
    : offersFor(board, item).some(({ type }) => type === offer.type);
}

/**
 * Takes the price and performs the action, so that one save contains both. Returns null and
 * changes nothing if the offer is no longer valid or the player can't pay. If the price is a video,
 * the player must have watched it before.
 */
export function payAndPerformAction(board: BoardData, action: ItemAction): ItemActionResult | null {
  const { by, type } = action.offer;
  if (by === 'video') {
    if (!isWatchedVideoStillUseful(board, action)) return null;
  } else {
    const offer = currentOffer(board, action);
    const use = type === OprType.UNLOCK ? UseType.Unlock : UseType.Quicken;
    if (!offer) return null;
    if (by === 'diamonds' && !player.payOrExplain(ResourceType.Diamond, offer.price, use))
      return null;
  }
  const result = performAction(board, action);
  if (by !== 'free') player.save();
  return result;
}

function performAction(board: BoardData, { item, offer }: ItemAction): ItemActionResult | null {
  const bubble = board.findBubble(item);
  if (bubble) {
    breakBubble(board, bubble, item.itemId);
    if (bubble.smart) reportOpenedSmartBubble(item);
    return { kind: 'bubbleOpened' };
  }
  const grid = board.gameBoard.gridOf(item);
  if (!grid) return null;
  if (offer.type === OprType.SPEED_UP && item instanceof ProduceItem) {
    const most = offer.by === 'video' ? tunables.secondsSkippedByVideo : Number.POSITIVE_INFINITY;
    speedUpItem(board, grid, Math.min(item.curRoundCdTime, most));
    return { kind: 'spedUp', grid };
  }
  if (offer.type !== OprType.UNLOCK) {
    sellItem(board, grid);
    return { kind: 'sold', grid };
  }
  if (item.isFrozen) return { kind: 'freed', grid, ...unsealItem(board, grid) };
  return { kind: 'box', grid, box: startOpeningBox(board, grid) };
}
