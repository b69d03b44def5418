import { RankRewardModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { SETTLEMENT_TIME } from '../rank/league-rules';
import { weekPrizePropsIdFor } from '../rank/prizes';

export const secondsIntoWeek = (): number => TickManager.timestamp - TickManager.weekStartTime();

/**
 * Returns the seconds until the next week. `weekEndTime` is the last second of the week, so one
 * second is added.
 */
export const secondsLeftInWeek = (): number =>
  TickManager.weekEndTime() + 1 - TickManager.timestamp;

/**
 * Whether the previous week is still being settled: until 05:00 on Monday. The page shows the list
 * of that week meanwhile.
 */
export const isWeekSettling = (): boolean => secondsIntoWeek() <= SETTLEMENT_TIME;

/**
 * Returns the start of the week that is played now. It changes only when the previous week is
 * settled, at 05:00 on Monday.
 */
export const startOfLeagueWeek = (): number =>
  TickManager.weekStartTime() - (isWeekSettling() ? 7 * DAY : 0);

export const weekRewardRows = (grade: number) =>
  RankRewardModel.modelsArray.filter((row) => row.grade === grade);

/**
 * Returns the id of the row in the props table with the rewards that this place wins at the end of
 * the week.
 */
export const weekRewardPropsId = (grade: number, rank: number): string | undefined =>
  weekPrizePropsIdFor(RankRewardModel.modelsArray, grade, rank);
