import type { BoardType } from '../board/model/game-board-define';
import { ItemHelper } from '../board/model/item-helper';
import { Logger } from '../core/logger';
import { TickManager } from '../core/tick-manager';
import { PlayerManager } from '../player/player-manager';
import type { TaskData } from '../player/task-data';
import type { pbMsg } from '../protocol/messages';
import type { BaseTask } from './base-task';
import { TaskState, type TaskType } from './task-interface';

/** What a handler can ask about the orders of other types. */
export interface AllTasks {
  getAllDoingTasks(board: BoardType): readonly BaseTask[];
  deliveriesSinceAppStart(board: BoardType): number;
}

/**
 * Manages all orders of one type, and decides which of them are open. Each order is in one state,
 * which is also saved in the player's record.
 */
export abstract class TaskHandler<T extends BaseTask = BaseTask> {
  private readonly tasks = new Map<string, T>();
  /** The orders in each state, in the sequence in which they got there. */
  private readonly states: Readonly<Record<TaskState, Map<string, T>>> = {
    [TaskState.CanNotAccept]: new Map(),
    [TaskState.DoTasking]: new Map(),
    [TaskState.CompleteTask]: new Map(),
  };

  constructor(
    readonly taskType: TaskType,
    protected readonly taskManager: AllTasks,
  ) {}

  /** Creates the orders from their table, each in its saved state. */
  abstract initTasks(): void;
  abstract isTaskValid(board: BoardType): boolean;
  /** Returns how many orders of this type may be open at once. */
  abstract maxAcceptCount(): number;
  /**
   * Opens new orders if there is room for them, and returns them. `deliveredId` is the order that
   * has just ended. It can be of any type.
   */
  abstract openNewTasks(deliveredId?: string, board?: BoardType): T[];

  /** Whether another order would open if the player swapped this one. */
  hasReplacementFor(_task: T): boolean {
    return true;
  }
  /**
   * Makes the orders of a group available again if all of them are completed. Without an id, does
   * this for every group.
   */
  tryRoundGroup(_groupId?: number): void {}
  /** Called when the strip shows another board than before. */
  onTaskViewChange(_board: BoardType): void {}
  protected onTaskComplete(_task: T): void {}
  /**
   * Whether the player's record remembers this state of an order. If not, the order is available
   * again after a restart.
   */
  protected needSaveStatedTask(_state: TaskState): boolean {
    return true;
  }
  protected needSaveAcceptTime(): boolean {
    return false;
  }

  /** The player's record of orders, which the handlers of all types share. */
  protected get userTaskData(): TaskData {
    return PlayerManager.instance.userData.taskData.getNormalTaskData();
  }

  // ---- orders ----

  /**
   * Adds an order, unless its row has another handler's type. A delivery ends an order only in the
   * handler of its type, so this order would stay open and could be delivered again and again.
   *
   * An order isn't added either if the tables lack an item that it wants. In that case its saved
   * state is kept, because later tables may have the item.
   */
  registerTask(task: T): void {
    const { taskId, taskItems, taskType } = task;
    if (taskType !== this.taskType) return;
    if (!taskItems.every(({ goodId }) => ItemHelper.itemConfigForId(goodId))) return;
    this.tasks.set(taskId, task);
    this.setTaskState(task, task.taskState ?? this.savedState(taskId));
  }

  getAllTasks(): T[] {
    return [...this.tasks.values()];
  }
  getTaskById(taskId: string): T | undefined {
    return this.tasks.get(taskId);
  }
  getDoingTasks(): T[] {
    return [...this.states[TaskState.DoTasking].values()];
  }
  /** Must be overridden for a type with orders on several boards. */
  getDoingTasksOn(_board: BoardType): T[] {
    return this.getDoingTasks();
  }
  /** Returns the orders that are over: delivered, replaced or expired. */
  getCompleteTasks(): T[] {
    return [...this.states[TaskState.CompleteTask].values()];
  }
  /** Returns the orders that are neither open nor completed. */
  getCanNotAccept(): T[] {
    return [...this.states[TaskState.CanNotAccept].values()];
  }
  getStateTaskCount(state: TaskState): number {
    return this.states[state].size;
  }

  // ---- states ----

  /**
   * Makes the orders available again, for example when their live event reopens. This opens none of
   * them: the caller has to open the first orders.
   */
  resetTasks(tasks: readonly T[] = this.getAllTasks()): void {
    for (const task of tasks) this.setTaskState(task, TaskState.CanNotAccept);
  }

  /** For some types, `onTaskComplete` makes the order available again at once. */
  setTaskComplete(task: T): void {
    this.setTaskState(task, TaskState.CompleteTask);
    this.onTaskComplete(task);
  }

  /**
   * Changes the state of an order, also in the player's record. The caller has to ask for a save.
   */
  setTaskState(task: T, state: TaskState): void {
    const { taskId } = task;
    task.taskState = state;
    for (const [key, tasks] of Object.entries(this.states)) {
      if (Number(key) === state) tasks.set(taskId, task);
      else tasks.delete(taskId);
    }
    const { userTaskData: saved, taskType } = this;
    const isNew = state === TaskState.DoTasking && !saved.checkTaskDoing(taskId, taskType);
    if (isNew && this.needSaveAcceptTime()) {
      saved.updateTypeAcceptTime(taskType, TickManager.timestamp);
    }
    saved.updateTaskState(taskId, taskType, state, this.needSaveStatedTask(state));
  }

  setTaskStateWithId(taskId: string, state: TaskState): void {
    const task = this.tasks.get(taskId);
    if (task) this.setTaskState(task, state);
    else Logger.error(`task ${taskId} not found`);
  }

  private savedState(taskId: string): TaskState {
    const { userTaskData: saved, taskType } = this;
    if (saved.checkTaskDoing(taskId, taskType)) return TaskState.DoTasking;
    const isComplete = saved.checkTaskComplete(taskId, taskType);
    return isComplete ? TaskState.CompleteTask : TaskState.CanNotAccept;
  }

  // ---- orders with a time limit ----

  setTaskLimitedTimeData({ taskId }: T, end = TickManager.timestamp): void {
    this.userTaskData.setTaskLimitedTimeData(taskId, this.taskType, end);
  }
  getTaskLimitedTimeData({ taskId }: T): pbMsg.TaskLimitedTimeData | undefined {
    return this.userTaskData.getTaskLimitedTimeData(taskId, this.taskType);
  }
  removeTaskLimitedTimeData({ taskId }: T): void {
    this.userTaskData.removeTaskLimitedTimeData(taskId, this.taskType);
  }

  findTimeoutTasks(): T[] {
    return this.getDoingTasks().filter((task) => {
      const end = this.getTaskLimitedTimeData(task)?.timestamp ?? 0;
      return end > 0 && end <= TickManager.timestamp;
    });
  }
}
