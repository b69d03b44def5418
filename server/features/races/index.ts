import type { pbMsg } from '../../../src/protocol/messages';
import type { Context, Feature, PlayerContext } from '../../messages/feature';
import type { Player } from '../../messages/player';
import { candy, candyRoutes } from './candy';
import { firefly, fireflyRoutes } from './firefly';
import { halloween, halloweenRoutes } from './halloween';
import { Racer } from './racer';
import { space, spaceRoutes, stageMatch } from './space';

const all = [candy, firefly, halloween, space];

/** The four events in which the player is matched with others. */
export const races: Feature = {
  routes: [...candyRoutes, ...fireflyRoutes, ...halloweenRoutes, ...spaceRoutes],

  onErase(context, uid) {
    for (const race of all) Racer.erase(race, context, uid);
  },

  async onSaved(context, areas) {
    const { calendar, player, now } = context;
    for (const race of all) {
      const progress = race.progressIn(areas);
      if (!progress) continue;
      const run = calendar.runAt(race.type, now);
      if (progress.runId !== run?.activityId) {
        await Racer.wrapUp(race, context, player, { save: areas });
        continue;
      }
      if (now < run.startTime) continue;
      await Racer.with(race, context, player, run.activityId, async (racer) => {
        await racer.catchUp(areas);
        racer.follow(areas);
      });
    }
  },
};

/** What runs that have left the screen still owe the player, as far as the server knows. */
export async function mailUnclaimedPrizes(context: Context, player: Player): Promise<void> {
  for (const race of all) await Racer.wrapUp(race, context, player);
}

/** Candy and space ask for their standings as for any ranking. Null for a run of another kind. */
export function raceRanking(
  context: PlayerContext,
  { activityId, activityParam }: pbMsg.NcGetActivityRank,
): Promise<pbMsg.NsGetActivityRank> | null {
  const type = context.calendar.runById(activityId)?.type;
  const race = [candy, space].find((one) => one.type === type);
  if (!race) return null;
  return Racer.with(race, context, context.player, activityId, (racer) =>
    racer.ranking(race === space ? stageMatch(racer, Number(activityParam)) : racer.started()),
  );
}
