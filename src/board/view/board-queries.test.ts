import { beforeEach, expect, test } from 'vitest';
import { boardWith, useSmallTables } from '../../../tests/support/small-tables';
import { startRules } from '../../core/start-rules';
import { stubSlot } from '../../core/stub-port';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { orders } from '../model/ports';
import { findGuideProduceGrids, findTapGrids } from './board-queries';

beforeEach(() => {
  useSmallTables({ tree3: { createData: ['star1_1_0'] } });
  setHost(new NodeHost());
  startRules([]);
});

test.each([
  ['makes what an order lacks', ['wood3'], ['tree2']],
  ['there is, when all that is wanted lies there', ['wood4'], ['tree3', 'tree2']],
  ['there is, when none makes what is wanted', ['saw1'], ['tree3', 'tree2']],
])('a hint points at the producer that %s', (_, wanted, expected) => {
  stubSlot(orders, { getAllNeedItemIds: () => wanted });
  const board = boardWith({ '1,1': 'tree3', '2,2': 'tree2', '3,3': 'wood4' });
  expect(findTapGrids(board).map(({ item }) => item?.itemId)).toEqual(expected);
  expect(expected).toContain(findGuideProduceGrids(board)[0]?.item?.itemId);
});
