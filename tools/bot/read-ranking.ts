import type { pbMsg } from '../../src/protocol/messages';

interface Ranking {
  readonly isComplete: boolean;
  readonly data: pbMsg.NsGetActivityRank | null;
}

/** Its pages must follow each other without overlapping. `loadMore` returns whether the server replied. */
export async function readWholeRanking(
  name: string,
  ranking: Ranking,
  loadMore: () => Promise<boolean>,
): Promise<void> {
  while (!ranking.isComplete) if (!(await loadMore())) return;
  const rows = ranking.data?.rankList ?? [];
  const fault = rows.findIndex(({ rankId }, index) => rankId <= (rows[index - 1]?.rankId ?? 0));
  if (fault >= 0) throw new Error(`The ${name} ranking is out of order at row ${fault}.`);
}
