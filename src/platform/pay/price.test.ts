/*
 * Pins how prices in yuan become text.
 */
import { expect, test } from 'vitest';
import { formatPrice } from './price';

test('shows prices exact to the fen', () => {
  // 0.1 + 0.2 is slightly above 0.3, but `toFen` rounds it to 30.
  expect([6, 6.48, 0.1 + 0.2].map(formatPrice)).toEqual(['￥6', '￥6.48', '￥0.30']);
});
