import type { Scope } from '../../../core/port';
import { host, timers } from '../../../engine';

/** All in seconds. */
export interface PollTable {
  readonly firstTick: number;
  readonly tick: number;
  /** Before the first search, the second … The last one repeats. */
  readonly searchGaps: readonly number[];
  /** The next match is searched at the pace at which the last one was found. */
  readonly keepsGap: boolean;
  readonly dataGap: number;
  /** The first fetch of the standings does not wait for a gap. */
  readonly fetchesAtOnce: boolean;
}

export const briskPolls: PollTable = {
  firstTick: 0,
  tick: 1,
  searchGaps: [0, 9, 18, 27, 30],
  keepsGap: true,
  dataGap: 60,
  fetchesAtOnce: true,
};

export const slowPolls: PollTable = {
  firstTick: 10,
  tick: 10,
  searchGaps: [10, 20, 30, 40, 50, 60],
  keepsGap: false,
  dataGap: 130,
  fetchesAtOnce: false,
};

export interface PolledMatch {
  isSearching(): boolean;
  isRacing(): boolean;
  /** Neither is waited for, and neither may reject. */
  search(): unknown;
  fetch(): unknown;
}

/**
 * Searches ever more rarely while the match forms, and fetches its standings while it runs; either also
 * as soon as the player comes back to the app, or the device to a network.
 */
export function pollMatch(scope: Scope, table: PollTable, match: PolledMatch): void {
  const { tick, searchGaps, dataGap } = table;
  let searches = 0;
  let sinceSearch = 0;
  let sinceFetch = table.fetchesAtOnce ? dataGap : 0;
  const loop = timers.loop(table.firstTick, tick, () => {
    sinceFetch += tick;
    if (match.isSearching()) {
      sinceSearch += tick;
      if (sinceSearch < (searchGaps[Math.min(searches, searchGaps.length - 1)] ?? 0)) return;
      sinceSearch = 0;
      searches++;
      match.search();
      return;
    }
    if (!table.keepsGap) searches = sinceSearch = 0;
    if (!match.isRacing() || sinceFetch < dataGap) return;
    sinceFetch = 0;
    match.fetch();
  });
  // Until then the loop stood still or asked in vain, and the others went on.
  const comeBack = () => {
    if (match.isSearching()) match.search();
    else if (match.isRacing()) match.fetch();
  };
  const { events } = host();
  events.on('show', comeBack).on('online', comeBack);
  scope.defer(() => {
    timers.cancel(loop);
    events.off('show', comeBack).off('online', comeBack);
  });
}
