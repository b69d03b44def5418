import type { BaseItem } from './base-item';
import type { BoardData } from './board-data';
import { BoardExtraBornController, type ExtraItems } from './board-extra-born-controller';
import { BoardFuncHelper } from './board-func-helper';
import { type BornResult, bornResult } from './born-result';
import type { GameBoardGrid } from './game-board-grid';
import { BornActionResult, ExtraBornType, GridChangeSource, ItemInitialState } from './item-define';
import { ItemFactory } from './item-factory';
import { ItemHelper, type ProduceEntry } from './item-helper';
import { LegacyDisappearProduceItem } from './item-kinds';
import { putItemInBoard, removeItemAndNotify } from './move-items';
import { boardHooks, player } from './ports';
import { BoxProduceItem, DisappearProduceItem, type ProduceItem } from './produce-item';
import { WeightRandom } from './weight-random';

/**
 * Lets a producer make one item. Everything is checked first, so that the energy, the producer's
 * store and the board either all change or all stay the same.
 */
export function produce(
  board: BoardData,
  grid: GameBoardGrid,
  producer: ProduceItem,
  byTap: boolean,
): BornResult {
  const refused = (actionResult: BornActionResult) => bornResult(grid, { actionResult });
  const { energyUse } = producer.itemConfig;
  const { hasEndlessStoreNow } = producer;

  if (producer instanceof BoxProduceItem) {
    if (producer.isUnlocking) return refused(BornActionResult.BoxIsUnlocking);
    if (producer.isLockedBox) return { ...refused(BornActionResult.Failure), unlockBox: true };
  }
  if (isStoppedByEventEnd(board, producer)) return refused(BornActionResult.BoardClosed);
  if (board.gameBoard.isFull) return refused(BornActionResult.BoardFull);
  if (!producer.canProduce && !hasEndlessStoreNow) return refused(BornActionResult.ItemNoStore);
  // The product is chosen only after this check. So a double bet requires double energy here, even
  // if the product turns out to cost less.
  if (player.energy() < energyUse * BoardFuncHelper.energyCostFactor) {
    return refused(BornActionResult.EnergyNotEnough);
  }
  const product = pickProduct(producer);
  if (!product) return refused(BornActionResult.Failure);
  const cost = energyUse * product.worth;
  if (!player.spendEnergy(cost)) return refused(BornActionResult.EnergyNotEnough);

  if (!hasEndlessStoreNow) producer.minusProduceCount(product.worth);
  producer.recover();
  const disappear = producer instanceof DisappearProduceItem && producer.shouldDisappear;
  const result = bornResult(grid, { byTap, disappear, bornItem: product.item });
  const extras = energyUse > 0 ? collectEventExtras(board, producer, result, cost) : [];

  const put = (item: BaseItem | null, type = ExtraBornType.NONE): void => {
    if (item) result.puts.push({ ...putItemInBoard(board, item, grid.center), type });
  };
  if (disappear) {
    removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
    put(createItemLeftBehind(producer));
  }
  put(result.bornItem);
  for (const { itemIds, type } of extras) {
    for (const itemId of itemIds) put(ItemFactory.createItem(itemId), type);
  }
  return result;
}

/**
 * Whether the item can't be used because the event of its board is over. Items that cost no energy
 * can still be used.
 */
export const isStoppedByEventEnd = (board: BoardData, { itemConfig }: BaseItem): boolean =>
  itemConfig.energyUse > 0 && boardHooks.refusesEnergy.some(board);

interface Product {
  readonly item: BaseItem;
  /**
   * How many ordinary products this product costs, both in the player's energy and in the
   * producer's stock.
   */
  readonly worth: number;
}

/**
 * Picks a random product. The producer's saved seed decides, so that restarting the game can't
 * change the next product.
 */
function pickProduct(producer: ProduceItem): Product | null {
  const entry = new WeightRandom<ProduceEntry>(producer.takeSeed())
    .addItems(...ItemHelper.produceEntries(producer.itemConfig))
    .next();
  const item = entry && ItemFactory.createItem(entry.id, entry.state);
  if (!item) return null;
  const isDouble = producer.itemConfig.energyUse > 0 && BoardFuncHelper.isDoubleBetEnable;
  const next = isDouble ? ItemFactory.createItem(item.itemConfig.mergeTarget) : null;
  return next ? { item: next, worth: BoardFuncHelper.energyCostFactor } : { item, worth: 1 };
}

/**
 * Reports the spent energy, and returns what live events add to the product. If an event's code
 * throws, the player still gets the product.
 */
function collectEventExtras(
  { boardType }: BoardData,
  producer: ProduceItem,
  result: BornResult,
  cost: number,
): readonly ExtraItems[] {
  const { extraBornEvents, bornActivityDataEvents } = BoardExtraBornController;
  boardHooks.energySpent.emit(cost);
  const extras = extraBornEvents.collect(boardType, result);
  result.activityDatas.push(...bornActivityDataEvents.collect(boardType, producer));
  return extras;
}

function createItemLeftBehind(producer: ProduceItem): BaseItem | null {
  if (!(producer instanceof LegacyDisappearProduceItem)) return null;
  return ItemFactory.createItem(producer.itemConfig.vanishMatrix, ItemInitialState.Normal);
}
