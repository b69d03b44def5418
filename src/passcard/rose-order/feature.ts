import { boardHooks } from '../../board/model/ports';
import { defineFeature } from '../../core/define-feature';
import { strip } from '../../tasks/ports';
import { giveItem, rewardKinds } from '../../tasks/reward-kinds';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { RoseOrderController } from './rose-order-controller';
import { passTaskItemId } from './rose-pass-task';
import { canOrdersPayRosettes, RosePassTaskHandler } from './rose-pass-task-handler';

/**
 * While the rose pass runs, every order also pays one rosette, and a special rose order pays
 * several. A tap on a rosette turns it into roses, the points of the pass.
 */
export const roseOrderFeature = defineFeature({
  controllers: [RoseOrderController],
  install(scope) {
    scope.provide(taskHandlers, { [TaskType.RosePassTask]: RosePassTaskHandler });
    scope.provide(rewardKinds, {
      [TaskRewardType.RosePassItem]: {
        isValid: canOrdersPayRosettes,
        itemId: () => passTaskItemId,
        pay({ count }, payment) {
          for (let i = 0; i < count; i++) giveItem(passTaskItemId, payment, true);
        },
      },
    });
    // The pass may have opened while the game was closed, and then the first rose order is still
    // missing.
    scope.add(boardHooks.entered, (board) => {
      TaskManager.instance.openNewTasks(TaskType.RosePassTask, board);
    });
  },
  screens: {
    install(scope) {
      scope.add(strip.cardFamilies, {
        kinds: [TaskType.RosePassTask],
        prefab: 'remote/-passCard/roseOrder/rose_pass_task_bottom',
        load: async () => (await import('./rose-pass-task-bottom')).RosePassTaskBottom,
      });
    },
  },
});
