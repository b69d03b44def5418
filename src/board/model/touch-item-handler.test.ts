/*
 * Checks what two taps in a row on one cell are predicted to do, first with nothing chosen and
 * then with the cell's item chosen.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { boardWith, cell, useSmallTables } from '../../../tests/support/small-tables';
import { attachDuringTest } from '../../core/stub-port';
import { ItemState, TouchResult } from './item-define';
import { boardHooks } from './ports';
import { TouchItemHandler } from './touch-item-handler';

beforeEach(() => useSmallTables());
afterEach(() => vi.restoreAllMocks());

const { None, Select, Born, OpenChoose, CardBox, ConfirmUse } = TouchResult;
const { Normal, Invisible, Sealed } = ItemState;

test.each([
  ['a producer', 'tree2', Normal, [Select, Born]],
  ['a choice', 'choice1', Normal, [Select, OpenChoose]],
  ['a card box', 'cards1', Normal, [Select, CardBox]],
  ['a resource that an order wants', 'star1', Normal, [Select, ConfirmUse]],
  ['a sealed item', 'star1', Sealed, [Select, Select]],
  ['a covered item', 'tree2', Invisible, [None, None]],
] as const)('two taps on %s', (_, itemId, state, expected) => {
  // The hook agrees for every item, so only the item's class, state and `taskNeed` decide whether
  // `ConfirmUse` comes out.
  attachDuringTest(boardHooks.asksBeforeUse, () => true);
  const board = boardWith({ '0,0': itemId });
  const grid = cell(board, '0,0');
  Object.assign(grid.item!, { state, taskNeed: itemId === 'star1' });
  const taps = new TouchItemHandler();
  const first = taps.predictTouchResult(grid);
  // Predicting doesn't choose the item, so without this line the second call would return `Select`
  // again for the producer.
  taps.selected = grid.item;
  expect([first, taps.predictTouchResult(grid)]).toEqual(expected);
});
