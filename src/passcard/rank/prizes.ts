import type { pbMsg } from '../../protocol/messages';

/**
 * Returns the id of the row in the props table with the prize for a place in an event's ranking.
 * The game shows this prize, and the server pays it.
 */
export const prizePropsIdFor = (
  rows: readonly pbMsg.ActivityRankReward[],
  activityType: number,
  rankType: number,
  rank: number,
): string | undefined =>
  rows.find(
    (row) =>
      row.activityType === activityType &&
      row.rankType === rankType &&
      row.highestRank <= rank &&
      rank <= row.lowestRank,
  )?.propsId;

/** Returns the id of the row in the props table with the prize for a place in the weekly league. */
export const weekPrizePropsIdFor = (
  rows: readonly pbMsg.RankReward[],
  grade: number,
  rank: number,
): string | undefined =>
  rows.find((row) => row.grade === grade && row.numberMin <= rank && rank <= row.numberMax)?.reward;
