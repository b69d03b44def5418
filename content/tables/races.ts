import { pinataRewardListId } from '../../src/events/halloween/halloween-define';
import { pbMsg } from '../../src/protocol/messages';
import { itemIdOf } from './chain';
import { hourglass, power, star } from './main-chains';
import { raceBalance } from './race-rivals';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';
import type { Tables } from './rows';

/*
 * Players can run about one race a day. So a win is worth about seventy taps, like two or three
 * videos, and lower places are worth far less. The pace of the rivals is in `race-rivals.ts`.
 */

const bundles: Record<number, readonly Reward[]> = {};
const FIRST_BUNDLE = 237001;

/** Adds a row with these rewards to the props table, and returns its id. */
function addBundle(...rewards: Reward[]): string {
  const id = FIRST_BUNDLE + Object.keys(bundles).length;
  bundles[id] = rewards;
  return String(id);
}

const starPile = (level: number) => items(itemIdOf(star, level));
const powerPile = (level: number) => items(itemIdOf(power, level));

/** Prizes for the first place, the second and so on, in a race that takes a day. */
const placePrizes = [
  addBundle(diamonds(4), energy(30)),
  addBundle(diamonds(2), energy(20)),
  addBundle(energy(25)),
  addBundle(energy(15)),
  addBundle(energy(10)),
] as const;

/** Prizes for each place in a race that takes one or two sittings. */
const sprintPrizes = [
  addBundle(diamonds(2), energy(15)),
  addBundle(diamonds(1), energy(10)),
  addBundle(energy(12)),
  addBundle(energy(8)),
  addBundle(energy(5)),
] as const;

/**
 * Prizes for each place at the end of a run. Each of them is worth at least one sitting of play.
 */
const grandPrizes = [
  addBundle(diamonds(20), items(itemIdOf(hourglass, 1))),
  addBundle(diamonds(10), items(itemIdOf(hourglass, 1))),
  addBundle(diamonds(10)),
];

const treat = addBundle(energy(3));
const starTreat = addBundle(starPile(3));

/**
 * Both costs of a room together must be at most 100, because players can't hold more candies.
 * Nobody can occupy the last room, because it is the finish.
 */
const candyRooms = [
  { arriveCost: 3, occupyCost: 10, freeReward: treat, bigReward: addBundle(energy(5)) },
  { arriveCost: 20, occupyCost: 24, freeReward: addBundle(starPile(2)), bigReward: starTreat },
  { arriveCost: 30, occupyCost: 30, freeReward: starTreat, bigReward: addBundle(diamonds(1)) },
  { arriveCost: 38, occupyCost: 34, freeReward: starTreat, bigReward: addBundle(energy(12)) },
  { arriveCost: 44, occupyCost: 40, freeReward: starTreat, bigReward: addBundle(starPile(4)) },
  {
    arriveCost: 50,
    occupyCost: 45,
    freeReward: addBundle(powerPile(3)),
    bigReward: addBundle(diamonds(2)),
  },
  { arriveCost: 55 },
];

/** Hits until the first pinata breaks, the second, and each later one. */
export const pinataHits = [12, 40, 60] as const;

const { daily, pace } = raceBalance.firefly;
/** Number of fireflies that each bot of either team catches in a day. */
const catches = { range: pace.map((share) => Math.round(share * daily)), seconds: 86_400 };

/** Longer matches pay proportionally more, so that players who improve don't earn less. */
const fireflyStages = [
  { totalScore: 300, winReward: addBundle(energy(30)), loseReward: addBundle(energy(12)) },
  { totalScore: 450, winReward: addBundle(energy(45)), loseReward: addBundle(energy(18)) },
  {
    totalScore: 600,
    winReward: addBundle(energy(40), diamonds(2)),
    loseReward: addBundle(energy(24)),
  },
  {
    totalScore: 750,
    winReward: addBundle(energy(45), diamonds(3)),
    loseReward: addBundle(energy(30)),
  },
  {
    totalScore: 900,
    winReward: addBundle(energy(50), diamonds(4)),
    loseReward: addBundle(energy(36)),
  },
];
/** Additional reward for the best player of the winning team. */
const bestCatcher = addBundle(diamonds(2));

/**
 * Points that each stage takes. Each merge gives one point. Daily players make 800 merges a day,
 * and those with fewer sittings half as many. So no stage takes either of them more than two days,
 * and the last stage comes late in the run.
 */
const spaceStages = [
  [100, 'moon', sprintPrizes, addBundle(energy(5), starPile(2))],
  [200, 'mars', sprintPrizes, addBundle(energy(6), starPile(2))],
  [320, 'comet', sprintPrizes, addBundle(energy(8), starPile(2))],
  [440, 'jupiter', placePrizes, addBundle(energy(10), starPile(3))],
  [540, 'saturn', placePrizes, addBundle(energy(12), starPile(3))],
  [640, 'neptune', placePrizes, addBundle(energy(14), starPile(3))],
  [720, 'nebula', placePrizes, addBundle(energy(16), starPile(3))],
  [800, 'galaxy', grandPrizes, ''],
] as const;

const placeRows = (activityType: number, rankType: number, prizes: readonly string[]) =>
  prizes.map((propsId, index) => {
    return { activityType, rankType, highestRank: index + 1, lowestRank: index + 1, propsId };
  });

const { ACTIVITY_TYPE_CANDY, ACTIVITY_TYPE_HALLOWEEN } = pbMsg.EnActivityType;

/** Rows of `activityRankRewards`, which `ranks.ts` adds to that table. */
export const racePlaces = [
  // The prizes are small, because the rooms of this race pay as well, and the next race costs
  // nothing but energy.
  ...placeRows(ACTIVITY_TYPE_CANDY, pbMsg.EnRankType.RANK_TYPE_TOTAL, sprintPrizes.slice(0, 4)),
  // Prizes for the first pinata, the second, and all later ones.
  ...placeRows(ACTIVITY_TYPE_HALLOWEEN, pinataRewardListId(0), sprintPrizes),
  ...placeRows(ACTIVITY_TYPE_HALLOWEEN, pinataRewardListId(1), placePrizes),
  ...placeRows(ACTIVITY_TYPE_HALLOWEEN, pinataRewardListId(2), placePrizes),
];

const withIds = <Row>(firstId: number, rows: readonly Row[]) =>
  rows.map((row, index) => ({ id: String(firstId + index), ...row }));

export const races = {
  candyAdventureCosts: withIds(
    1880001,
    candyRooms.map((room, index) => ({ roomId: index + 1, ...room })),
  ),

  // Each row applies from `joinCnt` broken pinatas on.
  halloweenCnts: withIds(1810001, [
    { joinCnt: 0, lastHitPropsId: addBundle(energy(5)), JoinPropsId: treat },
    { joinCnt: 2, lastHitPropsId: addBundle(diamonds(1)), JoinPropsId: addBundle(energy(5)) },
  ]),
  // How a contest changes the player's rating. The higher the rating already is, the less a first
  // place adds, and the more a last place takes away.
  halloweenLevels: withIds(
    1820001,
    [0, 1, 2, 3].map((level) => ({
      scoreStart: 100 * level,
      scoreEnd: 100 * level + 99,
      firstScoreChange: 30 - 5 * level,
      lastScoreChange: -60 - 10 * level,
    })),
  ),

  fireflyForestLevels: withIds(
    1830001,
    fireflyStages.map((stage, index) => ({
      level: index + 1,
      ...stage,
      addRange: catches.range,
      addTime: catches.seconds,
      addThatRange: catches.range,
      addThatTime: catches.seconds,
      winKingReward: [bestCatcher],
      loseRewardCondition: 10,
    })),
  ),
  // How the player's stage changes after a match, depending on the player's own catch: one stage
  // down, no change, or one stage up.
  fireflyForestLevelChanges: withIds(1840001, [
    { scoreStart: 0, scoreEnd: 19, scoreChange: -1 },
    { scoreStart: 20, scoreEnd: 44, scoreChange: 0 },
    { scoreStart: 45, scoreEnd: 9999, scoreChange: 1 },
  ]),

  // The next stage is found by adding 1 to the id, so the ids must not have gaps.
  matchStages: withIds(
    1690001,
    spaceStages.map(([target, image, prizes, stageGift]) => ({
      target,
      image,
      rankGift: prizes.slice(0, 3),
      stageGift,
    })),
  ),
} satisfies Tables;

export const raceBundles: RewardBundles = bundles;
