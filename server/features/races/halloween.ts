import { raceBalance } from '../../../content/tables/race-rivals';
import { HalloweenStatus, pinataRankType } from '../../../src/events/halloween/halloween-define';
import { prizeFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import { type Match, PLAYER } from './match';
import { between, fieldOf, type Race, sum } from './race';
import { forRacer, type Racer } from './racer';

/* Five hit one pinata until it breaks. A good place raises the rating, and with it the rivals' pace. */

const { halloween: balance } = raceBalance;
const type = pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN;

const forRound = (values: readonly number[], round: number): number =>
  values[Math.min(round, values.length - 1)] ?? 0;

/** From 1. */
const levelOf = ({ halloweenLevels }: pbMsg.ClientConfig, rating: number): number =>
  Math.max(halloweenLevels.findLastIndex(({ scoreStart }) => scoreStart <= rating) + 1, 1);

function extrasOf({ tables, state }: Match): { lastHitReward: string; joinReward: string } {
  const row = tables.halloweenCnts.findLast(({ joinCnt }) => joinCnt <= state.round);
  return { lastHitReward: row?.lastHitPropsId ?? '', joinReward: row?.JoinPropsId ?? '' };
}

export const halloween: Race = {
  type,
  progressIn({ activityData }) {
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
  lineUp({ tables, round, rating, random }) {
    const daily = balance.daily * balance.pacePerLevel ** (levelOf(tables, rating) - 1);
    return { goal: forRound(balance.hits, round), paces: fieldOf(balance.rivals, daily, random) };
  },
  isOver: (scores, goal) => sum(scores) >= goal,
  prizes(match) {
    const { end, round, score } = match.state;
    if (!end) return [];
    const { lastHitReward, joinReward } = extrasOf(match);
    const rankType = pinataRankType(round);
    return [
      prizeFor(match.tables.activityRankRewards, type, rankType, match.placeAmong()) ?? '',
      score > 0 ? joinReward : '',
      end.seat === PLAYER ? lastHitReward : '',
    ].filter(Boolean);
  },
  rate(match) {
    const { rating, rivals } = match.state;
    const row = match.tables.halloweenLevels[levelOf(match.tables, rating) - 1];
    if (!row) return rating;
    const changes = [row.firstScoreChange, row.lastScoreChange];
    const change = between(changes, (match.placeAmong() - 1) / rivals.length);
    return Math.max(rating + Math.round(change), 0);
  },
};

async function pinataOf(racer: Racer, match: Match) {
  const { goal, end } = match.state;
  const list = await racer.ranks(match);
  const breaker = end && list.find(({ userId }) => userId === racer.userIdOf(match, end.seat));
  if (breaker) breaker.extraParam = '1';
  return { list, remainCount: Math.max(goal - sum(match.scores), 0) };
}

export const halloweenRoutes: readonly Route[] = [
  forRacer(halloween, pbMsg.NcJoinHalloween, async (racer) => {
    await racer.join();
    return [];
  }),

  // It joins as well: a game that is searching has no other way out.
  forRacer(halloween, pbMsg.NcSearchHalloween, async (racer) => [
    pbMsg.NsSearchHalloween.create({ state: Number((await racer.join()).hasStarted) }),
  ]),

  forRacer(halloween, pbMsg.NcHalloweenSearchPinata, async (racer) => {
    const match = racer.started();
    return [
      pbMsg.NsHalloweenSearchPinata.create({
        ...(await pinataOf(racer, match)),
        ...extrasOf(match),
        joinCnt: racer.round,
        maxCount: match.state.goal,
      }),
    ];
  }),

  forRacer(halloween, pbMsg.NcHalloweenHitPinata, async (racer, { saveData }, context) => {
    await racer.takeSave(context, saveData);
    const match = racer.started();
    // Also when a plain save brought the last hit a moment earlier.
    const isLast = match.state.end?.seat === PLAYER;
    return [pbMsg.NsHalloweenHitPinata.create({ ...(await pinataOf(racer, match)), isLast })];
  }),

  forRacer(halloween, pbMsg.NcReceiveHalloweenReward, async (racer, { saveData }, context) => {
    const { change } = await racer.claim(context, saveData);
    const newLevel = levelOf(context.tables, racer.rating);
    return [pbMsg.NsReceiveHalloweenReward.create({ change, newLevel })];
  }),
];
