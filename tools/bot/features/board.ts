import type { BaseItem } from '../../../src/board/model/base-item';
import { BoardFuncHelper } from '../../../src/board/model/board-func-helper';
import { dropItem } from '../../../src/board/model/drag-items';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { GameItemOperateData } from '../../../src/board/model/game-item-operate-data';
import { BornActionResult, ItemType } from '../../../src/board/model/item-define';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { CustomBoxItem, ResourceItem } from '../../../src/board/model/item-kinds';
import { sellItem, startOpeningBox } from '../../../src/board/model/operate-items';
import {
  BoxProduceItem,
  DisappearProduceItem,
  ProduceItem,
} from '../../../src/board/model/produce-item';
import { isCardBox, itemBorn, replaceBoxWithChosenItem } from '../../../src/board/model/use-items';
import { ResourceType } from '../../../src/player/resource-type';
import type { BaseTask } from '../../../src/tasks/base-task';
import {
  type BoardSnapshot,
  balanceOf,
  boardWith,
  type Cell,
  chainOf,
  FEW_EMPTY_CELLS,
  MANY_EMPTY_CELLS,
  mainBoard,
  type Pair,
} from '../board-snapshot';
import { type Bot, defineBotFeature, type Move, type Tactic } from '../feature';
import { type Amounts, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('board', {
  all: [
    'move an item',
    'produce',
    'merge',
    'sell',
    'collect a resource',
    'take from a box',
    'open a box',
    'choose from a box',
  ],
});

/**
 * As soon as there are this many pairs to merge, the player merges all of them before tapping a
 * producer again.
 */
const PAIRS_TO_MERGE = 3;
/** Id of the star that may come with a merge into an item of a high level. */
const GIFT_STAR = '10225';
const MIN_LEVEL_WITH_GIFT = 8;
/**
 * Resources that the bot collects from the board. All others belong to live events, which have
 * their own moves for that.
 */
const plainResources: ReadonlySet<ResourceType> = new Set([
  ResourceType.Star,
  ResourceType.CupStar,
  ResourceType.Power,
  ResourceType.Diamond,
  ResourceType.Coin,
]);

/** Taps producers for the order that lacks least, and merges all pairs that no order needs. */
export function boardTactics(bot: Bot) {
  let isMerging = false;
  const firstSeen = new Map<string, number>();
  const hoursWaited = (order: BaseTask): number => {
    const { now } = bot.world;
    if (!firstSeen.has(order.taskId)) firstSeen.set(order.taskId, now);
    return (now - (firstSeen.get(order.taskId) ?? now)) / 3_600_000;
  };
  return {
    collect: (board) => merge(sparePairs(board).find(({ frees }) => frees)) ?? collect(board),
    unpack: (board) => openBox(board) ?? chooseFromBox(board, bot),
    merge(board) {
      const pairs = usefulPairs(board);
      isMerging =
        pairs.length >= (isMerging || board.emptyCells < MANY_EMPTY_CELLS ? 1 : PAIRS_TO_MERGE);
      return isMerging && merge(pairs[0]);
    },
    sell: (board) => board.isTidying && sell(itemsForSale(board)[0]),
    produce: (board) => produce(board, hoursWaited),
    leisure: (board) => merge(usefulPairs(board)[0]),
  } satisfies Record<string, Tactic>;
}

export const feature = defineBotFeature((bot) => ({
  holdings: () =>
    mainBoard().gameBoard.boardGrids.map(({ item }) => [item?.itemId ?? '', item ? 1 : 0]),
  tactics: boardTactics(bot),
  windows: { sell_btn: (touch) => touch.tapNow(visibleNode('sell_btn')) },
  whims: [
    (board) => sell(bot.pick(itemsForSale(board).filter(({ item }) => item.itemConfig.lv < 5))),
    (board) => {
      const grid = bot.pick(board.free);
      const to = bot.pick(board.data.gameBoard.boardGrids.filter(({ item }) => !item));
      return grid && to && { ...dragMove(grid, to), name: named('move an item') };
    },
  ],
}));

// ---- moves ----

export function useItem(grid: Cell): Omit<Move, 'name'> {
  const { itemId } = grid.item;
  return {
    grid,
    byRules() {
      const { actionResult } = itemBorn(boardWith(grid), grid);
      if (actionResult !== BornActionResult.Success) {
        throw new Error(`A tap on item ${itemId} failed: ${BornActionResult[actionResult]}.`);
      }
    },
    byTouch: (touch) => touch.useItem(grid),
  };
}

/**
 * Returns the changes when the player uses a resource item, such as a star that lies on the board.
 */
export const changeWhenUsed = ({ itemId, itemConfig }: BaseItem): Amounts => [
  [itemId, -1],
  [resourceName(itemConfig.useRestype), itemConfig.useResnum],
];

const costOfTap = ({ itemConfig }: BaseItem): number =>
  itemConfig.energyUse * BoardFuncHelper.energyCostFactor;

export const canAffordTap = (producer: BaseItem): boolean =>
  costOfTap(producer) <= balanceOf(ResourceType.Power);

export const canMake = ({ itemConfig }: BaseItem, chain: string): boolean =>
  ItemHelper.produceEntries(itemConfig).some(({ id }) => chainOf(id) === chain);

export function tapProducer(grid: Cell): Move {
  const { item } = grid;
  const isLast = item instanceof DisappearProduceItem && item.produceCount === 1;
  const isDouble = item.itemConfig.energyUse > 0 && BoardFuncHelper.isDoubleBetEnable;
  const names = ItemHelper.produceEntries(item.itemConfig).map(({ id }) =>
    isDouble ? (ItemHelper.itemConfigForId(id)?.mergeTarget ?? '') : id,
  );
  return {
    ...useItem(grid),
    name: named('produce'),
    productCount: 1,
    change: [
      [resourceName(ResourceType.Power), -costOfTap(item)],
      [item.itemId, isLast ? -1 : 0],
    ],
    randomGains: { names, least: 1, most: 1 },
  };
}

export const dragMove = (grid: Cell, to: GameBoardGrid): Omit<Move, 'name'> => ({
  grid,
  to,
  byRules: () => dropItem(boardWith(grid), grid, to),
  byTouch: (touch) => touch.drag(grid, to),
});

function merge(pair: Pair | undefined): Move | undefined {
  if (!pair) return undefined;
  const { itemId, itemConfig } = pair.grid.item;
  return {
    ...dragMove(pair.grid, pair.to),
    name: named('merge'),
    change: [
      [itemId, -2],
      [itemConfig.mergeTarget, 1],
    ],
    randomGains: possibleMergeGift(itemConfig.mergeTarget),
  };
}

/**
 * Returns what a merge may bring besides the new item `madeId`: a star, if the item's level is high
 * enough.
 */
export function possibleMergeGift(madeId: string): Move['randomGains'] {
  const { lv = 0 } = ItemHelper.itemConfigForId(madeId) ?? {};
  return { names: [GIFT_STAR], least: 0, most: Number(lv >= MIN_LEVEL_WITH_GIFT) };
}

function sell(grid: Cell | undefined): Move | undefined {
  if (!grid) return undefined;
  const { item } = grid;
  return {
    name: named('sell'),
    grid,
    change: [
      [item.itemId, -1],
      [resourceName(boardWith(grid).kind.saleResource), Math.max(0, item.itemConfig.sellPrice)],
    ],
    byRules: () => sellItem(boardWith(grid), grid),
    async byTouch(touch) {
      touch.selectCell(grid);
      await touch.tap(
        () => visibleNode('operate_btns/sale') ?? visibleNode('sale_small') ?? visibleNode('drop'),
      );
      await touch.handleWindowsUntil(() => grid.item !== item);
    },
  };
}

// ---- choices ----

/** Returns the pairs that no order needs, those with the highest level first. */
function sparePairs(board: BoardSnapshot): Pair[] {
  return board.pairs
    .filter(({ grid, frees }) => board.spareCount(grid.item.itemId) >= (frees ? 1 : 2))
    .sort((a, b) => b.grid.item.itemConfig.lv - a.grid.item.itemConfig.lv);
}

/**
 * Returns the pairs that are worth merging. While the board has room, items aren't merged beyond
 * the levels that orders need.
 */
function usefulPairs(board: BoardSnapshot): Pair[] {
  return sparePairs(board).filter(({ grid: { item } }) => {
    const { ownchain, lv, isCreator } = item.itemConfig;
    if (item instanceof BoxProduceItem) return false;
    if (isCreator !== ItemType.Merge || board.emptyCells < FEW_EMPTY_CELLS) return true;
    const levels = [...board.wanted.keys()]
      .filter((id) => chainOf(id) === ownchain)
      .map((id) => ItemHelper.itemConfigForId(id)?.lv ?? 0);
    return ItemHelper.isItemProduceLine(item.itemId) || lv < Math.max(4, ...levels);
  });
}

/**
 * Uses a resource item, such as a star. While the board has room, small resource items stay on it
 * to be merged first, and energy stays on it until the player needs it.
 */
function collect({ free, emptyCells }: BoardSnapshot): Move | undefined {
  const grid = free.find(({ item }) => {
    if (!(item instanceof ResourceItem) || !plainResources.has(item.resType)) return false;
    const isEnergy = item.resType === ResourceType.Power;
    if (isEnergy) return balanceOf(ResourceType.Power) < 5 || emptyCells < FEW_EMPTY_CELLS;
    return emptyCells < MANY_EMPTY_CELLS || item.itemConfig.lv > 2;
  });
  if (!grid) return undefined;
  return { ...useItem(grid), name: named('collect a resource'), change: changeWhenUsed(grid.item) };
}

/**
 * Takes items from an open box, or starts to unlock a closed one. Only one box is unlocked at a
 * time.
 */
function openBox({ free, data, emptyCells }: BoardSnapshot): Move | undefined {
  const boxes = free.filter(
    ({ item }) =>
      !isCardBox(item) && (item instanceof BoxProduceItem || item instanceof DisappearProduceItem),
  );
  const open = boxes.find(({ item }) => item instanceof ProduceItem && item.canProduce);
  if (open && emptyCells > 2) {
    return { ...tapProducer(open), name: named('take from a box'), productCount: 0 };
  }
  const isBusy = boxes.some(({ item }) => item instanceof BoxProduceItem && item.isUnlocking);
  const grid = boxes.find(({ item }) => new GameItemOperateData(data, item).isLockUpBox);
  if (!grid || isBusy) return undefined;
  return {
    ...useItem(grid),
    name: named('open a box'),
    byRules: () => startOpeningBox(data, grid),
  };
}

/**
 * Takes one of the items that a box offers. If the bot plays by touch, it takes the first of the
 * three items in the box's window.
 */
function chooseFromBox({ free, data }: BoardSnapshot, bot: Bot): Move | undefined {
  const grid = free.find(({ item }) => item instanceof CustomBoxItem);
  if (!grid) return undefined;
  const { item } = grid;
  const names = ItemHelper.produceEntries(item.itemConfig).map(({ id }) => id);
  return {
    name: named('choose from a box'),
    grid,
    change: [[item.itemId, -1]],
    randomGains: { names, least: 1, most: 1 },
    byRules: () => replaceBoxWithChosenItem(data, grid, bot.pick(names) ?? ''),
    async byTouch(touch) {
      touch.useItem(grid);
      await touch.waitForWindow('custom_box_view');
      await touch.handleWindowsUntil(() => grid.item !== item);
    },
  };
}

/**
 * Returns the items that can be sold. Those that have reached the top of their chain come first,
 * then those of chains that no order needs. Among equals, the lowest level comes first.
 */
function itemsForSale(board: BoardSnapshot): Cell[] {
  const chains = new Set([...board.wanted.keys()].map(chainOf));
  const useOf = ({ item: { itemConfig: row } }: Cell): number => {
    if (row.isCreator === ItemType.Merge && row.mergeTarget === '0') return 0;
    return chains.has(row.ownchain) ? 2 : 1;
  };
  return board.free
    .filter(({ item }) => !ItemHelper.isItemProduceLine(item.itemId))
    .filter(({ item }) => board.spareCount(item.itemId) > 0 && !(item instanceof ProduceItem))
    .filter(({ item }) => new GameItemOperateData(board.data, item).canBeSell)
    .sort((a, b) => useOf(a) - useOf(b) || a.item.itemConfig.lv - b.item.itemConfig.lv);
}

/**
 * Taps a producer for the order that lacks least or has waited long. If that producer is resting,
 * the next order gets its turn.
 */
function produce(board: BoardSnapshot, hoursWaited: (order: BaseTask) => number): Move | undefined {
  if (board.emptyCells === 0) return undefined;
  const producers = board.free.filter(
    ({ item }) =>
      item instanceof ProduceItem &&
      !(item instanceof BoxProduceItem) &&
      item.canProduce &&
      canAffordTap(item),
  );
  const wishes = board.orders
    .map((order) => {
      const ids = order.taskItems.filter((one) => !one.isComplete).map((one) => one.goodId);
      const missing = ids.reduce((sum, id) => sum + board.missingPieces(id), 0);
      return { ids, rank: missing - hoursWaited(order) };
    })
    .sort((a, b) => a.rank - b.rank)
    .flatMap(({ ids }) => ids);
  for (const chain of wishes.map(chainOf)) {
    const grid = producers.find(({ item }) => canMake(item, chain));
    if (grid) return tapProducer(grid);
  }
  return undefined;
}
