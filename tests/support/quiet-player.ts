import type { ScheduleName } from '../../content/calendar';
import { popups } from '../../src/activities/popups/ports';
import { override } from '../../src/core/port';
import { PlayerManager } from '../../src/player/player-manager';
import { GameRun } from '../game/start-game';

/** A player of this level in the lane, while the event runs. Only the `kept` pop-ups come. */
export async function quietPlayer(
  event: ScheduleName,
  level: number,
  ...kept: string[]
): Promise<GameRun> {
  const run = await GameRun.start({
    screens: {
      install(scope) {
        const others = Object.keys(popups).filter((name) => !kept.includes(name));
        const none = Object.fromEntries(others.map((name) => [name, undefined]));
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
