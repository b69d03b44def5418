import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import type { GameBoardGrid } from './game-board-grid';
import { GridChangeSource, ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { type BubbleOffer, chooseBubble, chooseMergeGift } from './merge-extras';
import {
  type PutResult,
  putItemInBoard,
  removeItemAndNotify,
  saveGameIfValuable,
} from './move-items';
import { boardHooks, guideState, player } from './ports';
import { BoxProduceItem } from './produce-item';

/**
 * Result of a merge. The board has changed already: every item in this result is in its final
 * place.
 */
export interface MergeResult {
  readonly board: BoardData;
  readonly dragGrid: GameBoardGrid;
  readonly targetGrid: GameBoardGrid;
  /** The two merged items, which are gone. */
  readonly dragItem: BaseItem;
  readonly targetItem: BaseItem;
  readonly newItem: BaseItem;
  readonly gift: PutResult | null;
  readonly bubble: GameBoardBubble | null;
  /** Cells next to the target whose items were covered and are now visible. */
  readonly uncovered: readonly GameBoardGrid[];
}

/**
 * Whether two items can merge. They must be equal. One of them may be sealed, and is freed by the
 * merge.
 */
export function canMergeWith(dragItem: BaseItem, targetItem: BaseItem): boolean {
  return (
    dragItem.itemId === targetItem.itemId &&
    !dragItem.isInvisible &&
    !targetItem.isInvisible &&
    !dragItem.isTopOfTheLine &&
    !isBoxInUse(dragItem) &&
    !isBoxInUse(targetItem)
  );
}

const isBoxInUse = (item: BaseItem): boolean =>
  item instanceof BoxProduceItem && item.isPartlyEmptied;

/**
 * Replaces two items by the next one of their chain, and may add a gift and a bubble. Returns null
 * and changes nothing if no table has the next item.
 */
export function mergeBoardGridWith(
  board: BoardData,
  dragGrid: GameBoardGrid,
  targetGrid: GameBoardGrid,
): MergeResult | null {
  const { item: dragItem } = dragGrid;
  const { item: targetItem } = targetGrid;
  const newItem = targetItem && ItemFactory.createItem(targetItem.itemConfig.mergeTarget);
  if (!dragItem || !newItem) return null;

  // Merges give no extras, such as bubbles, while a guide runs, because a guide shows one item at a
  // time.
  const extras = guideState.isExecuting() ? null : createExtras(board, targetItem, newItem);
  removeItemAndNotify(dragGrid, GridChangeSource.MERGE);
  removeItemAndNotify(targetGrid, GridChangeSource.MERGE, newItem);
  const result: MergeResult = {
    board,
    dragGrid,
    targetGrid,
    dragItem,
    targetItem,
    newItem,
    gift: extras?.gift ? putItemInBoard(board, extras.gift, targetGrid.center) : null,
    bubble: extras?.bubble ? addBubble(board, extras.bubble, targetGrid) : null,
    uncovered: uncoverNeighbours(board, targetGrid),
  };
  player.discover(newItem.itemId);
  saveGameIfValuable(newItem);
  boardHooks.merged.emit(result);
  return result;
}

function createExtras(board: BoardData, { itemId }: BaseItem, made: BaseItem) {
  const { itemConfig } = made;
  const giftId = chooseMergeGift(board, itemConfig);
  if (board.boardType !== BoardType.AUTUMN) boardHooks.merging.emit(board, made, itemId);
  return {
    gift: giftId ? ItemFactory.createItem(giftId) : null,
    bubble: chooseBubble(board, itemConfig),
  };
}

/**
 * Adds a bubble to the board, unless a bubble with the same item is already there. A smart bubble
 * contains an item that an order wants. The board can have only one smart bubble at a time.
 */
function addBubble(
  board: BoardData,
  { itemId, smart }: BubbleOffer,
  { center }: GameBoardGrid,
): GameBoardBubble | null {
  const isThere = board.gameBubbles.some(
    (bubble) => bubble.item.itemId === itemId || (smart && bubble.smart),
  );
  const item = isThere ? null : ItemFactory.createItem(itemId);
  if (!item) return null;
  const bubble = new GameBoardBubble(item);
  bubble.smart = smart;
  bubble.position = center;
  board.addBubble(bubble);
  return bubble;
}

export function uncoverNeighbours({ gameBoard }: BoardData, grid: GameBoardGrid): GameBoardGrid[] {
  const hidden = gameBoard.neighbours(grid).filter(({ item }) => item?.isInvisible);
  for (const { item } of hidden) if (item) item.state = ItemState.Sealed;
  return hidden;
}
