/*
 * Sets the rules of a race whose seats all add to one shared total, and answers the requests the
 * game sends to play it. `halloween` only computes: progress from a save, the goal and rival
 * speeds, and prizes and the next rating from a `Match`. The routes get a `Racer` that holds the
 * stored match and writes changes back once the handler is done. A match must have been joined and
 * started before its standings can be read or its prizes claimed.
 */
import { raceBalance } from '../../../content/tables/race-rivals';
import { pinataHits } from '../../../content/tables/races';
import {
  HalloweenStatus,
  pinataRewardListId,
} from '../../../src/events/halloween/halloween-define';
import { prizePropsIdFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import { type Match, PLAYER_SEAT } from './match';
import { drawPaces, interpolate, type Race, sum } from './race';
import { type Racer, racerRoute } from './racer';

/*
 * The halloween race: five players hit one pinata until it breaks. A good place raises the player's
 * rating, and a higher rating brings faster rivals.
 */

const { halloween: balance } = raceBalance;
const type = pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN;

/**
 * Rounds past the end of the list keep its last value: with three values, round 7 reads index 2.
 * An empty list gives 0.
 */
const valueForRound = (values: readonly number[], round: number): number =>
  values[Math.min(round, values.length - 1)] ?? 0;

/** Returns the level for this rating, counted from 1. */
const levelOf = ({ halloweenLevels }: pbMsg.ClientConfig, rating: number): number =>
  Math.max(halloweenLevels.findLastIndex(({ scoreStart }) => scoreStart <= rating) + 1, 1);

function extraRewards({ tables, state }: Match): { lastHitReward: string; joinReward: string } {
  // Rows must be sorted by rising `joinCnt`, since the last one that fits counts: with 0, 3 and 6,
  // round 4 takes the row for 3.
  const row = tables.halloweenCnts.findLast(({ joinCnt }) => joinCnt <= state.round);
  return { lastHitReward: row?.lastHitPropsId ?? '', joinReward: row?.JoinPropsId ?? '' };
}

export const halloween: Race = {
  type,
  readProgress({ activityData }) {
    const data = activityData?.halloweenData;
    if (!data) return null;
    return {
      runId: Number(data.activityId),
      round: data.joinCnt,
      score: data.score,
      scoredAt: data.scoredAt,
      isUnderWay: data.status === HalloweenStatus.FIGHTING,
    };
  },
  drawGoalAndPaces({ tables, round, rating, random }) {
    // Level 1 has exponent 0 and keeps the base pace; level 3 multiplies it by `pacePerLevel`
    // twice.
    const daily = balance.daily * balance.pacePerLevel ** (levelOf(tables, rating) - 1);
    return {
      goal: valueForRound(pinataHits, round),
      paces: drawPaces(balance.rivals, daily, random),
    };
  },
  isOver: (scores, goal) => sum(scores) >= goal,
  earnedPrizePropsIds(match) {
    const { end, round, score } = match.state;
    if (!end) return [];
    const { lastHitReward, joinReward } = extraRewards(match);
    const rankType = pinataRewardListId(round);
    return [
      prizePropsIdFor(match.tables.activityRankRewards, type, rankType, match.playerPlace()) ?? '',
      score > 0 ? joinReward : '',
      end.seat === PLAYER_SEAT ? lastHitReward : '',
    ].filter(Boolean);
  },
  nextRating(match) {
    const { rating, rivals } = match.state;
    const row = match.tables.halloweenLevels[levelOf(match.tables, rating) - 1];
    if (!row) return rating;
    const changes = [row.firstScoreChange, row.lastScoreChange];
    // First place maps to 0 and last to 1. With four rivals, third place gives 2 / 4, so changes
    // of 30 and -10 yield 10.
    const change = interpolate(changes, (match.playerPlace() - 1) / rivals.length);
    return Math.max(rating + Math.round(change), 0);
  },
};

async function pinataState(racer: Racer, match: Match) {
  const { goal, end } = match.state;
  const list = await racer.listRanks(match);
  // The list is ordered by rank, so the seat can't serve as an index and the user id finds the
  // row.
  const breaker = end && list.find(({ userId }) => userId === racer.userIdOf(match, end.seat));
  if (breaker) breaker.extraParam = '1';
  // One save can bring more hits than were left: goal 100, rivals 60 and player 50 would give -10.
  return { list, remainCount: Math.max(goal - sum(match.scores), 0) };
}

export const halloweenRoutes: readonly Route[] = [
  racerRoute(halloween, pbMsg.NcJoinHalloween, async (racer) => {
    await racer.joinMatch();
    return [];
  }),

  // Also joins a match if the player isn't in one yet. A game that waits for its match to start
  // repeats only this request, so without a match it would wait forever.
  racerRoute(halloween, pbMsg.NcSearchHalloween, async (racer) => [
    pbMsg.NsSearchHalloween.create({ state: Number((await racer.joinMatch()).hasStarted) }),
  ]),

  // Returns the standings of the match that has started.
  racerRoute(halloween, pbMsg.NcHalloweenSearchPinata, async (racer) => {
    const match = racer.requireStarted();
    return [
      pbMsg.NsHalloweenSearchPinata.create({
        ...(await pinataState(racer, match)),
        ...extraRewards(match),
        joinCnt: racer.settledMatchCount,
        maxCount: match.state.goal,
      }),
    ];
  }),

  racerRoute(halloween, pbMsg.NcHalloweenHitPinata, async (racer, { saveData }, context) => {
    // The save carries the score, so it has to come first: the standings and `isLast` depend on
    // it.
    await racer.storeSave(context, saveData);
    const match = racer.requireStarted();
    // True even if an ordinary save has already brought the last hit, shortly before this request.
    const isLast = match.state.end?.seat === PLAYER_SEAT;
    return [pbMsg.NsHalloweenHitPinata.create({ ...(await pinataState(racer, match)), isLast })];
  }),

  racerRoute(halloween, pbMsg.NcReceiveHalloweenReward, async (racer, { saveData }, context) => {
    const { change } = await racer.claimPrizes(context, saveData);
    // Read only after the claim: once the match is paid, `racer.rating` includes the change for
    // the place reached.
    const newLevel = levelOf(context.tables, racer.rating);
    return [pbMsg.NsReceiveHalloweenReward.create({ change, newLevel })];
  }),
];
