/*
 * Checks which cells hints and guides choose, using small item tables and boards with a few items.
 * The tables, host and rules are set up again before each test, so a changed item or stubbed order
 * list is prepared per case.
 */
import { beforeEach, expect, test } from 'vitest';
import { boardWith, cell, useSmallTables } from '../../../tests/support/small-tables';
import { setupFreshRules } from '../../core/setup-rules';
import { stubSlot } from '../../core/stub-port';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { ItemState } from '../model/item-define';
import { orders } from '../model/ports';
import { findGuideGrids, findGuideProduceGrids, suggestProducersToTap } from './board-queries';

beforeEach(() => {
  useSmallTables({ tree3: { createData: ['star1_1_0'] } });
  setHost(new NodeHost());
  setupFreshRules([]);
});

// The board holds wood4. An order for wood3 is therefore lacking and leaves only tree2, while
// wood4 is already there and saw1 has no producer here, so both fall back to the full list.
test.each([
  ['a producer of what an order lacks', ['wood3'], ['tree2']],
  ['any producer if the board has all wanted items', ['wood4'], ['tree3', 'tree2']],
  ['any producer if none makes a wanted item', ['saw1'], ['tree3', 'tree2']],
])('a hint points at %s', (_, wanted, expected) => {
  stubSlot(orders, { getAllNeedItemIds: () => wanted });
  const board = boardWith({ '1,1': 'tree3', '2,2': 'tree2', '3,3': 'wood4' });
  expect(suggestProducersToTap(board).map(({ item }) => item?.itemId)).toEqual(expected);
  // The guide picks one producer at random, so the test can only require that it is among the
  // expected ones.
  expect(expected).toContain(findGuideProduceGrids(board)[0]?.item?.itemId);
});

// Sorting puts the sealed item behind both movable ones. It becomes the last partner, and '3,3' is
// passed over.
test('a hint to merge leads to the sealed item, because the merge frees it', () => {
  const board = boardWith({ '1,1': 'wood1', '2,2': 'wood1', '3,3': 'wood1' });
  Object.assign(cell(board, '2,2').item ?? {}, { state: ItemState.Sealed });
  expect(findGuideGrids(board)).toEqual([cell(board, '1,1'), cell(board, '2,2')]);
});
