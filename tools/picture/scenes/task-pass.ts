/*
 * Draws the task pass, its windows and its progress on the board. Progress is made by dispatching
 * the same event for each kind of task, which the running pass has to receive. So the scene opens
 * the main screen, begins the first run, and goes on to the state after that. The states `board`
 * and `rose` also move to the board before their entry runs.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { Entry } from '../../../src/core/entry';
import { EventManager } from '../../../src/core/event-manager';
import { EventName } from '../../../src/core/event-name';
import { MainBPController } from '../../../src/passcard/task-pass/main-bp-controller';
import {
  BpPassCardViewTriggerType,
  MainLineOpenPanelViewController,
  MainLineUnlockViewController,
  MainLineWelcomeBackViewController,
  openTaskPass,
} from '../../../src/passcard/task-pass/task-pass-windows';
import { PlayerManager } from '../../../src/player/player-manager';
import { TaskDetailType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import {
  allowPurchases,
  goToBoard,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
  waitForWindow,
} from '../open-game';
import type { Scene } from '../scene';

const { POWER, STAR, OREDER, MERGECOUNT } = TaskDetailType;

const count = (type: TaskDetailType, amount: number) =>
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type, count: amount });

function playALittle(): void {
  count(MERGECOUNT, 31);
  count(POWER, 62);
  count(STAR, 28);
  count(OREDER, 2);
}

/**
 * Changes the live `taskDatas` object in place. The callers do this before they count progress or
 * open a window.
 */
const catchUp = () => Object.assign(MainBPController.instance.taskDatas, { remedyFactor: 3 });

const states: Readonly<Record<string, () => void>> = {
  tasks() {
    playALittle();
    openTaskPass(BpPassCardViewTriggerType.CLICKICON);
  },
  done() {
    catchUp();
    // Merges are left out, so just these three kinds receive 280 each.
    for (const type of [POWER, STAR, OREDER]) count(type, 280);
    openTaskPass(BpPassCardViewTriggerType.CLICKICON);
  },
  open: () => Entry.require(MainLineOpenPanelViewController).showView(undefined),
  unlock: () => Entry.require(MainLineUnlockViewController).showView(undefined),
  welcomeBack() {
    catchUp();
    Entry.require(MainLineWelcomeBackViewController).showView(undefined);
  },
  board: playALittle,
  rose() {},
};

/** The task pass, and the order of the rose event in the strip. `--state` is a key of `states`. */
export const scene: Scene = async (context) => {
  const state = context.state || 'tasks';
  await openGameWithStatusBar(context);
  allowPurchases();
  // Set before the main screen opens, so that it is built for a player of level 13.
  PlayerManager.instance.userData.playerData.level = 13;
  await openMainScreenWithRoom(context);
  // `open` shows the window that precedes the run, so there the run must not have begun.
  if (state !== 'open') MainBPController.instance.beginFirstRun();
  await playSeconds(context, 1);
  if (state === 'rose') setTestActivities(pbMsg.EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);
  if (state === 'board' || state === 'rose') {
    await goToBoard(context);
    await waitForWindow(context);
  }
  if (state === 'board') {
    // One merge is counted and its windows are awaited first. `playALittle` then adds 31, which
    // makes 32, and this second step is what the picture catches.
    count(MERGECOUNT, 1);
    await waitForWindow(context);
  }
  states[state]?.();
  await waitForWindow(context);
  // The board gets a shorter wait, 0.8 seconds, so that the picture is taken soon after the
  // progress was counted.
  await playSeconds(context, state === 'board' ? 0.8 : 2.5);
};

scene.shots = Object.keys(states);
