import { BoardType } from '../../board/model/game-board-define';
import { SnowtaskModel } from '../../config/models';
import { PlayerManager } from '../../player/player-manager';
import { playerReach } from '../../tasks/player-items';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskState } from '../../tasks/task-interface';
import { passOf } from '../model/pass-card-controller';
import { RosePassTask } from './rose-pass-task';

/** Orders give roses on this board now. */
export const hasRoses = (board: BoardType): boolean =>
  board === BoardType.MAIN && passOf('rose').isValid;

/** One rose order is open while the pass runs. They go round their table, run after run. */
export class RosePassTaskHandler extends TaskHandler<RosePassTask> {
  override initTasks(): void {
    for (const row of SnowtaskModel.modelsArray) {
      if (row.taskType === this.taskType) this.registerTask(new RosePassTask(row));
    }
  }

  override isTaskValid(board: BoardType): boolean {
    return hasRoses(board);
  }

  override maxAcceptCount(): number {
    return 1;
  }

  /** The open order ends here, when it is named as delivered or swapped. */
  override findNextTask(deliveredId?: string): RosePassTask[] {
    const [open] = this.getDoingTasks();
    if (open && open.taskId !== deliveredId) return [];
    if (open) this.setTaskState(open, TaskState.CanNotAccept);

    const { taskData } = PlayerManager.instance.userData;
    const all = this.getAllTasks();
    const start = all.findIndex(({ taskId }) => taskId === taskData.rosePassTaskId) + 1;
    const reach = playerReach();
    const next = [...all.slice(start), ...all.slice(0, start)].find(({ taskItems }) =>
      taskItems.every(({ goodId }) => reach.canMake(goodId)),
    );
    if (!next) return [];
    taskData.rosePassTaskId = next.taskId;
    this.setTaskState(next, TaskState.DoTasking);
    return [next];
  }
}
