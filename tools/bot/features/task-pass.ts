import { ClientButtonType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { MainBPController } from '../../../src/passcard/task-pass/main-bp-controller';
import { MainLineOpenPanelViewController } from '../../../src/passcard/task-pass/task-pass-windows';
import { defineBotFeature, type Move } from '../feature';
import { passTactic } from '../passes';

/** Tasks count by themselves; the rewards are those of any pass. */
export const feature = defineBotFeature((bot) => ({
  tactics: {
    collect: start,
    leisure: passTactic(bot, 'mainLine', async (touch) => {
      await touch.tapEntrance(ClientButtonType.MAIN_LINE_BP);
      if (MainBPController.instance.hasTasks()) await touch.tap('rewards_btn');
    }),
  },
  windows: { main_bp_task_view: (touch) => touch.tap('main_bp_task_view/panel/close_btn') },
}));

/** Where there are screens, the window that offers the run starts it with its usual button. */
function start(): Move | undefined {
  const tasks = MainBPController.instance;
  if (Entry.getController(MainLineOpenPanelViewController) || !tasks.canStart()) return undefined;
  return { name: 'start the task pass', byRules: () => tasks.firstOpenBp(), byTouch: () => {} };
}
