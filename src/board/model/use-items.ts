import { CardBoxModel } from '../../config/models';
import { AudioPath } from '../../core/audio-path';
import { ResourceType } from '../../player/resource-type';
import { publishBoardChange } from './board-change';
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
import { recordDiscovery, takeItem } from './move-items';
import { boardHooks, cards, player } from './ports';
import { ProduceItem } from './produce-item';
import { produce } from './production';

/** Uses what lies in a cell, as a tap on the chosen item does. */
export function itemBorn(
  board: BoardData,
  grid: GameBoardGrid,
  byTap = true,
  productId?: string,
): BornResult {
  const { freeItem: item } = grid;
  if (item instanceof ResourceItem) return announceSuccess(board, collect(grid, item));
  if (item instanceof ProduceItem && !isCardBox(item)) {
    return announceSuccess(board, produce(board, grid, item, byTap, productId));
  }
  return bornResult(grid, { actionResult: BornActionResult.Failure });
}

function announceSuccess(board: BoardData, result: BornResult): BornResult {
  if (result.actionResult === BornActionResult.Success) {
    boardHooks.produced.emit(board, result);
    publishBoardChange(board);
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
  if (!boardHooks.collects.some(item, grid)) player.collect(type, count, grid);
  takeItem(grid, GridChangeSource.DISAPPEAR);
  return bornResult(grid, {
    source: item,
    disappear: true,
    resourceInfo: { type, count },
    audio: CookConfig.isTrashItem(item.itemId) ? AudioPath.EAT : null,
  });
}

/** The player chose what a box gives; it lies in the box's place then. */
export function chooseItem(board: BoardData, grid: GameBoardGrid, itemId: string): BornResult {
  const { freeItem: box } = grid;
  const item = box instanceof CustomBoxItem ? ItemFactory.createItem(itemId) : null;
  if (!box || !item) return bornResult(grid, { actionResult: BornActionResult.Failure });
  takeItem(grid, GridChangeSource.DISAPPEAR, item);
  recordDiscovery(item);
  const puts = [{ item, putGrid: grid, type: ExtraBornType.NONE }];
  return announceSuccess(
    board,
    bornResult(grid, { source: box, disappear: true, bornItem: item, puts }),
  );
}

// ---- card boxes: the card is drawn elsewhere, and the box used up when it is there ----

export type CardBox = MainCardBoxProduceItem | MatchCardBoxProduceItem;

export const isCardBox = (item: unknown): item is CardBox =>
  item instanceof MainCardBoxProduceItem || item instanceof MatchCardBoxProduceItem;

/** Whether a card may be drawn for it now. */
export function checkCardBox(box: CardBox): BornActionResult {
  if (!cards.levelOk()) return BornActionResult.CardLevelNotEnough;
  if (box instanceof MatchCardBoxProduceItem) {
    // Between two seasons there is no box either, but the player has to hear why.
    if (!cards.cardActivityValid()) return BornActionResult.ActivityOffline;
    if (!CardBoxModel.getModelById(box.boxId)) return BornActionResult.ConfigNotFound;
  }
  return box.canProduce ? BornActionResult.Success : BornActionResult.ItemNoStore;
}

/**
 * Credits the card that was drawn for a box and takes the box away when that was its last. Returns
 * the box's cell. One that has left the board meanwhile keeps its card: then nothing changes.
 */
export function openCardBox(board: BoardData, box: CardBox, cardId: string): GameBoardGrid | null {
  const grid = board.gameBoard.gridOf(box);
  if (!grid) return null;
  box.minusProduceCount(1);
  cards.takeCard(cardId);
  if (box.shouldDisappear) takeItem(grid, GridChangeSource.DISAPPEAR);
  publishBoardChange(board);
  return grid;
}
