/*
 * Checks the league's zones in the highest, lowest and two middle grades.
 */
import { expect, test } from 'vitest';
import { gradeChangeOf } from './league-rules';

test.each([
  [1, '^^^^^^======'],
  [2, '^^^======vvv'],
  [9, '^^^======vvv'],
  [10, '======vvvvvv'],
])(
  'in grade %i, places 1 to 12 move up (^), stay (=) or move down (v) like this: %s',
  (grade, zones) => {
    // Adding 1 turns −1, 0 and 1 into indexes of 'v=^'.
    const signs = [...zones].map((_, index) => 'v=^'[gradeChangeOf(grade, index + 1) + 1]);
    expect(signs.join('')).toBe(zones);
  },
);
