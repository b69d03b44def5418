import { BoardType } from '../../board/model/game-board-define';
import { SnowtaskModel } from '../../config/models';
import { PlayerManager } from '../../player/player-manager';
import { makeableByPlayer } from '../../tasks/player-items';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskState } from '../../tasks/task-interface';
import { passOf } from '../model/pass-card-controller';
import { RosePassTask } from './rose-pass-task';

export const canOrdersPayRosettes = (board: BoardType): boolean =>
  board === BoardType.MAIN && passOf('rose').isOpenToPlayer;

/**
 * Keeps one rose order open while the pass runs. The orders come one after the other, as listed in
 * their table. A new run continues where the previous run stopped.
 */
export class RosePassTaskHandler extends TaskHandler<RosePassTask> {
  override initTasks(): void {
    for (const row of SnowtaskModel.modelsArray) this.registerTask(new RosePassTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return canOrdersPayRosettes(board);
  }

  override maxAcceptCount(): number {
    return 1;
  }

  override openNewTasks(): RosePassTask[] {
    const next = this.getDoingTasks().length > 0 ? undefined : this.nextMakeableOrder();
    if (!next) return [];
    PlayerManager.instance.userData.taskData.rosePassTaskId = next.taskId;
    this.setTaskState(next, TaskState.DoTasking);
    return [next];
  }

  override hasReplacementFor(task: RosePassTask): boolean {
    return this.nextMakeableOrder() !== task;
  }

  protected override onTaskComplete(task: RosePassTask): void {
    this.setTaskState(task, TaskState.CanNotAccept);
  }

  /**
   * Returns the first order after the previous one for which the player can make all items. After
   * the end of the table, the search continues at its start, so it can return the previous order
   * again.
   */
  private nextMakeableOrder(): RosePassTask | undefined {
    const { rosePassTaskId } = PlayerManager.instance.userData.taskData;
    const all = this.getAllTasks();
    const start = all.findIndex(({ taskId }) => taskId === rosePassTaskId) + 1;
    const reach = makeableByPlayer();
    return [...all.slice(start), ...all.slice(0, start)].find(({ taskItems }) =>
      taskItems.every(({ goodId }) => reach.ownsOrCanProduce(goodId)),
    );
  }
}
