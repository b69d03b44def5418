import { expect, it } from 'vitest';
import { readTime } from './test-actions';

it.each([
  ['2024.2.29.8.30', new Date(2024, 1, 29, 8, 30).getTime() / 1000],
  ['2024.2.29', null],
  ['2023.2.29.8.30', null],
  ['2024.2.29.8.75', null],
  ['2024.2.29.8.soon', null],
])('sets the clock to %s only when there is such a time', (text, seconds) => {
  expect(readTime(text)).toBe(seconds);
});
