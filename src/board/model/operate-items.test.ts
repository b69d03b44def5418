import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { setupFreshRules } from '../../core/setup-rules';
import { TickManager } from '../../core/tick-manager';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { ResourceType } from '../../player/resource-type';
import type { BaseItem } from './base-item';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import { GameItemOperateData } from './game-item-operate-data';
import { ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { ButterFlyPayload, ButterFlyType } from './item-payload';
import { sellItem, unsealItem } from './operate-items';
import { player, videoAvailability } from './ports';
import type { ProduceItem } from './produce-item';

const START = 1_700_000_000;

beforeEach(() => {
  useSmallTables();
  setHost(new NodeHost());
  setupFreshRules([], START);
  vi.spyOn(player, 'level').mockReturnValue(6);
  vi.spyOn(videoAvailability, 'canUnlock').mockReturnValue(true);
  vi.spyOn(videoAvailability, 'canSpeedUp').mockReturnValue(true);
});
afterEach(() => vi.restoreAllMocks());

/** Returns what can be done with an item in the cell 0,0. `prepare` changes the item first. */
function offersFor(itemId: string, prepare: (item: BaseItem) => void = () => {}, others = {}) {
  const board = boardWith({ '0,0': itemId, ...others });
  const item = cell(board, '0,0').item!;
  prepare(item);
  return new GameItemOperateData(board, item);
}
const seal = (item: BaseItem): void => {
  item.state = ItemState.Sealed;
};

describe('canBeSell', () => {
  test.each([
    ['goods', 'wood1', undefined, true],
    ['an item with a negative price', 'star1', undefined, false],
    ['sealed goods', 'wood1', seal, false],
    [
      'goods with a colour butterfly',
      'wood1',
      (item: BaseItem) => {
        item.payload.butterFly = new ButterFlyPayload(ButterFlyType.Color, START);
      },
      false,
    ],
  ])('is right for %s', (_, itemId, prepare, expected) => {
    expect(offersFor(itemId, prepare).canBeSell).toBe(expected);
  });

  test('allows selling a producer, unless it is the best one or the player is a beginner', () => {
    const known = ['tree1', 'tree2'];
    vi.spyOn(player, 'hasDiscovered').mockImplementation((id) => known.includes(id));
    expect(offersFor('tree1').canBeSell).toBe(true);
    expect(offersFor('tree2').canBeSell).toBe(false);
    expect(offersFor('tree2', undefined, { '1,1': 'tree2' }).canBeSell).toBe(true);
    vi.spyOn(player, 'level').mockReturnValue(5);
    expect(offersFor('tree1').canBeSell).toBe(false);
  });
});

test.each([
  ['a sealed item', 'tree2', seal, { canUnlock: true, unlockPrice: 5, canAdUnlock: true }],
  [
    'an item that is too expensive for a video',
    'tree3',
    seal,
    { canUnlock: true, canAdUnlock: false },
  ],
  ["an item that can't be freed", 'star1', seal, { canUnlock: false }],
  ['a locked box', 'box1', undefined, { canUnlock: true, unlockPrice: 0, canAdUnlock: false }],
  ['a free item', 'tree2', undefined, { canUnlock: false }],
])('unlocking has the right price for %s', (_, itemId, prepare, expected) => {
  useSmallTables({ tree3: { unlockPrice: 26 }, star1: { unlockPrice: -1 } });
  expect(offersFor(itemId, prepare)).toMatchObject(expected);
});

test("a producer's refill can be bought once its store is empty, and is priced by the minute", () => {
  useSmallTables({ tree2: { cdTime: 181 } });
  const board = boardWith({ '0,0': 'tree2' });
  const tree = cell(board, '0,0').item as ProduceItem;
  const offers = new GameItemOperateData(board, tree);
  tree.minusProduceCount(3);
  tree.recover();
  expect(offers.canSpeedup).toBe(false);
  tree.minusProduceCount(1);
  expect(offers).toMatchObject({ canSpeedup: true, speedupPrice: 2 });
  TickManager.syncTimestamp(START + 1);
  expect(offers).toMatchObject({
    canShowCountDownTimer: true,
    countdownTime: 180,
    speedupPrice: 1,
  });
});

test('a bubble has its own countdown and price', () => {
  useSmallTables({ wood5: { bubblePrice: 7 } });
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood5')!);
  const board = boardWith({});
  board.addBubble(bubble);
  expect(new GameItemOperateData(board, bubble.item)).toMatchObject({
    canUnlock: true,
    unlockPrice: 7,
    canBeSell: false,
    canShowCountDownTimer: true,
    countdownTime: 120,
  });
});

test('selling pays the kind of stars of its board, and only for items that may be sold', () => {
  const collect = vi.spyOn(player, 'collect');
  for (const type of [BoardType.MAIN, BoardType.CUP] as const) {
    const board = boardWith({ '0,0': 'wood1', '1,0': 'star1' }, type);
    expect(sellItem(board, cell(board, '0,0'))).toBe(true);
    expect(sellItem(board, cell(board, '0,0'))).toBe(false);
    expect(sellItem(board, cell(board, '1,0'))).toBe(false);
    expect(itemsOn(board)).toEqual({ '1,0': 'star1' });
  }
  expect(collect.mock.calls.map(([star, count]) => [star, count])).toEqual([
    [ResourceType.Star, 2],
    [ResourceType.CupStar, 2],
  ]);
});

test('a freed item is prepared like a new one but never sealed again, and uncovers the items next to it', () => {
  useSmallTables({ tree2: { mergeState: 4 } });
  const board = boardWith({ '0,0': 'tree2', '1,0': 'wood1', '2,0': 'tree3' });
  cell(board, '1,0').item!.state = ItemState.Invisible;
  cell(board, '2,0').item!.state = ItemState.Sealed;
  expect(unsealItem(board, cell(board, '0,0')).uncovered).toEqual([cell(board, '1,0')]);
  unsealItem(board, cell(board, '2,0'));
  expect(['0,0', '1,0', '2,0'].map((place) => cell(board, place).item?.state)).toEqual([0, 2, 0]);
  expect(cell(board, '0,0').item).toMatchObject({ canProduce: false, isRefilling: true });
  expect(cell(board, '2,0').item).toMatchObject({ canProduce: true });
});
