import { type StandInRun, setTestActivities } from '../../src/activities/set-test-activities';
import { PlayerManager } from '../../src/player/player-manager';
import type { pbMsg } from '../../src/protocol/messages';
import {
  allowPurchases,
  goToBoard,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
  waitForWindow,
} from './open-game';
import type { Scene, SceneContext } from './scene';
import { openSampleOrdersWithItems } from './scenes/orders';

/** `detail` is the part of `--state` after the first "-". */
type State = (context: SceneContext, detail: string) => unknown;

/**
 * Creates the scene of a live event. The event is running, and the player is on the main board.
 * `--state` names what happens then, and the first state is the default.
 */
export function eventScene(
  run: pbMsg.EnActivityType | StandInRun,
  states: Readonly<Record<string, State>>,
  level = 16,
): Scene {
  const names = Object.keys(states);
  const scene: Scene = async (context) => {
    const [name = '', ...detail] = (context.state || (names[0] ?? '')).split('-');
    const state = states[name];
    if (!state)
      throw new Error(`This scene has no state "${name}". Its states are ${names.join(', ')}.`);

    await openGameWithStatusBar(context);
    allowPurchases();
    PlayerManager.instance.userData.playerData.level = level;
    setTestActivities(run);
    await openMainScreenWithRoom(context);
    await playSeconds(context, 1);
    openSampleOrdersWithItems();
    await goToBoard(context);

    await state(context, detail.join('-'));
    await waitForWindow(context);
    await playSeconds(context, 0.3);
  };
  scene.shots = names;
  return scene;
}
