/*
 * Brings one pass to a chosen level and then shows a window, or the order strip on the board, for
 * a picture. A test activity is started, and its run is handed to the pass that the state names.
 * Points, purchase and claimed rewards are written to that pass before the main screen opens, so
 * the windows start from finished data.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { PassReward } from '../../../src/passcard/model/pass-define';
import { CellState } from '../../../src/passcard/model/pass-record';
import { type PassName, passNames } from '../../../src/passcard/model/pass-settings';
import { passes } from '../../../src/passcard/model/ports';
import {
  PassCardRemindViewController,
  PassCardSureViewController,
} from '../../../src/passcard/reminder/remind-view-controllers';
import {
  ButterFlyUpgradeViewController,
  CongratsViewController,
  PassCardUnlockViewController,
  PassRuleViewController,
} from '../../../src/passcard/window/dialog-controllers';
import { passWindowOf } from '../../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import {
  allowPurchases,
  goToBoard,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
} from '../open-game';
import type { Scene } from '../scene';
import { openSampleOrdersWithItems } from './orders';

const states: Readonly<Record<string, (name: PassName) => unknown>> = {
  window: (name) => passWindowOf(name).showView(),
  up: (name) => passWindowOf(name).showView(true),
  rule: (name) => Entry.require(PassRuleViewController).showView(name),
  remind: (name) => Entry.require(PassCardRemindViewController).showView({ name }),
  // This entry and the three below ignore the pass name. For them it matters only to the data that
  // the scene prepares.
  sure: () => Entry.require(PassCardSureViewController).showView(),
  unlock: () =>
    Entry.require(PassCardUnlockViewController).showView({ unlockLevel: 11, unlockPrice: 300 }),
  upgrade: () => void Entry.require(ButterFlyUpgradeViewController).showViewWithLevel(11),
  congrats: () => Entry.require(CongratsViewController).showView(true),
};

/**
 * The passes. `--state` is a key of `states` or strip, followed by a pass and its level, as in
 * window-candy-30.
 */
export const scene: Scene = async (context) => {
  // window-candy-30 gives window, candy and 30. Plain window means rose at level 10.
  const [state = '', passName = 'rose', level = '10'] = (context.state || 'window').split('-');
  const name = passName as PassName;
  await openGameWithStatusBar(context);
  allowPurchases();
  PlayerManager.instance.userData.playerData.level = 16;
  setTestActivities(pbMsg.EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);
  // Taken while rose still has the run. The override then gives rose null and the named pass the
  // run. If the named pass is rose, both keys are the same and the later one wins, so rose keeps
  // its run.
  const run = passOf('rose').activity;
  // Only one pass may belong to the run, because two passes would share its record.
  overrideSlot(passes, { rose: { run: () => null }, [name]: { run: () => run } });

  const pass = passOf(name);
  const record = pass.passCardData;
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(Number(level)) + 12);
  // In remind the pass stays without this purchase.
  if (record && state !== 'remind') pass.buySuccess(PassReward.Middle, record);
  // At level 10 this grants the claimable cells with an index below 9 and leaves later ones
  // unclaimed for the picture.
  pass.grantClaimable(
    pass.cellsInState(CellState.Claimable).filter(({ index }) => index < pass.level - 1),
  );
  pass.markTopLevelCelebrated();

  await openMainScreenWithRoom(context);
  await playSeconds(context, 1);
  // strip has no entry in `states`, so the call below does nothing for it and the board stays in
  // view.
  if (state === 'strip') {
    openSampleOrdersWithItems();
    await goToBoard(context);
  }
  states[state]?.(name);
  // The window about the new level closes by itself, so its picture is taken earlier.
  await playSeconds(context, state === 'upgrade' ? 0.7 : 2);
};

// rose gets no shot with its name, because plain window already shows it.
scene.shots = [
  ...Object.keys(states),
  'strip',
  ...passNames.filter((name) => name !== 'rose').map((name) => `window-${name}`),
  'window-candy-30',
];
