/*
 * Checks how ports behave as scopes fill and empty them: hooks with many listeners, and slots
 * whose members have one owner each. Disposing a scope must take out its own values and leave
 * those of others in place.
 */
import { expect, test, vi } from 'vitest';
import { faults } from '../engine';
import { hook, overrideSlot, Scope, slot } from './port';

test('a hook calls its listeners in order, and reports one that throws without skipping the others', () => {
  const report = vi.spyOn(faults, 'report').mockReturnValue();
  const offers = hook<(level: number) => readonly string[] | null>('offers');
  const scope = new Scope();
  scope.add(offers, () => null);
  scope.add(offers, () => {
    throw new Error('broken');
  });
  scope.add(offers, (level) => [`first ${level}`]);
  scope.add(offers, () => ['second']);

  // Null and the thrown error both count as no answer, so the third listener decides and the
  // fourth isn't called.
  expect(offers.first(3)).toEqual(['first 3']);
  expect(report).toHaveBeenCalledExactlyOnceWith(new Error('broken'), 'Hook "offers"');
  scope.dispose();
  expect(offers.first(3)).toBeUndefined();
  report.mockRestore();
});

test('a slot rejects a second owner, and returns to its neutral value when the first owner ends', () => {
  const prices = slot<{ of(id: string): number; sale?: string }>('prices', { of: () => 0 });
  const [first, second] = [new Scope(), new Scope()];
  first.provide(prices, { of: () => 5 });
  expect(() => second.provide(prices, { sale: 'half', of: () => 7 })).toThrow(
    'prices.of has an owner',
  );
  // The refused call also contained `sale`, which must not have been set.
  expect([prices.of(''), prices.sale]).toEqual([5, undefined]);

  second.provide(prices, { sale: 'half' });
  first.dispose();
  expect([prices.of(''), prices.sale]).toEqual([0, 'half']);
  second.dispose();
  // `sale` has no neutral value, so its key is deleted, not set to undefined.
  expect(Object.keys(prices)).toEqual(['of']);
});

test("when an override ends, the value of an owner that has ended meanwhile doesn't come back", () => {
  const prices = slot('prices', { of: (): number => 0 });
  const scope = new Scope();
  scope.provide(prices, { of: () => 5 });
  const restore = overrideSlot(prices, { of: () => 9 });
  // The layers for `of` were 0, 5 and 9. This removes the 5 beneath the override, so restoring
  // falls back to 0.
  scope.dispose();
  expect(prices.of()).toBe(9);
  restore();
  expect(prices.of()).toBe(0);
});
