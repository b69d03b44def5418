/*
 * Runs each call once with the methods that the runtime already has, then removes these, installs
 * the game's own and compares the results. Because `addMissingMethods` skips a name that exists,
 * without the removal the test would compare the runtime with itself.
 */
import { expect, test } from 'vitest';
import { addMissingMethods } from './newer-methods';

const isOdd = (value: number) => value % 2 === 1;

/**
 * Kept as functions, so that each run looks its methods up anew. Without a comparison, an array
 * sorts 10, 9, 1 as texts into 1, 10, 9, while a typed array sorts by number.
 */
const calls: readonly (() => unknown)[] = [
  () => [0, 1, -1, -3, -4, 3, 1.7].map((index) => [5, 6, 7].at(index)),
  () => [0, -1, 9].map((index) => 'lane'.at(index)),
  () => Uint8Array.of(5, 6, 7).at(-1),
  () => [[5, 6, 7, 8].findLast(isOdd), [6].findLast(isOdd), Uint8Array.of(3, 5, 6).findLast(isOdd)],
  () => [[5, 6, 7, 8].findLastIndex(isOdd), [].findLastIndex(isOdd)],
  () => [[10, 9, 1].toSorted(), [10, 9, 1].toSorted((a, b) => a - b), [1, 2].toReversed()],
  () => Uint8Array.of(10, 9).toSorted(),
  () => [[1, 2, 3].toSpliced(1), [1, 2, 3].toSpliced(-1, 1, 4, 5), [1, 2].toSpliced(0, 0)],
  () => [[1, 2, 3].with(-1, 4), [1, 2, 3].with(0, 4)],
  () => [Object.hasOwn({ a: 1 }, 'a'), Object.hasOwn({}, 'toString')],
];

test("a browser without the newer methods gets the same results from the game's own", () => {
  const natural = calls.map((call) => call());
  const lists = ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'];
  const owners: [object, string[]][] = [
    [Array.prototype, lists],
    [Object.getPrototypeOf(Uint8Array.prototype), lists],
    [String.prototype, ['at']],
    [Object, ['hasOwn']],
  ];
  const removed = owners.flatMap(([owner, names]) =>
    names.map((name) => {
      const own = Object.getOwnPropertyDescriptor(owner, name);
      Reflect.deleteProperty(owner, name);
      return () => own && Object.defineProperty(owner, name, own);
    }),
  );
  let made: unknown[] = [];
  try {
    addMissingMethods();
    made = calls.map((call) => call());
    expect(() => [1].with(1, 2)).toThrow(RangeError);
    expect(Object.keys([1])).toEqual(['0']);
  } finally {
    for (const restore of removed) restore();
  }
  // Compared after the restoration, so that the matcher itself runs with the runtime's methods.
  expect(made).toEqual(natural);
});
