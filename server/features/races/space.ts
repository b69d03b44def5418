import { raceBalance } from '../../../content/tables/race-rivals';
import { SpaceStatus } from '../../../src/events/space/space-define';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import type { Player } from '../../messages/player';
import { Refusal } from '../../messages/refusal';
import type { Match } from './match';
import { drawPaces, isPlayerAtGoal, type Race } from './race';
import { type Racer, racerRoute } from './racer';

/*
 * The space race: five players fly to the target of a stage. Requests call the stages levels and
 * count them from 1. The table's last stage is used for all later ones.
 */

const { EnCode } = pbMsg;
const { space: balance } = raceBalance;

function stageOf({ matchStages }: pbMsg.ClientConfig, round: number): pbMsg.MatchStage {
  return matchStages[Math.min(round, matchStages.length - 1)] as pbMsg.MatchStage;
}

export const space: Race = {
  type: pbMsg.EnActivityType.ACTIVITY_TYPE_SPACE_TRAVEL,
  canBeLeft: true,
  readProgress({ spaceTravelData: data }) {
    if (!data) return null;
    return {
      runId: Number(data.activityId),
      // A stage is over when its rank gift is taken, even if the player hasn't left the stage yet.
      round: data.biStage - 1 + Number(data.rankGift),
      score: data.currentScore,
      scoredAt: data.scoredAt,
      isUnderWay: data.status === SpaceStatus.FIGHTING && !data.rankGift,
    };
  },
  drawGoalAndPaces: ({ tables, round, random }) => ({
    goal: stageOf(tables, round).target,
    paces: drawPaces(balance.rivals, balance.daily, random),
  }),
  isOver: isPlayerAtGoal,
  earnedPrizePropsIds(match) {
    const gift = stageOf(match.tables, match.state.round).rankGift[match.playerPlace() - 1];
    return match.isOver && gift ? [gift] : [];
  },
};

/**
 * Returns the number of the player's stage, from 1. It doesn't change when the prize is claimed,
 * only when the next stage is joined.
 */
const currentLevel = ({ lastMatch }: Racer): number => (lastMatch?.state.round ?? 0) + 1;

/**
 * Returns the match of this level. It must be the player's current level, or the next one if the
 * current match is over.
 */
async function enterLevel(racer: Racer, player: Player, level: number): Promise<Match> {
  const last = racer.lastMatch;
  if (level === currentLevel(racer)) return last ?? racer.joinMatch();
  if (!last || level !== currentLevel(racer) + 1) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  // If the player finished the previous stage and left it without a network, the server hasn't
  // heard of it. The higher level in the saved record then proves it.
  const saved = space.readProgress(await player.readRecord());
  if (saved?.runId === racer.run.activityId && saved.round === level - 1) {
    last.raiseScoreAndCheckEnd(last.state.goal);
  }
  if (!last.isOver) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  await racer.mailPrizesAndLeaveMatch();
  return racer.joinMatch();
}

/** Returns the match of this level, even after its prize was claimed. */
export function requireStageMatch(racer: Racer, level: number): Match {
  if (level !== currentLevel(racer)) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  return racer.requireStarted(racer.lastMatch);
}

export const spaceRoutes: readonly Route[] = [
  // Enters the match of the level. `NcSearchFiveGroup` reports whether it has started.
  racerRoute(space, pbMsg.NcJoinFiveGroupRank, async (racer, { level }, { player }) => {
    await enterLevel(racer, player, level);
    return [];
  }),

  // Also joins a match if there is none: a game that waits for its match to start only repeats this
  // request, and would otherwise wait forever.
  racerRoute(space, pbMsg.NcSearchFiveGroup, async (racer, { level }, { player }) => {
    const { hasStarted } = await enterLevel(racer, player, level);
    return [pbMsg.NsSearchFiveGroup.create({ state: Number(hasStarted) })];
  }),

  racerRoute(space, pbMsg.NcSearchFiveGroupLevel, async (racer) => [
    pbMsg.NsSearchFiveGroupLevel.create({ level: currentLevel(racer) }),
  ]),

  racerRoute(space, pbMsg.NcReceiveFiveGroupRankReward, async (racer, request, context) => {
    if (request.level > currentLevel(racer)) throw new Refusal(EnCode.CODE_INVALID_PARAM);
    if (request.level < currentLevel(racer)) throw new Refusal(EnCode.CODE_GOT_REWARD);
    const { change } = await racer.claimPrizes(context, request.saveData);
    return [pbMsg.NsReceiveFiveGroupRankReward.create({ change })];
  }),
];
