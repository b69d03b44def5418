import { RankRewardModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { SETTLEMENT_TIME } from '../rank/league-rules';
import { weekPrizeFor } from '../rank/prizes';

export const secondsIntoWeek = (): number => TickManager.timestamp - TickManager.weekStartTime();

/** The week's end is its last second, and that is still to be played. */
export const secondsLeftInWeek = (): number =>
  TickManager.weekEndTime() + 1 - TickManager.timestamp;

/** Early on Monday the past week is being settled, and its list is the one to see. */
export const isSettling = (): boolean => secondsIntoWeek() <= SETTLEMENT_TIME;

/** The start of the newest week whose forerunner is settled; it moves on early each Monday. */
export const currentLeagueWeek = (): number =>
  TickManager.weekStartTime() - (isSettling() ? 7 * DAY : 0);

export const weekRewardRows = (grade: number) =>
  RankRewardModel.modelsArray.filter((row) => row.grade === grade);

/** The props row that this place wins at the week's end. */
export const weekRewardOf = (grade: number, rank: number): string | undefined =>
  weekPrizeFor(RankRewardModel.modelsArray, grade, rank);
