import type { pbMsg } from '../../protocol/messages';

/** The props id that a place in an event's list wins: what the game shows and the server pays. */
export const prizeFor = (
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

/** The same for a place in a group of the weekly league. */
export const weekPrizeFor = (
  rows: readonly pbMsg.RankReward[],
  grade: number,
  rank: number,
): string | undefined =>
  rows.find((row) => row.grade === grade && row.numberMin <= rank && rank <= row.numberMax)?.reward;
