import { CardBoxModel } from '../../config/models';
import { AudioPath } from '../../core/audio-path';
import { ResourceType } from '../../player/resource-type';
import { announceChangeAndDiscoveries } from './board-change';
import type { BoardData } from './board-data';
import { type BornResult, bornResult } from './born-result';
import { CookConfig } from './cook-config';
import type { GameBoardGrid } from './game-board-grid';
import { BornActionResult, ExtraBornType, GridChangeSource } from './item-define';
import { ItemFactory } from './item-factory';
import {
  CustomBoxItem,
  MainCardBoxProduceItem,
  MatchCardBoxProduceItem,
  ResourceItem,
} from './item-kinds';
import { putItemInBoardManually, removeItemAndNotify, saveGameIfValuable } from './move-items';
import { boardHooks, cards, player } from './ports';
import { ProduceItem } from './produce-item';
import { produce } from './production';

/**
 * Uses the item in a cell: collects a resource, or lets a producer make an item. `byTap` is false
 * if the producer works by itself.
 */
export function itemBorn(board: BoardData, grid: GameBoardGrid, byTap = true): BornResult {
  const { freeItem: item } = grid;
  if (item instanceof ResourceItem) return announceSuccess(board, collect(grid, item));
  if (item instanceof ProduceItem && !isCardBox(item)) {
    return announceSuccess(board, produce(board, grid, item, byTap));
  }
  return bornResult(grid, { actionResult: BornActionResult.Failure });
}

/**
 * Puts an item on the board as if the producer in this cell had made it. Only lessons do this: it
 * costs neither energy nor anything of the producer's store, and live events don't count the item.
 * Returns null if the board is full.
 */
export function giveLessonProduct(
  board: BoardData,
  grid: GameBoardGrid,
  itemId: string,
): BornResult | null {
  const item = ItemFactory.createItem(itemId);
  const putGrid = item && putItemInBoardManually(board, item, grid.center);
  if (!putGrid) return null;
  announceChangeAndDiscoveries(board);
  return bornResult(grid, { bornItem: item, puts: [{ item, putGrid, type: ExtraBornType.NONE }] });
}

function announceSuccess(board: BoardData, result: BornResult): BornResult {
  if (result.actionResult === BornActionResult.Success) {
    boardHooks.produced.emit(board, result);
    announceChangeAndDiscoveries(board);
  }
  return result;
}

function collect(grid: GameBoardGrid, item: ResourceItem): BornResult {
  const { resType: type, resRewardCount: count } = item;
  if (!(type in ResourceType)) {
    return bornResult(grid, { actionResult: BornActionResult.ActivityOffline });
  }
  if (boardHooks.refusesCollect.some(item)) {
    return bornResult(grid, { actionResult: BornActionResult.Failure });
  }
  if (!boardHooks.collectForEvent.some(item, grid)) player.collect(type, count, grid);
  removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
  return bornResult(grid, {
    source: item,
    disappear: true,
    resourceInfo: { type, count },
    audio: CookConfig.isTrashItem(item.itemId) ? AudioPath.EAT : null,
  });
}

export function replaceBoxWithChosenItem(
  board: BoardData,
  grid: GameBoardGrid,
  itemId: string,
): BornResult {
  const { freeItem: box } = grid;
  const item = box instanceof CustomBoxItem ? ItemFactory.createItem(itemId) : null;
  if (!box || !item) return bornResult(grid, { actionResult: BornActionResult.Failure });
  removeItemAndNotify(grid, GridChangeSource.DISAPPEAR, item);
  player.discover(item.itemId);
  saveGameIfValuable(item);
  const puts = [{ item, putGrid: grid, type: ExtraBornType.NONE }];
  return announceSuccess(
    board,
    bornResult(grid, { source: box, disappear: true, bornItem: item, puts }),
  );
}

// ---- card boxes: a box is used up only when its card was drawn ----

export type CardBox = MainCardBoxProduceItem | MatchCardBoxProduceItem;

export const isCardBox = (item: unknown): item is CardBox =>
  item instanceof MainCardBoxProduceItem || item instanceof MatchCardBoxProduceItem;

/** Returns whether a card can be drawn for the box now, or why not. */
export function checkCardDraw(box: CardBox): BornActionResult {
  if (!cards.levelOk()) return BornActionResult.CardLevelNotEnough;
  if (box instanceof MatchCardBoxProduceItem) {
    // This check comes first, because the player should be told that the season is over. Between
    // two seasons, the box has no table row, so the next check would fail, too.
    if (!cards.cardActivityValid()) return BornActionResult.ActivityOffline;
    if (!CardBoxModel.getModelById(box.boxId)) return BornActionResult.ConfigNotFound;
  }
  return box.canProduce ? BornActionResult.Success : BornActionResult.ItemNoStore;
}

/**
 * Credits the card that was drawn for a box, and removes the box if it is empty now. Returns the
 * box's cell. If the box has left the board meanwhile, returns null and changes nothing, so that
 * the box keeps its card.
 */
export function takeCardFromBox(
  board: BoardData,
  box: CardBox,
  cardId: string,
): GameBoardGrid | null {
  const grid = board.gameBoard.gridOf(box);
  if (!grid) return null;
  box.minusProduceCount(1);
  cards.takeCard(cardId);
  if (box.shouldDisappear) removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
  announceChangeAndDiscoveries(board);
  return grid;
}
