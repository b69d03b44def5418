import { GRADES, gradeChangeOf, LEAGUE_SIZE } from '../../src/passcard/rank/league-rules';
import { pbMsg } from '../../src/protocol/messages';
import { rankedPasses } from '../calendar';
import { betterPrizeId, prizeId } from './bundles';
import { starsPerTap } from './economy';
import { racePlaces } from './races';
import type { Tables } from './rows';

const { ACTIVITY_TYPE_CHALLENGE_CUP } = pbMsg.EnActivityType;
const { RANK_TYPE_DAY, RANK_TYPE_GROUP } = pbMsg.EnRankType;

/** First and last rank that get a prize, and the prize as a step of the ladder in `bundles.ts`. */
type Places = readonly (readonly [first: number, last: number, step: number])[];

/**
 * Prizes of the daily ranking among about three hundred players. They are small, because players
 * can win them every day.
 */
const dayPlaces: Places = [
  [1, 1, 9],
  [2, 2, 8],
  [3, 3, 7],
  [4, 10, 5],
  [11, 50, 3],
  [51, 150, 1],
];

/** Prizes for the ranking in a group of about thirty players. They are paid once in each run. */
const groupPlaces: Places = [
  [1, 1, 11],
  [2, 2, 10],
  [3, 3, 9],
  [4, 10, 7],
  [11, 20, 4],
];

const rankedEvents = [
  ...Object.values(rankedPasses).map(({ type }) => type),
  ACTIVITY_TYPE_CHALLENGE_CUP,
];

const prizeLists = [
  ...rankedEvents.map((type) => [type, RANK_TYPE_DAY, dayPlaces] as const),
  ...rankedEvents.map((type) => [type, RANK_TYPE_GROUP, groupPlaces] as const),
] as const;

/**
 * Prizes in the lowest grade of the league: first place, last place and prize step. Each higher
 * grade adds half a step. No range of places may mix players who change their grade with players
 * who stay, because a row has only one result.
 */
const leaguePlaces: Places = [
  [1, 1, 8],
  [2, 2, 7],
  [3, 3, 6],
  [4, 6, 5],
  [7, 9, 3],
  [10, LEAGUE_SIZE, 1],
];

const grades = Array.from({ length: GRADES }, (_, index) => index + 1);

/**
 * Returns how many taps an average bot of this grade makes in a week. Casual newcomers earn 3300
 * stars in their first week, which gives them a place among the first five. Daily players earn
 * 7000, and so rise to grade 6.
 */
const weeklyTaps = (grade: number): number => Math.round(24 * 1.16 ** (grade - 1)) * 100;

export const ranks = {
  activityRankRewards: prizeLists
    .flatMap(([activityType, rankType, places]): typeof racePlaces =>
      places.map(([highestRank, lowestRank, step]) => ({
        activityType,
        rankType,
        highestRank,
        lowestRank,
        propsId: prizeId(step),
      })),
    )
    .concat(racePlaces)
    .map((row, index) => ({ id: String(1360001 + index), ...row })),
  rankRewards: grades.flatMap((grade) =>
    leaguePlaces.map(([numberMin, numberMax, step], index) => ({
      id: String(1370000 + grade * 10 + index),
      grade,
      numberMin,
      numberMax,
      reward: (grade % 2 === 0 ? betterPrizeId : prizeId)(step + Math.floor((grade - 1) / 2)),
      upgradeJudge: gradeChangeOf(grade, numberMin),
    })),
  ),
  rankActivityGrades: grades.map((grade) => ({
    id: String(1380000 + grade),
    grade,
    robotExpect: weeklyTaps(grade) * starsPerTap,
  })),
} satisfies Tables;
