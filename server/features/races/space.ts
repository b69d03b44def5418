import { raceBalance } from '../../../content/tables/race-rivals';
import { SpaceStatus } from '../../../src/events/space/space-define';
import { pbMsg } from '../../../src/protocol/messages';
import type { Route } from '../../messages/feature';
import type { Player } from '../../messages/player';
import { Refusal } from '../../messages/refusal';
import type { Match } from './match';
import { drawPaces, isPlayerAtGoal, type Race } from './race';
import { type Racer, racerRoute } from './racer';

/* Five fly to a stage's target. Requests count stages as levels, from 1; the table's last one repeats. */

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
      // A stage is over once its rank gift is taken, though the player may not have left it yet.
      round: data.biStage - 1 + Number(data.rankGift),
      score: data.currentScore,
      scoredAt: data.scoredAt,
      isUnderWay: data.status === SpaceStatus.FIGHTING && !data.rankGift,
    };
  },
  setUp: ({ tables, round, random }) => ({
    goal: stageOf(tables, round).target,
    paces: drawPaces(balance.rivals, balance.daily, random),
  }),
  isOver: isPlayerAtGoal,
  prizes(match) {
    const gift = stageOf(match.tables, match.state.round).rankGift[match.playerPlace() - 1];
    return match.isOver && gift ? [gift] : [];
  },
};

/** A stage stays the player's after its claim, until the next one is joined. */
const currentLevel = ({ lastMatch }: Racer): number => (lastMatch?.state.round ?? 0) + 1;

/** The match of a level that the player names: the present one, or the next when this one is flown. */
async function enterLevel(racer: Racer, player: Player, level: number): Promise<Match> {
  const last = racer.lastMatch;
  if (level === currentLevel(racer)) return last ?? racer.joinMatch();
  if (!last || level !== currentLevel(racer) + 1) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  // A stage that was finished and left without a network shows only in the record's next level.
  const saved = space.readProgress(await player.readRecord());
  if (saved?.runId === racer.run.activityId && saved.round === level - 1) {
    last.raiseScore(last.state.goal);
  }
  if (!last.isOver) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  await racer.leaveMatch();
  return racer.joinMatch();
}

/** The match of this level, also after its claim. */
export function requireStageMatch(racer: Racer, level: number): Match {
  if (level !== currentLevel(racer)) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  return racer.requireStarted(racer.lastMatch);
}

export const spaceRoutes: readonly Route[] = [
  racerRoute(space, pbMsg.NcJoinFiveGroupRank, async (racer, { level }, { player }) => {
    await enterLevel(racer, player, level);
    return [];
  }),

  // It joins as well: a game that is searching has no other way out.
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
