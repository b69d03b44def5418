/*
 * Checks that shortened numbers are rounded down, and that a decimal appears only where four
 * digits fit.
 */
import { expect, test, vi } from 'vitest';
import { i18nManager } from '../../core/i18n-manager';
import { shortNumber } from './counter-faces';

test.each([
  [9999, 4, '9999'],
  [12_345, 4, '1.2 number_large'],
  [345_678, 4, '34 number_large'],
  [1234, 3, '1 number_thousands'],
])(
  '%i is shortened if necessary, so that it fits into the width of %i digits',
  (value, digits, text) => {
    // Returns number and key together, so no case depends on translated texts.
    vi.spyOn(i18nManager, 'getLabel').mockImplementation((key, params) => `${params} ${key}`);
    expect(shortNumber(value, digits)).toBe(text);
  },
);
