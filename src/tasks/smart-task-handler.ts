import { BoardType } from '../board/model/game-board-define';
import { ItemHelper } from '../board/model/item-helper';
import { SmartTaskModel } from '../config/models';
import { tunables } from '../config/tunables';
import { TickManager } from '../core/tick-manager';
import { random } from '../engine';
import type { pbMsg } from '../protocol/messages';
import { BaseTask } from './base-task';
import type { Makeable } from './makeable-items';
import { makeableByPlayer, makeableNowOnMainBoard } from './player-items';
import { TaskHandler } from './task-handler';
import { TaskState, TaskType } from './task-interface';

export class SmartTask extends BaseTask<pbMsg.SmartTask> {
  protected override getDefaultScore(): number {
    return 70;
  }
}

/** If fewer orders than this are open, the next small order opens at once. */
const FEWEST_ORDERS = 2;

/**
 * Returns whether the next small order may open. There must be a pause between two of them, unless
 * hardly any order is open. Otherwise, small orders would use up all items before the player could
 * merge any into those that the other orders want.
 */
export function isSmartTaskDue(openOrders: number, lastAccepted: number): boolean {
  return (
    openOrders < FEWEST_ORDERS || TickManager.timestamp - lastAccepted >= tunables.smartOrderPause
  );
}

const chainOf = (itemId: string): string => ItemHelper.itemConfigForId(itemId)?.ownchain ?? '';

/**
 * Opens small orders in addition to the orders of the story. Small orders repeat forever, so that
 * the player always has an order.
 */
export class SmartTaskHandler extends TaskHandler<SmartTask> {
  protected readonly board: BoardType = BoardType.MAIN;
  /**
   * Type of the orders that unlock small orders: a small order opens only after `unlockCount`
   * deliveries of this type.
   */
  protected readonly unlockingKind: TaskType = TaskType.MainTask;

  override initTasks(): void {
    for (const row of SmartTaskModel.modelsArray) this.registerTask(new SmartTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return board === this.board;
  }

  override maxAcceptCount(): number {
    return 2;
  }

  /** Opens one order at most. */
  override openNewTasks(deliveredId?: string): SmartTask[] {
    if (this.getStateTaskCount(TaskState.DoTasking) >= this.maxAcceptCount()) return [];
    const open = this.taskManager.getAllDoingTasks(this.board);
    // The order that was just delivered must not open again at once.
    const known = this.findOpenableOrders().filter(({ taskId }) => taskId !== deliveredId);
    const stopgaps = this.findOffersIfStuck(known, open);
    const lastAccepted = this.userTaskData.getTypeAcceptTime(this.taskType);
    if (stopgaps.length === 0 && !isSmartTaskDue(open.length, lastAccepted)) return [];

    const offers = stopgaps.length > 0 ? stopgaps : known;
    // For variety, prefer orders for chains that no other order wants.
    const wanted = new Set(
      open.flatMap((task) => task.taskItems.map((item) => chainOf(item.goodId))),
    );
    const fresh = offers.filter(
      (task) => !task.taskItems.some((one) => wanted.has(chainOf(one.goodId))),
    );
    const choice = fresh.length > 0 ? fresh : offers;
    const next = choice[random.integerBetween(0, choice.length - 1)];
    if (!next) return [];
    this.setTaskState(next, TaskState.DoTasking);
    return [next];
  }

  /**
   * If the player can't make the items of any open order until a producer has refilled, returns the
   * small orders that the player can serve meanwhile. Returns none in the kitchen, where the
   * machines keep the player busy.
   */
  private findOffersIfStuck(
    offers: readonly SmartTask[],
    openOrders: readonly BaseTask[],
  ): SmartTask[] {
    if (this.board !== BoardType.MAIN) return [];
    const makeable = makeableNowOnMainBoard();
    const canFinish = ({ taskItems }: BaseTask) =>
      taskItems.every(({ goodId }) => makeable.ownsOrCanProduce(goodId));
    return openOrders.some(canFinish) ? [] : offers.filter(canFinish);
  }

  private findOpenableOrders(): SmartTask[] {
    const delivered = this.userTaskData.getCompletedTasks(this.unlockingKind).length;
    const makeable = this.makeableItems();
    return this.getAllTasks().filter(
      ({ taskState, taskItems, configModel }) =>
        taskState === TaskState.CanNotAccept &&
        configModel.unlockCount <= delivered &&
        taskItems.every(({ goodId }) => makeable.ownsOrCanProduce(goodId)),
    );
  }

  protected makeableItems(): Makeable {
    return makeableByPlayer();
  }

  protected override onTaskComplete(task: SmartTask): void {
    this.setTaskState(task, TaskState.CanNotAccept);
  }

  protected override needSaveAcceptTime(): boolean {
    return true;
  }
}
