/*
 * Runs the story orders of the main board, each of which moves through three states. An order
 * waits in CanNotAccept until openNewTasks sets it to DoTasking, and after its completion
 * tryRoundGroup can send it back to waiting if it belongs to a group. The states are changed
 * through setTaskState, and the handler keeps no lists of its own.
 */
import { MOST_STORY_ORDERS } from '../../content/tables/tunables';
import { BoardType } from '../board/model/game-board-define';
import { player } from '../board/model/ports';
import { MainTaskModel } from '../config/models';
import { groupBy } from '../core/collections';
import type { pbMsg } from '../protocol/messages';
import { BaseTask } from './base-task';
import type { Makeable } from './makeable-items';
import { makeableByPlayer } from './player-items';
import { TaskHandler } from './task-handler';
import { TaskState } from './task-interface';

export class MainTask extends BaseTask<pbMsg.MainTask> {
  /**
   * Number of the order's group; 0 if the order comes only once. The orders of a group come again
   * after all of them are completed.
   */
  get groupId(): number {
    return this.configModel.taskgroup;
  }
  override get chainsRetiredByDelivery(): readonly string[] {
    return this.configModel.recyleLines;
  }
}

/**
 * Opens orders in the sequence of their table, as soon as they are unlocked and the player can make
 * their items.
 */
export class MainTaskHandler extends TaskHandler<MainTask> {
  override initTasks(): void {
    for (const row of MainTaskModel.modelsArray) this.registerTask(new MainTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return board === BoardType.MAIN;
  }

  override maxAcceptCount(): number {
    return MOST_STORY_ORDERS;
  }

  override openNewTasks(): MainTask[] {
    const room = this.maxAcceptCount() - this.getStateTaskCount(TaskState.DoTasking);
    // More orders than the maximum would make room negative, and slice(0, -1) would then return
    // all offers but the last instead of none.
    if (room <= 0) return [];
    const offers = this.getAllTasks().filter(
      (task) => task.taskState === TaskState.CanNotAccept && this.isUnlocked(task),
    );
    if (offers.length === 0) return [];
    const makeable = this.makeableItems();
    // Filtering comes before the cut, so an order that can't be made takes no place. With a
    // maximum of 5 and 3 orders open, the first two makeable ones open.
    const next = offers
      .filter(({ taskItems }) => taskItems.every(({ goodId }) => makeable.ownsOrCanProduce(goodId)))
      .slice(0, room);
    for (const task of next) this.setTaskState(task, TaskState.DoTasking);
    return next;
  }

  /**
   * Without a groupId, all groups are checked. Group 0 is skipped even if asked for, as its orders
   * come only once.
   */
  override tryRoundGroup(groupId?: number): void {
    const groups = groupBy(this.getAllTasks(), (task) => task.groupId);
    for (const [id, tasks] of groups) {
      if (id === 0 || (groupId !== undefined && id !== groupId)) continue;
      // One unfinished order holds back its whole group.
      if (tasks.some(({ taskState }) => taskState !== TaskState.CompleteTask)) continue;
      for (const task of tasks) this.setTaskState(task, TaskState.CanNotAccept);
    }
  }

  protected makeableItems(): Makeable {
    return makeableByPlayer();
  }

  /**
   * All three conditions must hold. Reaching exactly the required level is enough, and an empty
   * list of items asks for nothing.
   */
  private isUnlocked({ configModel: { unlockId, Levelunlockid, unlockItems } }: MainTask): boolean {
    return (
      this.userTaskData.checkTasksComplete(unlockId) &&
      player.level() >= Levelunlockid &&
      unlockItems.every((itemId) => player.hasDiscovered(itemId))
    );
  }
}
