import { random } from '../../engine';
import { playerReach } from '../../tasks/player-items';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskState } from '../../tasks/task-interface';
import type { MainCardTask, MatchCardTask } from './card-tasks';

/** Card orders never run out: each comes back, though not twice in a row. */
export abstract class CardTaskHandler<
  T extends MainCardTask | MatchCardTask,
> extends TaskHandler<T> {
  /** Opens those that are due. */
  protected abstract openTasks(): T[];

  override findNextTask(deliveredId?: string): T[] {
    if (deliveredId && !this.getTaskById(deliveredId)) return [];
    const next = this.openTasks();
    this.resetTasks(this.getCompleteTasks());
    return next;
  }

  protected override needSaveStatedTask(state: TaskState): boolean {
    return state === TaskState.DoTasking;
  }

  protected openOneOf(tasks: readonly T[]): T | undefined {
    const reach = playerReach();
    const offered = tasks.filter(
      (task) => task.taskState === TaskState.CanNotAccept && task.isUnlocked(reach),
    );
    const task = offered[Math.floor(random.next() * offered.length)];
    if (task) this.setTaskState(task, TaskState.DoTasking);
    return task;
  }
}
