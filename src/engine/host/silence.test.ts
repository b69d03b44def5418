import { expect, it, onTestFinished, vi } from 'vitest';
import { SilenceTimeout } from './silence';

it('ends a request for which nothing comes, unless those in front of it still get their replies', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const over: string[] = [];
  const [, large, behind] = ['lost', 'large', 'behind'].map(
    (name) => new SilenceTimeout(15, () => over.push(name)),
  );
  for (let part = 0; part < 3; part++) {
    vi.advanceTimersByTime(10_000);
    large?.noteArrival();
  }
  expect(over).toEqual(['lost']);
  large?.stop();
  vi.advanceTimersByTime(14_000);
  behind?.noteArrival();
  vi.advanceTimersByTime(14_000);
  expect(over).toEqual(['lost']);
  vi.advanceTimersByTime(2_000);
  expect(over).toEqual(['lost', 'behind']);
});
