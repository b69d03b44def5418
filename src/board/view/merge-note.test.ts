/*
 * Records which sounds merges request, as note numbers from 1, first in a quick streak and then
 * far apart; both phases share the module's streak state.
 */
import { expect, it, vi } from 'vitest';
import { clock, uiSound } from '../../engine';
import { mergeNotes, playMergeNote } from './merge-note';

it('climbs with quick merges, and then keeps changing instead of repeating the highest note', () => {
  const play = vi.spyOn(uiSound, 'play').mockReturnValue();
  const notes = (levels: readonly number[]) => {
    play.mockClear();
    for (const level of levels) playMergeNote(level);
    return play.mock.calls.map(([name]) => 1 + mergeNotes.indexOf(name));
  };
  // The streak adds 0 to 14 steps: step 10 lies 3 past the top, so the notes turn at 5.
  expect(notes(Array(15).fill(2))).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 7, 6, 5, 6, 7, 8, 7]);

  const time = vi.spyOn(clock, 'time', 'get');
  const slowly = [2, 5, 9, 14].flatMap((level, index) => {
    // Gaps of at least 100 seconds reset the streak, leaving only the level to count.
    time.mockReturnValue(clock.time + 100 * (index + 1));
    return notes([level]);
  });
  expect(slowly).toEqual([1, 4, 8, 8]);
});
