import { GRADES, gradeChangeOf, LEAGUE_SIZE } from '../../src/passcard/rank/league-rules';
import { pbMsg } from '../../src/protocol/messages';
import { rankedPasses } from '../calendar';
import { betterPrizeId, prizeId } from './bundles';
import { starsPerTap } from './economy';
import { racePlaces } from './races';
import type { Tables } from './rows';

const { ACTIVITY_TYPE_CHALLENGE_CUP } = pbMsg.EnActivityType;
const { RANK_TYPE_DAY, RANK_TYPE_GROUP } = pbMsg.EnRankType;

/** From a rank to a rank, and the step on the ladder of prizes. */
type Places = readonly (readonly [first: number, last: number, step: number])[];

/** Among some three hundred. It comes every day, so it is a treat and no more. */
const dayPlaces: Places = [
  [1, 1, 9],
  [2, 2, 8],
  [3, 3, 7],
  [4, 10, 5],
  [11, 50, 3],
  [51, 150, 1],
];

/** Among some thirty, once in a run. */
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

/** In the lowest grade; each next one adds half a step. No range crosses the border of a zone. */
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
 * Taps in a week of a grade's average bot. A casual newcomer's first week brings 3300 stars and a place among
 * the first five; a daily player earns 7000, and so climbs to grade 6.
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
