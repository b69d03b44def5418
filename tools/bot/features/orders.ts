import { ScrollView } from '../../../src/engine';
import type { BaseTask } from '../../../src/tasks/base-task';
import { TaskRewardType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { TaskView } from '../../../src/tasks/task-view';
import { type BoardSnapshot, mainBoard, NOWHERE } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('orders', { all: ['deliver'] });

const itemRewards = [TaskRewardType.RewardGood, TaskRewardType.RosePassItem];

export const feature = defineBotFeature(() => ({ tactics: { deliver: deliverBest } }));

/** Delivers the order that pays most, because two orders may need the same item. */
export function deliverBest({
  orders,
  data,
}: Pick<BoardSnapshot, 'orders' | 'data'>): Move | undefined {
  const [order] = orders
    .filter((one) => one.checkTaskComplete())
    .sort((a, b) => b.configModel.rewardMagicnum - a.configModel.rewardMagicnum);
  return order && deliver(order, data);
}

/** Scrolls to the order's card. The strip may be several screens long. */
export function scrollToOrder(order: BaseTask): void {
  const strip = TaskView.instantiate;
  const card = strip?.cardOf(order)?.node;
  if (card) strip?.node.component(ScrollView).scrollToNode(card);
}

export function deliver(order: BaseTask, { boardType, kind } = mainBoard()): Move {
  const change = Ledger.of(order.taskItems.map(({ goodId }) => [goodId, -1]));
  for (const { type, count, goodId } of TaskManager.instance.payableRewardsOf(order, boardType)) {
    if (type === TaskRewardType.RewardStar) change.add(resourceName(kind.saleResource), count);
    if (itemRewards.includes(type) && goodId) change.add(goodId, count);
  }
  const stored = TaskManager.instance.warehouseItemsToDeliver(order, boardType);
  return {
    name: named('deliver'),
    change,
    watchSeconds: 1,
    byRules() {
      if (!TaskManager.instance.deliver(order, boardType, NOWHERE, stored)) {
        throw new Error(`Order ${order.taskId} could not be delivered.`);
      }
    },
    async byTouch(touch) {
      // When an order has just become ready, its card is still moving to another place.
      touch.wait(0.6);
      const card = () => TaskView.instantiate?.cardOf(order)?.node;
      await touch.tap(() => (card()?.activeInHierarchy ? card() : undefined));
      if (stored.length === 0) return;
      await touch.tap('confirm_btn');
      await touch.handleWindowsUntil(() => !visibleNode('board_order_view'));
    },
  };
}
