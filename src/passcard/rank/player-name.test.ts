/*
 * Checks that unusual names are cleaned, shortened or replaced.
 */
import { expect, test } from 'vitest';
import { nameOf } from './player-name';

// Of 500 cats, 11 stay before the ellipsis, which makes 12 characters.
test.each([
  ['一只橘猫👩\u200d🍳', '一只橘猫👩\u200d🍳'],
  ['two\nlines\u2028', 'twolines'],
  ['\u202ereversed', 'reversed'],
  [`a${'\u0301'.repeat(40)}`, 'a\u0301\u0301'],
  ['🐱'.repeat(500), `${'🐱'.repeat(11)}…`],
  [' \u200b\t', expect.stringMatching(/\D6789$/)],
])('the name %j is shown on one short line', (nickName, shown) => {
  expect(nameOf({ nickName, userId: '123456789' })).toEqual(shown);
});
