/*
 * Runs `pollMatch` on a simulated clock and compares the seconds of its searches and fetches with
 * both poll tables. A further test emits the host's `show` event without advancing the clock, so
 * the loop adds no calls there.
 */
import { beforeEach, expect, test } from 'vitest';
import { Scope } from '../../../core/port';
import { clock, setHost } from '../../../engine';
import { NodeHost } from '../../../engine/host/node/node-host';
import { briskPolls, type PollTable, pollMatch, slowPolls } from './polling';

const host = new NodeHost();
// `pollMatch` subscribes to the current host, so it must be the one on which the tests emit.
beforeEach(() => setHost(host));

type Phase = 'searching' | 'racing' | 'waiting';

/**
 * Returns the seconds at which the loop searched and fetched, if each phase lasts the given number
 * of seconds.
 */
function polls(table: PollTable, ...phases: (readonly [Phase, number])[]) {
  const scope = new Scope();
  const seen = { searches: [] as number[], fetches: [] as number[] };
  let [phase, time] = ['waiting' as Phase, 0];
  pollMatch(scope, table, {
    isSearching: () => phase === 'searching',
    isRacing: () => phase === 'racing',
    // `time` advances only after a frame has run, so a callback may see 8.875 for second 9.
    // Rounding corrects this.
    search: () => seen.searches.push(Math.round(time)),
    fetch: () => seen.fetches.push(Math.round(time)),
  });
  const play = (seconds: number) => {
    for (const end = time + seconds; time < end; time += 0.125) clock.runFrame(0.125);
  };
  for (const [next, seconds] of phases) {
    phase = next;
    play(seconds);
  }
  scope.dispose();
  // Longer than the longest gap of either table, so a loop that survived the scope would add
  // entries.
  play(300);
  return seen;
}

// For example, the gaps 0, 9, 18, 27 and 30 add up to searches at 0, 9, 27, 54 and 84.
test.each([
  [briskPolls, [0, 9, 27, 54, 84, 114, 144, 174, 204, 234, 264], [0, 60, 120, 180, 240]],
  [slowPolls, [10, 30, 60, 100, 150, 210, 270], [130, 260]],
])(
  'table %#: searches become rarer, fetches stay regular, and both stop with the scope',
  (table, searches, fetches) => {
    expect(polls(table, ['searching', 275])).toEqual({ searches, fetches: [] });
    expect(polls(table, ['racing', 275])).toEqual({ searches: [], fetches });
  },
);

test('returning to the app searches at once for a match, or fetches the standings of a running one', () => {
  const scope = new Scope();
  const calls: string[] = [];
  let phase: Phase = 'searching';
  pollMatch(scope, slowPolls, {
    isSearching: () => phase === 'searching',
    isRacing: () => phase === 'racing',
    search: () => calls.push('search'),
    fetch: () => calls.push('fetch'),
  });
  const comeBackWhile = (now: Phase) => {
    phase = now;
    host.events.emit('show');
  };
  for (const now of ['searching', 'racing', 'waiting'] as const) comeBackWhile(now);
  scope.dispose();
  comeBackWhile('racing');
  expect(calls).toEqual(['search', 'fetch']);
});

// With `briskPolls`, 8 of the 27 seconds after the search at 27 have passed when the wait begins
// at 35. The other 19 count from 55, which gives 74. `slowPolls` resets during the wait, so its
// gaps of 10 and 20 give 60 and 80.
test.each([
  [briskPolls, [0, 9, 27, 74]],
  [slowPolls, [10, 30, 60, 80]],
])(
  'table %#: the search for the next match continues at the last pace, or begins with the shortest gap',
  (table, searches) => {
    const seen = polls(table, ['searching', 35], ['waiting', 20], ['searching', 30]);
    expect(seen.searches).toEqual(searches);
  },
);
