import type { Scope } from '../../../core/port';
import { host, timers } from '../../../engine';

/** How often the game asks the server about a match. All times are in seconds. */
export interface PollTable {
  readonly firstTick: number;
  readonly tick: number;
  /** Waiting times before the first search, the second, and so on. The final one repeats. */
  readonly searchGaps: readonly number[];
  /**
   * Whether the search for the next match begins with the interval that the previous search had
   * reached, instead of the first of `searchGaps`.
   */
  readonly keepsGap: boolean;
  readonly dataGap: number;
  /** Whether the standings are fetched at once the first time, without waiting for `dataGap`. */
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
  /**
   * `pollMatch` doesn't wait for `search` and `fetch`, so the promises that they return must never
   * reject.
   */
  search(): unknown;
  fetch(): unknown;
}

/**
 * Searches for a match less and less often until it begins, then fetches its standings regularly.
 * Also searches or fetches at once when the player returns to the app, or the device to a network.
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
  // Called when the player returns to the app, or the device to a network. While they were away,
  // the loop was paused or got no replies, but the other players continued. So this asks the server
  // at once.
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
