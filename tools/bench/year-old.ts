/*
 * Builds one large player record when the module loads, from small helpers that produce rows, ids,
 * items and boards. The random parts all draw from a single shared generator, so the order in
 * which the fields are built decides which values they get. Adding or moving a random field
 * therefore changes the values of those built after it.
 */
import { RandomGenerator } from '../../src/core/random-generator';
import { pbMsg } from '../../src/protocol/messages';

const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));
/**
 * Consecutive numbers as strings: `ids(3)` gives '1', '2', '3', and `ids(70, 210_001)` runs from
 * '210001' to '210070'.
 */
const ids = (count: number, from = 1): string[] => times(count, (index) => String(from + index));

const generator = new RandomGenerator(1);
/**
 * Returns random numbers, because data that repeats would be compressed more than in real records.
 */
const randomBelow = (count: number): number => Math.floor(generator.random() * count);

/**
 * A function rather than a constant, so that each call draws new values and no two places share
 * one object. The seed stays below 2 ** 31, which fits a signed 32-bit integer.
 */
const item = () => ({
  id: String(10_001 + randomBelow(900)),
  produceState: 1,
  endCoolDownTs: 1_700_000_000 + randomBelow(1e7),
  produceCount: randomBelow(20),
  recoverCount: 2,
  produceSeed: randomBelow(2 ** 31),
});
/**
 * A full board 7 cells wide and 9 high, filled row by row: cell 10 lands at x = 3, y = 1. The
 * record holds ten such boards, which makes 630 items, so a change here affects its size strongly.
 */
const board = () => ({
  grids: times(63, (cell) => ({ x: cell % 7, y: Math.floor(cell / 7), item: item() })),
});

/**
 * The record of a player who has played every day for a year and has taken part in all live events.
 */
export const yearOldRecord = pbMsg.UserData.fromObject({
  playerData: { userId: '1', level: 60, noviceGuideOver: true, finishGuide: ids(70, 210_001) },
  boardData: board(),
  resourceData: {
    resMap: times(7, (type) => ({ type, value: 12_345 })),
    orderData: { storeOrder: ids(60, 1e9), mailId: ids(300, 1e9) },
  },
  propertyData: {
    warehouseGrids: times(60, (slot) => ({ id: String(slot), item: item() })),
    unclaimedDatas: ids(30, 10_001).map((itemId) => ({ itemId, count: 3 })),
  },
  taskData: {
    typeTaskDatas: times(14, (index) => ({
      type: index + 1,
      completedTasks: ids(index === 0 ? 1500 : 150, 40_000),
      doingTasks: ids(3),
    })),
  },
  shopData: {
    cdTimeS: ids(80).map((id) => ({ id: `cd_${id}`, time: 1_700_000_000 })),
    goodsBuyData: ids(150).map((id) => ({ id: `g_${id}`, buyNumber: 3 })),
  },
  statisticData: {
    mergeItemIds: ids(900, 10_001),
    atlasDatas: times(4, (type) => ({
      type,
      areaDatas: ids(40).map((areaId) => ({ areaId, state: 2, ids: ids(6) })),
    })),
  },
  cardData: {
    mainDatas: ids(20).map((matchId) => ({
      matchId,
      cardGroupDatas: ids(12).map((groupId) => ({
        groupId,
        data: `${times(9, () => randomBelow(7)).join('')}|1,1,1,1,1,1,1,1,1`,
      })),
    })),
  },
  cupData: { cupDatas: ids(8).map((cupId) => ({ cupId, boardData: board() })) },
  chefData: { boardData: board() },
  passCardData: {
    passCardDatas: ids(15).map((activityId) => ({ activityId, normalClaimedIds: ids(30) })),
  },
});
