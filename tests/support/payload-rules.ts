import { onTestFinished, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { flower } from '../../content/tables/main-chains';
import { setTestActivities } from '../../src/activities/set-test-activities';
import type { BaseItem } from '../../src/board/model/base-item';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { dropItem } from '../../src/board/model/drag-items';
import { boardRulesFeature } from '../../src/board/model/feature';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import type { Feature } from '../../src/core/define-feature';
import { random } from '../../src/engine';
import { passFeature } from '../../src/passcard/model/feature';
import { payFeature } from '../../src/platform/pay/feature';
import { SDKManager } from '../../src/platform/sdk-manager';
import type { pbMsg } from '../../src/protocol/messages';
import { startOfferRules } from './offer-rules';

export const board = () => BoardController.getCurBoardData() as BoardData;
export const cell = (index: number) => board().gameBoard.boardGrids[index] as GameBoardGrid;

/**
 * Starts the rules of this event on an empty board. The event is open: its run has the id 1 and
 * closes in a day.
 */
export function startPayloadEvent(
  feature: Feature | Feature[],
  type: pbMsg.EnActivityType,
  level?: number,
): void {
  startOfferRules([boardRulesFeature, payFeature, passFeature, feature].flat(), level);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  for (const grid of board().gameBoard.boardGrids) grid.item = null;
  setTestActivities({ type, activityId: 1, closesIn: 86_400 });
}

/**
 * Puts a flower on a cell. The event points that it carries (its payload) are its level minus 2.
 * Its chain ends at level 9.
 */
export function putFlower(index: number, level: number): BaseItem {
  const item = ItemFactory.createItem(itemIdOf(flower, level)) as BaseItem;
  cell(index).item = item;
  return item;
}

export const mockRandom = (luck: number) => vi.spyOn(random, 'next').mockReturnValue(luck);

/** Drags the item in cell 0 onto the one in cell 1, and returns the merged item. */
export function mergeFirstCells(): BaseItem {
  dropItem(board(), cell(0), cell(1));
  return cell(1).item as BaseItem;
}

export function makeFlowerByMerge(level: number): BaseItem {
  putFlower(0, level - 1);
  putFlower(1, level - 1);
  return mergeFirstCells();
}
