import { MainBpTaskModel } from '../../../src/config/models';
import { ClientButtonType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { MainBPController } from '../../../src/passcard/task-pass/main-bp-controller';
import { MainLineOpenPanelViewController } from '../../../src/passcard/task-pass/task-pass-windows';
import { TaskType } from '../../../src/passcard/task-pass/task-type';
import type { pbMsg } from '../../../src/protocol/messages';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';

const named = declareMoves('task pass', { all: ['start the task pass'] });

const POINTS = 'points of the task pass';

/** The task pass. Other moves fulfil its tasks, and its rewards are claimed as in any pass. */
export const feature = defineBotFeature((bot) => {
  const play = passTactics(bot, 'mainLine', async (touch) => {
    await touch.tapEntrance(ClientButtonType.MAIN_LINE_BP);
    if (MainBPController.instance.canEarnPoints()) await touch.tap('rewards_btn');
  });
  return {
    holdings: () => [[POINTS, passOf('mainLine').passCardValue]],
    explainChangesFromNow: explainTasks,
    tactics: { collect: () => start() ?? play.whileBuying(), leisure: play.atLeisure },
    windows: { main_bp_task_view: (touch) => touch.tap('main_bp_task_view/panel/close_btn') },
  };
});

/**
 * Explains changes of the pass's points: players earn points with tasks that they have just
 * finished, and lose all points at the end of the run.
 */
function explainTasks(): Explanation {
  const { taskDatas } = MainBPController.instance;
  const points = passOf('mainLine').passCardValue;
  const [entries, worth] = [[...taskDatas.todayTasks], worthIn(taskDatas)];
  const undone = entries.filter(({ received }) => !received);
  return (open) => {
    const now = MainBPController.instance;
    if (!now.isOnline()) open.explain([[POINTS, -points]]);
    // After a restart, `taskDatas` is another object. Then there is nothing to explain, because a
    // restart doesn't finish any tasks.
    else if (now.taskDatas === taskDatas) {
      const fresh = taskDatas.todayTasks.filter((entry) => !entries.includes(entry));
      const earned = [...undone.map(worth), ...fresh.map(worthIn(taskDatas))];
      open.explain(earned.map((amount) => [POINTS, amount]));
    }
  };
}

/** Returns a function that calculates how many points a task of this set has paid. */
function worthIn({ remedyFactor }: pbMsg.UserMainBpTaskData): (entry: pbMsg.BpTaskData) => number {
  return ({ id, count }) => {
    const row = MainBpTaskModel.getModelById(id);
    if (!row || count < row.taskGoal) return 0;
    return row.taskBonus * (row.taskType === TaskType.FIXED ? 1 : remedyFactor);
  };
}

/**
 * Starts the run. With a screen, that isn't needed: the game offers the run in a window, where the
 * finger taps the usual button.
 */
function start(): Move | undefined {
  const tasks = MainBPController.instance;
  if (Entry.getController(MainLineOpenPanelViewController) || !tasks.canStartRun())
    return undefined;
  return {
    name: named('start the task pass'),
    byRules: () => tasks.beginFirstRun(),
    byTouch: () => {},
  };
}
