import { expect, test, vi } from 'vitest';
import { i18nManager } from '../../core/i18n-manager';
import type { Label } from '../../engine';
import { NumberFace } from './counter-faces';

test.each([
  [9999, 4, '9999'],
  [12_345, 4, '1.2 number_large'],
  [345_678, 4, '34 number_large'],
  [1234, 3, '1 number_thousands'],
])('%i is written so that it fits where %i digits do', (value, digits, text) => {
  vi.spyOn(i18nManager, 'getLabel').mockImplementation((key, params) => `${params} ${key}`);
  const label = { string: '' } as Label;
  new NumberFace(label, value, digits);
  expect(label.string).toBe(text);
});
