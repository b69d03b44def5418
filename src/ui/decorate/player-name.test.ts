/*
 * Checks how names are cleaned and shortened, and what guests are called.
 */
import { expect, test } from 'vitest';
import { displayNameOf } from './player-name';

const family = '👩\u200d👩\u200d👧\u200d👦';
const england = '\u{1f3f4}\u{e0067}\u{e0062}\u{e0065}\u{e006e}\u{e0067}\u{e007f}';
/**
 * `\D` makes sure that exactly the last four digits of the id follow the label.
 */
const guest = expect.stringMatching(/\D6789$/);

// Eighteen Latin characters are 10.8 wide. The nineteenth would leave no room for the ellipsis, so
// the cut comes before it.
test.each([
  ['一只橘猫👩\u200d🍳', '一只橘猫👩\u200d🍳'],
  ['two\nlines\u2028', 'twolines'],
  ['\u202ereversed', 'reversed'],
  [`a${'\u0301'.repeat(40)}`, 'a\u0301\u0301'],
  ['🐱'.repeat(500), `${'🐱'.repeat(11)}…`],
  ['Alexander_the_5th', 'Alexander_the_5th'],
  ['Alexander_the_5th_of_Osmanthus', 'Alexander_the_5th_…'],
  [family.repeat(20), `${family.repeat(11)}…`],
  ['👍🏽🇨🇳1\ufe0f\u20e3❤\ufe0f'.repeat(3), '👍🏽🇨🇳1\ufe0f\u20e3❤\ufe0f'.repeat(3)],
  [england, england],
  [' \u200b\t', guest],
  ['\u3164\u2800\u200d', guest],
])('the name %j is shown on one short line', (nickName, shown) => {
  expect(displayNameOf({ nickName, userId: '123456789' })).toEqual(shown);
});
