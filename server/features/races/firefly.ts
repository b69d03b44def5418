import { DAY } from '../../../src/core/calendar-time';
import { FireflyMatchStatus } from '../../../src/events/firefly/firefly-define';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import type { Match } from './match';
import { interpolate, type Race, sum } from './race';
import { type Racer, racerRoute } from './racer';

/*
 * The firefly race: two teams catch fireflies until one team reaches the target. Here, the player's
 * `rating` is the index of a stage, which decides how difficult the match is.
 */

const { MATCHING, WIN, FAILED } = FireflyMatchStatus;
const OWN_TEAM = [0, 1, 2, 3, 4];
const OTHER_TEAM = [5, 6, 7, 8, 9];

const teamScore = (team: readonly number[], scores: readonly number[]): number =>
  sum(team.map((seat) => scores[seat] ?? 0));

function stageOf({ fireflyForestLevels: rows }: pbMsg.ClientConfig, rating: number) {
  return rows[Math.min(rating, rows.length - 1)] as pbMsg.FireflyForestLevel;
}

/** Whether the player's team has reached the target. If both teams have, the player's team wins. */
const isWon = ({ scores, state }: Match): boolean => teamScore(OWN_TEAM, scores) >= state.goal;

/**
 * Returns the rewards that the player gets. Before the end of the match, these are the rewards for
 * a win in which the player keeps the current place in the team.
 */
function currentRewards(match: Match): { groupReward: string; rankReward: string } {
  const stage = stageOf(match.tables, match.state.rating);
  if (match.isOver && !isWon(match)) {
    const hasTried = match.state.score >= stage.loseRewardCondition;
    return { groupReward: hasTried ? stage.loseReward : '', rankReward: '' };
  }
  const rankReward = stage.winKingReward[match.playerPlace(OWN_TEAM) - 1] ?? '';
  return { groupReward: stage.winReward, rankReward };
}

export const firefly: Race = {
  type: pbMsg.EnActivityType.ACTIVITY_TYPE_FIREFLY,
  readProgress({ activityData }) {
    const data = activityData?.fireflyData;
    if (!data) return null;
    return {
      runId: Number(data.activityId),
      round: data.rewardCnt,
      score: data.matchValue,
      isUnderWay: data.matchStatus >= MATCHING,
      isWon: { [WIN]: true, [FAILED]: false }[data.matchStatus],
    };
  },
  drawGoalAndPaces({ tables, rating, random }) {
    const { totalScore, addRange, addTime, addThatRange, addThatTime } = stageOf(tables, rating);
    const pace = (range: number[], seconds: number) =>
      (interpolate(range, random()) * DAY) / seconds;
    const mates = OWN_TEAM.slice(1).map(() => pace(addRange, addTime));
    const others = OTHER_TEAM.map(() => pace(addThatRange, addThatTime));
    return { goal: totalScore, paces: [...mates, ...others] };
  },
  isOver: (scores, goal) =>
    Math.max(teamScore(OWN_TEAM, scores), teamScore(OTHER_TEAM, scores)) >= goal,
  earnedPrizePropsIds: (match) =>
    match.isOver ? Object.values(currentRewards(match)).filter(Boolean) : [],
  nextRating({ tables, state: { rating, score } }) {
    const row = tables.fireflyForestLevelChanges.findLast(({ scoreStart }) => scoreStart <= score);
    const top = tables.fireflyForestLevels.length - 1;
    return Math.min(Math.max(rating + (row?.scoreChange ?? 0), 0), top);
  },
};

async function teamOf(racer: Racer, match: Match, seats: number[]) {
  const list = await racer.listRanks(match, seats);
  const totalScore = teamScore(seats, match.scores);
  return pbMsg.FireflyForestRank.create({ list, totalScore, updateTime: match.nowOrEnd });
}

export const fireflyRoutes: readonly Route[] = [
  racerRoute(firefly, pbMsg.NcJoinFireflyForest, async (racer) => {
    const { tables, state } = await racer.joinMatch();
    return [pbMsg.NsJoinFireflyForest.create({ level: stageOf(tables, state.rating).level })];
  }),

  // Only reports whether the joined match has started.
  racerRoute(firefly, pbMsg.NcSearchFireflyForestMatch, async (racer) => {
    const joined = racer.currentMatch;
    if (!joined) throw new Refusal(pbMsg.EnCode.CODE_ACTIVITY_NOT_JOIN);
    return [
      pbMsg.NsSearchFireflyForestMatch.create({
        state: Number(joined.hasStarted),
        targetScore: joined.state.goal,
        rewardCnt: racer.settledMatchCount,
      }),
    ];
  }),

  // Returns the standings of the match that has started.
  racerRoute(firefly, pbMsg.NcSearchFireflyForestData, async (racer) => {
    const match = racer.requireStarted();
    return [
      pbMsg.NsSearchFireflyForestData.create({
        selfRank: await teamOf(racer, match, OWN_TEAM),
        enemyRank: await teamOf(racer, match, OTHER_TEAM),
        targetScore: match.state.goal,
        ...currentRewards(match),
        rewardCnt: racer.settledMatchCount,
        level: stageOf(match.tables, match.state.rating).level,
      }),
    ];
  }),

  racerRoute(firefly, pbMsg.NcReceiveFireflyForestReward, async (racer, { saveData }, context) => {
    const { match, change } = await racer.claimPrizes(context, saveData);
    return [pbMsg.NsReceiveFireflyForestReward.create({ change, ...currentRewards(match) })];
  }),
];
