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
