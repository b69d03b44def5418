/*
 * Checks how producers refill, what a tap on an item does, and how boxes are opened, on small item
 * tables that a test can override column by column. Items are made by the factory or placed on a
 * small board, then driven by an explicit time, by skipped seconds or by taps, and the results are
 * read from the item, the board and spies on the player. The tables, the clock and the double bet
 * are shared state, so the hooks set them up before a test and undo changes after it. A table
 * override therefore has to come before the item that depends on it is created.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { setupFreshRules } from '../../core/setup-rules';
import { attachDuringTest } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { BoardExtraBornController } from './board-extra-born-controller';
import { BoardFuncHelper } from './board-func-helper';
import { dropItem } from './drag-items';
import { BornActionResult, BoxItemState, ExtraBornType, ItemState, ItemType } from './item-define';
import { ItemFactory } from './item-factory';
import { startOpeningBox } from './operate-items';
import { cards, player } from './ports';
import { BoxProduceItem, ProduceItem } from './produce-item';
import {
  checkCardDraw,
  isCardBox,
  itemBorn,
  replaceBoxWithChosenItem,
  takeCardFromBox,
} from './use-items';

/**
 * Time of the game's clock, in seconds, when a test begins. Expected round ends are compared
 * relative to it.
 */
const START = 1_700_000_000;

beforeEach(() => {
  useSmallTables();
  setHost(new NodeHost());
  setupFreshRules([], START);
});
afterEach(() => {
  vi.restoreAllMocks();
  // The double bet is a switch and not a mock, so restoring the mocks would leave it on for the
  // next test.
  BoardFuncHelper.applyDoubleBet(false);
});

/**
 * Creates an item outside any board. It throws for an id that isn't a producer, so that a mistake
 * in a test's table fails here and not in a later expectation.
 */
const producer = (itemId: string): ProduceItem => {
  const item = ItemFactory.createItem(itemId);
  if (!(item instanceof ProduceItem)) throw new Error(`${itemId} produces nothing`);
  return item;
};

describe('a refill', () => {
  /**
   * The columns after the title: seconds since the start, expected number of products, and seconds
   * left in the round.
   */
  test.each([
    ['in one round', 100, 2, 100],
    ['until it is full', 1000, 4, 0],
    ['in part of a round', 99, 0, 1],
  ])('fills a store %s', (_, seconds, stored, left) => {
    // With this state the tree begins with an empty store and a running round of 100 seconds. Each
    // round adds 2 products, up to 4.
    useSmallTables({ tree2: { mergeState: 0 } });
    const tree = producer('tree2');
    // Both calls are needed: `advanceTo` fills the rounds due at its argument, but
    // `curRoundCdTime` reads the clock. With the clock still at the start, the first row would see
    // 200 seconds left instead of 100.
    TickManager.syncTimestamp(START + seconds);
    tree.advanceTo(START + seconds);
    expect([tree.produceCount, tree.curRoundCdTime]).toEqual([stored, left]);
  });

  test('takes longer with each round of the day, and none is lost while nobody looks', () => {
    useSmallTables({ tree2: { mergeState: 0, outPut: 1, storeNum: 3, cdupTime: 50 } });
    const [patient, away] = [producer('tree2'), producer('tree2')];
    // One tree is advanced every second and the other just once, and both must end up equal. This
    // works because the next round is counted from the end of the previous one, not from the
    // moment of the call.
    for (let second = 0; second <= 400; second++) patient.advanceTo(START + second);
    away.advanceTo(START + 400);
    // The rounds take 100, 150 and 200 seconds.
    for (const tree of [patient, away]) {
      // Rounds end at 100 and 250 seconds, which gives 2 products. The third would end at 250 +
      // 200 = 450.
      expect([tree.produceCount, tree.endCoolTimestamp - START]).toEqual([2, 450]);
    }
  });

  test('can be skipped: whole rounds fill the store at once, and the rest shortens the current round', () => {
    useSmallTables({ tree2: { mergeState: 0, storeNum: 3 } });
    const tree = producer('tree2');
    // The 250 seconds complete two rounds of 100, which gives 4 products. The remaining 50 shorten
    // the current round from 100 to 50.
    tree.speedUp(250);
    expect([tree.produceCount, tree.curRoundCdTime]).toEqual([4, 50]);
    tree.speedUp(50);
    expect([tree.produceCount, tree.isRefilling]).toEqual([6, false]);
    // The store is full and no round is running, so the skipped time is lost and the count stays
    // at the capacity of 6.
    tree.speedUp(50);
    expect(tree.produceCount).toBe(6);
  });

  test('that is running keeps its remaining time when whole rounds are skipped, even though each takes longer', () => {
    useSmallTables({ tree2: { mergeState: 0, storeNum: 3, cdupTime: 50 } });
    const tree = producer('tree2');
    // The first skipped round costs 100 seconds and the second 150, because each filled round
    // lengthens the next. Nothing is left over, so the end of the current round doesn't move and
    // its 100 seconds remain.
    tree.speedUp(100 + 150);
    expect([tree.produceCount, tree.curRoundCdTime]).toEqual([4, 100]);
  });
});

// Saved items outlive the table they were created with, so they must cope with a row whose
// capacity has grown, shrunk or dropped to zero.
describe('a changed table', () => {
  /** Saves the item, and loads it after the columns of its table row have changed. */
  const reopen = (item: ProduceItem, columns: object) => {
    useSmallTables({ [item.itemId]: columns });
    const opened = ItemFactory.restoreItem(item.serialization()) as ProduceItem;
    // Loading only copies the saved fields. This call is what notices new room in the store and
    // starts a round.
    opened.advanceTo(TickManager.timestamp);
    return opened;
  };

  test('lets a producer start a round if its store has become larger', () => {
    // The tree was saved full with 4 products. Three rounds of 2 raise its capacity to 6, so a
    // round starts.
    const tree = reopen(producer('tree2'), { storeNum: 3 });
    expect([tree.produceCount, tree.isRefilling]).toEqual([4, true]);
    tree.minusProduceCount(4);
    // Under a row with no output the capacity is 0, yet the round that is already running must be
    // kept, so that the empty tree still waits for a refill once the row is back to normal.
    const frozen = reopen(tree, { outPut: 0 });
    expect(reopen(frozen, {}).isWaitingForRefill).toBe(true);
  });

  test.each(['tree2', 'box1', 'bag1'])("that is wrong for a day doesn't empty %s", (itemId) => {
    const full = producer(itemId);
    // A box has no running round until it is opened, and without one `speedUp` would fill nothing.
    if (full instanceof BoxProduceItem) full.unlock();
    full.speedUp(1e5);
    const { produceCount } = full;
    const wrong = reopen(full, { outPut: 0, storeNum: 0 });
    expect(reopen(wrong, {}).produceCount).toBe(produceCount);
    // An earlier release saved such a producer with an empty store. It has to recover, too.
    wrong.produceCount = 0;
    const healed = reopen(wrong, {});
    // There are two ways to recover: the tree starts a new round, while the box and the bag, which
    // are filled only once, get a full store when they are loaded.
    expect(healed.canProduce || healed.isRefilling).toBe(true);
  });
});

describe('a tap', () => {
  // Puts the item at 3,3 on a new board and taps it once. Tests that need a second tap use the
  // returned board.
  const tap = (itemId: string, others: Readonly<Record<string, string>> = {}) => {
    const board = boardWith({ '3,3': itemId, ...others });
    return { board, result: itemBorn(board, cell(board, '3,3')) };
  };

  test('costs energy and store, and puts the product next to the producer', () => {
    const spendEnergy = vi.spyOn(player, 'spendEnergy');
    const { board, result } = tap('tree2');
    expect(spendEnergy.mock.calls).toEqual([[1]]);
    expect(itemsOn(board)).toEqual({ '3,3': 'tree2', '3,2': result.bornItem?.itemId });
    // The product must leave the store before `recover` is called. A store that still counted as
    // full would start no round.
    expect(cell(board, '3,3').item).toMatchObject({ produceCount: 3, isRefilling: true });
  });

  test('with the double bet gives the next item of the chain for twice the energy and store, if there is a next one', () => {
    BoardFuncHelper.applyDoubleBet(true);
    const spendEnergy = vi.spyOn(player, 'spendEnergy');
    // With a single entry the product doesn't depend on the producer's random seed.
    useSmallTables({ tree2: { createData: ['wood3_1_0'] } });
    const double = tap('tree2');
    expect(double.result.bornItem?.itemId).toBe('wood4');
    expect(cell(double.board, '3,3').item).toMatchObject({ produceCount: 2 });
    useSmallTables({ tree2: { createData: ['wood9_1_0'] } });
    const { board, result } = tap('tree2');
    expect(result.bornItem?.itemId).toBe('wood9');
    expect(cell(board, '3,3').item).toMatchObject({ produceCount: 3 });
    // The wood4 costs 2 energy and 2 of the 4 products in store. The wood9 has no next item, so it
    // is given as it is, for 1 of each.
    expect(spendEnergy.mock.calls).toEqual([[2], [1]]);
    // Boxes and bags cost no energy, so the double bet doesn't apply to them.
    expect(tap('bag1').result.bornItem?.itemId).toBe('star1');
  });

  // The columns after the title: item, player's energy, changed table columns, and expected
  // result. The second row has neither store nor energy and must report the store, which is
  // checked first. The fourth has enough energy, but nothing may be spent because no product could
  // be picked.
  test.each([
    ['goods', 'wood1', 9, {}, BornActionResult.Failure],
    ['an empty producer', 'tree2', 0, { mergeState: 0 }, BornActionResult.ItemNoStore],
    ['a producer without energy', 'tree2', 0, {}, BornActionResult.EnergyNotEnough],
    ['a producer of nothing', 'tree2', 9, { createData: ['none_1_0'] }, BornActionResult.Failure],
    ['a resource of no kind', 'star1', 9, { useRestype: 9 }, BornActionResult.ActivityOffline],
  ])('on %s changes nothing', (_, itemId, energy, columns, expected) => {
    useSmallTables({ [itemId]: columns });
    vi.spyOn(player, 'energy').mockReturnValue(energy);
    const spendEnergy = vi.spyOn(player, 'spendEnergy');
    const { board, result } = tap(itemId);
    expect(result.actionResult).toBe(expected);
    expect(spendEnergy).not.toHaveBeenCalled();
    expect(itemsOn(board)).toEqual({ '3,3': itemId });
  });

  test.each(['tree2', 'star1', 'bag1'])('never uses %s while it is sealed', (itemId) => {
    const board = boardWith({ '3,3': itemId });
    cell(board, '3,3').item!.state = ItemState.Sealed;
    expect(itemBorn(board, cell(board, '3,3')).actionResult).toBe(BornActionResult.Failure);
    expect(itemsOn(board)).toEqual({ '3,3': itemId });
  });

  test('collects a resource', () => {
    const collect = vi.spyOn(player, 'collect');
    const { board } = tap('star1');
    expect(collect.mock.calls).toEqual([[0, 3, cell(board, '3,3')]]);
    expect(itemsOn(board)).toEqual({});
  });

  test('for the last product removes the producer, and frees its cell', () => {
    const { board, result } = tap('bag1');
    expect(result.disappear).toBe(false);
    expect(itemBorn(board, cell(board, '3,3')).disappear).toBe(true);
    // The bag is removed before its last product is placed, so the second star gets the bag's own
    // cell.
    expect(itemsOn(board)).toEqual({ '3,2': 'star1', '3,3': 'star1' });
    // The stump leaves an item behind. It is placed before the product and takes the freed cell,
    // so the product goes next to it.
    expect(itemsOn(tap('stump1').board)).toEqual({ '3,2': 'wood1', '3,3': 'wood4' });
  });
});

test('extra items of live events go to a free cell, or wait if there is none', () => {
  const board = boardWith({ '3,3': 'tree2' });
  // Fills every cell but the first, and `??=` keeps the tree. So there is room for exactly one
  // item.
  for (const grid of board.gameBoard.boardGrids.slice(1)) {
    grid.item ??= ItemFactory.createItem('wood9');
  }
  const kept = vi.spyOn(player, 'keepForLater').mockReturnValue();
  attachDuringTest(BoardExtraBornController.extraBornEvents, (_, result) => {
    // Events run before anything is placed, so an event can still replace the product itself.
    result.bornItem = ItemFactory.createItem('bottle1');
    return [{ type: ExtraBornType.NICE, itemIds: ['star1', 'nothing'] }];
  });
  const { puts } = itemBorn(board, cell(board, '3,3'));
  expect(itemsOn(board)['0,0']).toBe('bottle1');
  expect(kept.mock.calls).toEqual([['star1']]);
  // The product takes the last free cell, and the star has no cell because it is kept for later.
  // The unknown id creates no item and leaves no entry.
  expect(puts.map(({ putGrid, type }) => [putGrid?.vector, type])).toEqual([
    [{ x: 0, y: 0 }, ''],
    [undefined, 'extra_born'],
  ]);
  const { actionResult } = itemBorn(board, cell(board, '3,3'));
  expect(actionResult).toBe(BornActionResult.BoardFull);
});

test('a box is opened, emptied and removed, and only one box can be opening', () => {
  const board = boardWith({ '0,0': 'box1', '5,5': 'box1' });
  const [first, second] = [cell(board, '0,0'), cell(board, '5,5')];
  const box = first.item as BoxProduceItem;
  // A tap on a locked box only reports that it can be opened. The opening itself is started by
  // `startOpeningBox`.
  expect(itemBorn(board, first)).toMatchObject({ unlockBox: true });
  expect(startOpeningBox(board, first)).toMatchObject({ isUnlocking: true });
  expect(startOpeningBox(board, second)).toEqual({ isUnlocking: false, other: first });
  expect(itemBorn(board, first).actionResult).toBe(BornActionResult.BoxIsUnlocking);
  box.advanceTo(START + 60);
  expect(box.unlockState).toBe(BoxItemState.Unlock);
  expect([1, 2, 3].map(() => itemBorn(board, first).disappear)).toEqual([false, false, true]);
  // The ids are sorted because it doesn't matter here which cells the items landed in. The
  // remaining box is the second one, which was never opened.
  expect(Object.values(itemsOn(board)).sort()).toEqual(['box1', 'wood3', 'wood3', 'wood3']);
});

test('the item chosen from a box replaces the box', () => {
  const board = boardWith({ '3,3': 'choice1' });
  // An unknown id must leave the box in place, otherwise the next call would have nothing to
  // replace.
  expect(replaceBoxWithChosenItem(board, cell(board, '3,3'), 'nothing').actionResult).toBe(
    BornActionResult.Failure,
  );
  expect(replaceBoxWithChosenItem(board, cell(board, '3,3'), 'tree2').disappear).toBe(true);
  expect(itemsOn(board)).toEqual({ '3,3': 'tree2' });
});

test('a card box disappears when its card is credited, even if it was moved before', () => {
  const board = boardWith({ '3,3': 'cards1' });
  const { item: box } = cell(board, '3,3');
  if (!isCardBox(box)) throw new Error('No card box');
  expect(checkCardDraw(box)).toBe(BornActionResult.CardLevelNotEnough);
  vi.spyOn(cards, 'levelOk').mockReturnValue(true);
  expect(checkCardDraw(box)).toBe(BornActionResult.Success);
  expect(itemBorn(board, cell(board, '3,3')).actionResult).toBe(BornActionResult.Failure);

  const takeCard = vi.spyOn(cards, 'takeCard');
  dropItem(board, cell(board, '3,3'), cell(board, '6,8'));
  // The box is found by the item itself and not by the cell where the draw began, so its new cell
  // is returned.
  expect(takeCardFromBox(board, box, 'cat')).toBe(cell(board, '6,8'));
  expect(itemsOn(board)).toEqual({});
  // A box that isn't on the board any more, for example in the warehouse, keeps its card.
  expect(takeCardFromBox(board, box, 'cat')).toBeNull();
  expect(takeCard.mock.calls).toEqual([['cat']]);
});

test('the card box of a season reports when the season is over', () => {
  useSmallTables({ cards1: { isCreator: ItemType.MatchCardBox } });
  const box = producer('cards1');
  // The card level is sufficient, so the result can come only from the season.
  vi.spyOn(cards, 'levelOk').mockReturnValue(true);
  expect(isCardBox(box) && checkCardDraw(box)).toBe(BornActionResult.ActivityOffline);
});
