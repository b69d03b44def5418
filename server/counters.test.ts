/*
 * Counts the writes that reach an in-memory database while many callers ask for numbers at once,
 * then makes the writes fail and starts again on the same data.
 */
import { expect, test } from 'vitest';
import { MemoryDatabase } from '../tools/bot/memory-database';
import { Counters } from './counters';
import { Store } from './store/store';

test('counters give each of many callers a number of its own in a few writes, even after a full disk and a restart', async () => {
  const database = new MemoryDatabase(new Map());
  // Bound before the method is replaced, because the replacement would otherwise call itself.
  const write = database.write.bind(database);
  let writes = 0;
  let isFull = false;
  database.write = async (...changes) => {
    writes++;
    if (isFull) throw new Error('full');
    await write(...changes);
  };
  const start = () => new Counters(new Store(database), 'seats');
  const ask = (counters: Counters, count: number) =>
    Promise.all(
      Array.from({ length: count }, (_, index) => counters.nextNumber(`list ${index % 2}`)),
    );
  const counters = start();
  const numbers = [...(await ask(counters, 100)), ...(await ask(counters, 100))];
  expect(writes).toBeLessThan(5);
  isFull = true;
  await expect(ask(counters, 10)).rejects.toThrow('full');
  isFull = false;
  numbers.push(...(await ask(start(), 100)));
  // Two counters share the 300 successful requests, so each gives 0 to 149 and every number
  // appears twice. The ten failed requests leave no gap, because their counts were never stored.
  const expected = Array.from({ length: 300 }, (_, index) => Math.floor(index / 2));
  expect(numbers.sort((a, b) => a - b)).toEqual(expected);
});
