import { popups } from '../../src/activities/popups/ports';
import { override } from '../../src/core/port';
import { PlayerManager } from '../../src/player/player-manager';
import { GameRun } from '../game/start-game';

/** A player of the cups' level in the lane, while the limited cup runs. No offer pops up. */
export async function quietCupPlayer(): Promise<GameRun> {
  const run = await GameRun.start({
    screens: {
      install(scope) {
        const none = Object.fromEntries(Object.keys(popups).map((name) => [name, undefined]));
        scope.defer(override(popups, none));
      },
    },
  });
  PlayerManager.instance.userData.playerData.level = 12;
  PlayerManager.forceSync();
  await run.runEvents('cup');
  await run.untilShown('tab_bar');
  return run;
}
