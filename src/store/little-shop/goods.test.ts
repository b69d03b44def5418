/*
 * Checks how a chain of goods is filled up to six entries from tables of different lengths.
 */
import { expect, test } from 'vitest';
import { UnlimitedGiftModel } from '../../config/models';
import { fillChain } from './goods';

test.each([
  ['begins with the table', 12, -1, [], '0 1 2 3 4 5'],
  ['loops from the marked row', 12, 3, [9], '9 10 11 3 4 5'],
  ['loops from the eleventh without a mark', 12, -1, [9], '9 10 11 10 11 10'],
  ['repeats a short table', 2, -1, [], '0 1 0 1 0 1'],
  ['is empty without rows', 0, -1, [], ''],
])('the chain %s', (_, length, mark, start: number[], expected) => {
  // Ids equal row indexes, and mark -1 marks no row. From 9 in 12 unmarked rows, the chain reaches
  // 11 and returns to 10.
  UnlimitedGiftModel.replaceModels(
    Array.from({ length }, (_, row) => ({ id: String(row), bonusLoop: Number(row === mark) })),
  );
  const chain = fillChain(start.flatMap((row) => UnlimitedGiftModel.getModelByIndex(row) ?? []));
  expect(chain.map(({ id }) => id).join(' ')).toBe(expected);
});
