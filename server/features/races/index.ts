import type { pbMsg } from '../../../src/protocol/messages';
import type { Context, Feature, PlayerContext } from '../../messages/feature';
import type { Player } from '../../messages/player';
import { candy, candyRoutes } from './candy';
import { firefly, fireflyRoutes } from './firefly';
import { halloween, halloweenRoutes } from './halloween';
import { Racer } from './racer';
import { requireStageMatch, space, spaceRoutes } from './space';

const all = [candy, firefly, halloween, space];

/** The four live events in which the player races against rivals. */
export const races: Feature = {
  routes: [...candyRoutes, ...fireflyRoutes, ...halloweenRoutes, ...spaceRoutes],

  onErase(context, uid) {
    for (const race of all) Racer.erase(race, context, uid);
  },

  async reconcileWithSave(context, areas) {
    const { calendar, player, now } = context;
    for (const race of all) {
      const progress = race.readProgress(areas);
      if (!progress) continue;
      const run = calendar.shownRun(race.type, now);
      if (progress.runId !== run?.activityId) {
        await Racer.settleEarlierRun(race, context, player, { save: areas });
        continue;
      }
      if (now < run.startTime) continue;
      await Racer.withRacer(race, context, player, run.activityId, async (racer) => {
        await racer.restoreLostMatch(areas);
        racer.updateMatchFromRecord(areas);
      });
    }
  },
};

/**
 * Mails the unclaimed prizes of races that are no longer shown. They depend on the results that the
 * server knows, although the device may have a better result that it hasn't saved yet.
 */
export async function mailPrizesOfPastRaces(context: Context, player: Player): Promise<void> {
  for (const race of all) await Racer.settleEarlierRun(race, context, player);
}

/**
 * Returns the ranking of a candy or space match, or null if the run belongs to another event. The
 * game requests the rankings of all events with the same message.
 */
export function answerIfRaceRanking(
  context: PlayerContext,
  { activityId, activityParam }: pbMsg.NcGetActivityRank,
): Promise<pbMsg.NsGetActivityRank> | null {
  const type = context.calendar.runById(activityId)?.type;
  const race = [candy, space].find((one) => one.type === type);
  if (!race) return null;
  return Racer.withRacer(race, context, context.player, activityId, (racer) =>
    racer.ranking(
      race === space ? requireStageMatch(racer, Number(activityParam)) : racer.requireStarted(),
    ),
  );
}
