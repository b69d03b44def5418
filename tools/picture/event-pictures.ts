import { runActivities, type StandInRun } from '../../src/activities/run-activities';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { timers } from '../../src/engine';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import type { pbMsg } from '../../src/protocol/messages';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { opened, openGame, play, settle } from './open-game';
import type { Scene, SceneContext } from './scene';
import { openOrders } from './scenes/orders';

/** `detail` is what follows the first "-" of --state. */
type State = (context: SceneContext, detail: string) => unknown;

/**
 * The scene of an event: it runs, the player is on the main board, and --state names what happens
 * then. The first state is the default.
 */
export function eventPictures(
  run: pbMsg.EnActivityType | StandInRun,
  states: Readonly<Record<string, State>>,
  level = 16,
): Scene {
  const names = Object.keys(states);
  const scene: Scene = async (context) => {
    const [name = '', ...detail] = (context.state || (names[0] ?? '')).split('-');
    const state = states[name];
    if (!state) throw new Error(`The states of this scene are ${names.join(', ')}.`);

    await openGame(context);
    Object.defineProperty(SDKManager.Pay, 'hasPay', { value: true });
    PlayerManager.instance.userData.playerData.level = level;
    runActivities(run);
    Entry.require(TabBarManager).currentGameModule = GameModule.Main;
    await opened(context, Entry.require(MainViewController), undefined);
    const tabs = Entry.require(TabBarManager).currentTabViewController;
    if (tabs) await opened(context, tabs, undefined);
    await play(context, 1);
    openOrders();
    tabs?.showViewController(TabStage.Board);
    await context.screen.until(timers.sleep(3));

    await state(context, detail.join('-'));
    await settle(context);
    await play(context, 0.3);
  };
  scene.shots = names;
  return scene;
}
