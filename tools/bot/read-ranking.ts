import type { pbMsg } from '../../src/protocol/messages';

interface Ranking {
  readonly isFullyLoaded: boolean;
  readonly data: pbMsg.NsGetActivityRank | null;
}

/**
 * Loads all pages of a ranking. Fails if they overlap or aren't in order. `loadMore` returns
 * whether the server has replied.
 */
export async function loadAndCheckRanking(
  name: string,
  ranking: Ranking,
  loadMore: () => Promise<boolean>,
): Promise<void> {
  while (!ranking.isFullyLoaded) if (!(await loadMore())) return;
  const rows = ranking.data?.rankList ?? [];
  const fault = rows.findIndex(({ rankId }, index) => rankId <= (rows[index - 1]?.rankId ?? 0));
  if (fault >= 0) throw new Error(`The ${name} ranking is out of order at row ${fault}.`);
}
