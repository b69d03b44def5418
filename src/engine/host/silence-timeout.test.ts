import { expect, it, onTestFinished, vi } from 'vitest';
import { SilenceTimeout } from './silence-timeout';

it('ends a request that gets no data, unless older requests still get some', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const over: string[] = [];
  const [, large, behind] = ['lost', 'large', 'behind'].map(
    (name) => new SilenceTimeout(15, () => over.push(name)),
  );
  for (let part = 0; part < 3; part++) {
    vi.advanceTimersByTime(10_000);
    large?.extendThisAndNewer();
  }
  expect(over).toEqual(['lost']);
  large?.stop();
  vi.advanceTimersByTime(14_000);
  behind?.extendThisAndNewer();
  vi.advanceTimersByTime(14_000);
  expect(over).toEqual(['lost']);
  vi.advanceTimersByTime(2_000);
  expect(over).toEqual(['lost', 'behind']);
});
