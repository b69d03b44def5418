import { orders } from '../board/model/ports';
import { boardPorts, boardViewHooks } from '../board/view/ports';
import { MergeLineViewController } from '../board/view/screens/chain/merge-line-view-controller';
import { retireChains } from '../board/view/screens/retire-chains';
import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { statusPorts } from '../ui/status/ports';
import { JumpAnimation } from './jump-animation';
import { taskPorts } from './ports';
import { TaskManager } from './task-manager';
import { TaskView } from './task-view';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';

/** Orders, their strip, and the box of unclaimed items. */
export const ordersFeature = defineFeature({
  managers: [TaskManager],
  install(scope) {
    scope.provide(orders, {
      getAllNeedItemIds: (board) => TaskManager.instance.getAllNeedItemIds(board),
    });
    scope.provide(taskPorts, { recycleItems: ({ id }) => retireChains(id) });
  },
  screens: {
    controllers: [UnclaimedItemListViewController],
    views: {
      UnclaimedItemListView: () => import('./unclaimed/unclaimed-item-list-view'),
    },
    components: [JumpAnimation],
    install(scope) {
      scope.add(boardViewHooks.changed, ({ boardData }) =>
        TaskManager.instance.refreshTasks(boardData.boardType),
      );
      scope.add(boardViewHooks.showNextStep, ({ boardData }) => {
        const { seen } = TaskView;
        return seen?.boardType === boardData.boardType && seen.hasNextStep;
      });
      scope.provide(boardPorts, { createOrderStrip: () => new TaskView() });
      scope.provide(statusPorts, {
        waitingBox: () => TaskView.seen?.getUnclaimedBtnWorldPos() ?? null,
      });
      scope.provide(taskPorts, {
        explainItem: (itemId) => Entry.require(MergeLineViewController).showView(itemId),
      });
    },
  },
});
