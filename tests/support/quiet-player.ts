import type { ScheduleName } from '../../content/calendar';
import { popups } from '../../src/activities/popups/ports';
import { override } from '../../src/core/port';
import { PlayerManager } from '../../src/player/player-manager';
import { GameRun } from '../game/start-game';

/** A player of this level in the lane, while the event runs. No offer pops up. */
export async function quietPlayer(event: ScheduleName, level: number): Promise<GameRun> {
  const run = await GameRun.start({
    screens: {
      install(scope) {
        const none = Object.fromEntries(Object.keys(popups).map((name) => [name, undefined]));
        scope.defer(override(popups, none));
      },
    },
  });
  PlayerManager.instance.userData.playerData.level = level;
  PlayerManager.forceSync();
  await run.runEvents(event);
  await run.untilShown('tab_bar');
  return run;
}
