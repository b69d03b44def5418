import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { useTunables } from '../../../tests/support/tunables';
import { attachDuringTest } from '../../core/stub-port';
import { random } from '../../engine';
import type { BoardData } from './board-data';
import { dropItem, predictDragResult } from './drag-items';
import { BoardType } from './game-board-define';
import { DragResult, ItemState } from './item-define';
import { boardHooks, guideState, orders, player } from './ports';
import { type BoxProduceItem, ProduceItem } from './produce-item';
import { itemBorn } from './use-items';

beforeEach(() => useSmallTables());
afterEach(() => vi.restoreAllMocks());

const { Normal, Invisible, Sealed } = ItemState;

test.each([
  ['an equal item', 'wood1', 'wood1', Normal, DragResult.Merge],
  ['an equal item that is sealed', 'wood1', 'wood1', Sealed, DragResult.Merge],
  ['an equal item that is covered', 'wood1', 'wood1', Invisible, DragResult.Reset],
  ['another item', 'wood1', 'wood2', Normal, DragResult.Switch],
  ['another item that is sealed', 'wood1', 'wood2', Sealed, DragResult.Reset],
  ['the top of its chain', 'wood9', 'wood9', Normal, DragResult.Switch],
  ['equal boxes', 'box1', 'box1', Normal, DragResult.Merge],
  ['a machine', 'wood1', 'oven1', Normal, DragResult.Reset],
  ['wand on goods', 'wand1', 'wood3', Normal, DragResult.Universal],
  ['wand on sealed goods', 'wand1', 'wood3', Sealed, DragResult.Universal],
  ['wand on the top', 'wand1', 'wood9', Normal, DragResult.Switch],
  ['wand on a producer', 'wand1', 'tree2', Normal, DragResult.Switch],
  ['saw on goods', 'saw1', 'wood2', Normal, DragResult.Slice],
  ['saw on the first of a chain', 'saw1', 'wood1', Normal, DragResult.Switch],
  ['saw on sealed goods', 'saw1', 'wood2', Sealed, DragResult.Reset],
  ['hourglass on a full producer', 'glass1', 'tree2', Normal, DragResult.Switch],
  ['an item that the juicer takes', 'wood5', 'juicer1', Normal, DragResult.Process],
  ["an item that the juicer doesn't take", 'wood4', 'juicer1', Normal, DragResult.Switch],
])('predicts a drop: %s', (_, dragged, target, state, expected) => {
  const board = boardWith({ '0,0': dragged, '1,0': target });
  cell(board, '1,0').item!.state = state;
  expect(predictDragResult(cell(board, '0,0'), cell(board, '1,0'))).toBe(expected);
});

test.each([
  ['a half-empty box onto a full one', '0,0', '1,0'],
  ['a full box onto a half-empty one', '1,0', '0,0'],
])(
  'a drop of %s swaps them, because a merge would lose the items that are left in the opened box',
  (_, from, to) => {
    const board = boardWith({ '0,0': 'box1', '1,0': 'box1' });
    const used = cell(board, '0,0').item as BoxProduceItem;
    used.unlock();
    used.speedUp(1e5);
    itemBorn(board, cell(board, '0,0'));
    expect(used.isPartlyEmptied).toBe(true);
    expect(predictDragResult(cell(board, from), cell(board, to))).toBe(DragResult.Switch);
  },
);

describe('a drop', () => {
  const drop = (
    items: Readonly<Record<string, string>>,
    prepare = (_: ProduceItem): void => {},
  ) => {
    const board = boardWith(items);
    const { item } = cell(board, '1,0');
    if (item instanceof ProduceItem) prepare(item);
    return { board, item, result: dropItem(board, cell(board, '0,0'), cell(board, '1,0')) };
  };

  test('swaps two items, or moves one item to an empty cell', () => {
    expect(itemsOn(drop({ '0,0': 'wood1', '1,0': 'tree2' }).board)).toEqual({
      '0,0': 'tree2',
      '1,0': 'wood1',
    });
    expect(itemsOn(drop({ '0,0': 'wood1' }).board)).toEqual({ '1,0': 'wood1' });
  });

  test('of a saw cuts an item into the two that it was made of', () => {
    const { board } = drop({ '0,0': 'saw1', '1,0': 'wood3', '5,5': 'star1' });
    expect(itemsOn(board)).toEqual({ '0,0': 'wood2', '1,0': 'wood2', '5,5': 'star1' });
  });

  test("of an hourglass shortens a producer's refill", () => {
    const { board, item } = drop({ '0,0': 'glass1', '1,0': 'tree2' }, (tree) => {
      tree.minusProduceCount(4);
      tree.recover();
    });
    expect(itemsOn(board)).toEqual({ '1,0': 'tree2' });
    // A refill takes 100 s, and the hourglass skips 150 s. So one refill is complete, and the next
    // one needs another 50 s.
    expect(item).toMatchObject({ produceCount: 2, curRoundCdTime: 50 });
  });

  test('on a juicer puts its products into free cells', () => {
    const { board, result } = drop({ '0,0': 'wood5', '1,0': 'juicer1' });
    expect(itemsOn(board)).toEqual({ '0,0': 'star1', '1,0': 'juicer1', '2,0': 'star2' });
    expect(result).toMatchObject({ kind: DragResult.Process, puts: [{}, {}] });
  });
});

describe('a merge', () => {
  const merge = (item: string, type: BoardData['boardType'] = BoardType.MAIN, others = {}) => {
    const board = boardWith({ '0,0': item, '1,0': item, ...others }, type);
    const result = dropItem(board, cell(board, '0,0'), cell(board, '1,0'));
    if (result.kind !== DragResult.Merge) throw new Error('The drop was not a merge.');
    return result.merge;
  };

  test('uncovers the items next to it, but not those at its corners', () => {
    const board = boardWith({ '2,2': 'wood1', '3,3': 'wood1', '3,4': 'star1', '4,4': 'star2' });
    for (const place of ['3,4', '4,4']) cell(board, place).item!.state = Invisible;
    cell(board, '3,3').item!.state = Sealed;
    dropItem(board, cell(board, '2,2'), cell(board, '3,3'));
    expect(['3,3', '3,4', '4,4'].map((place) => cell(board, place).item!.state)).toEqual([
      Normal,
      Sealed,
      Invisible,
    ]);
  });

  test.each([
    ['a high item', 'wood7', BoardType.MAIN, '10225'],
    ['a lower item', 'wood6', BoardType.MAIN, undefined],
    ['a high item on another board', 'wood7', BoardType.CHEF, undefined],
    ['the little board', 'moon1', BoardType.AUTUMN, 'star1'],
  ] as const)('to %s gives the expected gift', (_, item, type, gift) => {
    vi.spyOn(random, 'next').mockReturnValue(0.49);
    const { board, gift: put } = merge(item, type);
    expect(put?.item.itemId).toBe(gift);
    expect(itemsOn(board)['0,0']).toBe(gift);
  });

  test('gives a bubble by chance, but not to beginners', () => {
    useSmallTables({ wood5: { bubbleProb: 10 } });
    useTunables({
      wantedBubbleChance: 50,
      bubbleChanceIfAboveOwned: 10,
      bubbleChanceIfNextIsWanted: 20,
      bubbleChancePerLevel: 2,
      bubbleChancePerOrder: 2,
      bubbleChanceIfOwned: -30,
    });
    const level = vi.spyOn(player, 'level').mockReturnValue(4);
    // The chance of a bubble for "wood5" is 30%: 10 from its table row, 10 for its level (2 × 5),
    // and 10 because the board has no item of the chain at this level or higher. But players below
    // level 5 get no bubbles.
    const draw = vi.spyOn(random, 'next').mockReturnValue(0.29);
    expect(merge('wood4').bubble).toBeNull();
    level.mockReturnValue(5);
    expect(merge('wood4').bubble?.item.itemId).toBe('wood1');
    draw.mockReturnValue(0.31);
    expect(merge('wood4').bubble).toBeNull();
    // The chance is 54%: 30 as before, 20 because an order wants the next item of the chain, and 2
    // for each wanted item of the chain.
    vi.spyOn(orders, 'getAllNeedItemIds').mockReturnValue(['wood6', 'wood1', 'star1']);
    draw.mockReturnValue(0.53);
    expect(merge('wood4').bubble).not.toBeNull();
    // The chance is only 14%: 54 as before, minus 30 because the board already has the item, and
    // minus the 10 for a board without an item of this level or higher.
    expect(merge('wood4', BoardType.MAIN, { '5,5': 'wood5' }).bubble).toBeNull();
  });

  test('offers an item that an order wants in a smart bubble, but never the same item twice in a row', () => {
    useSmallTables({ wood3: { bubbleProb: 5 }, star3: { bubbleProb: 5 } });
    vi.spyOn(player, 'level').mockReturnValue(9);
    vi.spyOn(random, 'next').mockReturnValue(0.1);
    const wanted = vi.spyOn(orders, 'getAllNeedItemIds').mockReturnValue(['wood9', 'wood3']);
    const smart = { smart: true, item: { itemId: 'wood3' } };
    expect(merge('wood1').bubble).toMatchObject(smart);
    expect(merge('wood1').bubble).toBeNull();
    wanted.mockReturnValue(['star3', 'wood3']);
    expect(merge('wood1').bubble).toMatchObject({ smart: true, item: { itemId: 'star3' } });
    expect(merge('wood1').bubble).toMatchObject(smart);
    wanted.mockReturnValue(['star3']);
    expect(merge('wood1', BoardType.MAIN, { '5,5': 'star3' }).bubble).toBeNull();
  });

  test('gives no gift, bubble or payload while a guide runs', () => {
    vi.spyOn(guideState, 'isExecuting').mockReturnValue(true);
    const merging = vi.fn();
    attachDuringTest(boardHooks.merging, merging);
    expect(merge('wood7')).toMatchObject({ gift: null, bubble: null });
    expect(merging).not.toHaveBeenCalled();
  });
});
