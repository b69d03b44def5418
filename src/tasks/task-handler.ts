import type { BoardType } from '../board/model/game-board-define';
import { ItemHelper } from '../board/model/item-helper';
import { Logger } from '../core/logger';
import { TickManager } from '../core/tick-manager';
import { PlayerManager } from '../player/player-manager';
import type { TaskData } from '../player/task-data';
import type { pbMsg } from '../protocol/messages';
import type { BaseTask } from './base-task';
import { TaskState, type TaskType } from './task-interface';

/** What kinds of orders know of each other. */
export interface AllTasks {
  getAllDoingTasks(board: BoardType): readonly BaseTask[];
  /** Since the game started. */
  deliveryCountOn(board: BoardType): number;
}

/**
 * Has all orders of one kind and decides which of them are open. Each order is in one state, which
 * the player's record mirrors.
 */
export abstract class TaskHandler<T extends BaseTask = BaseTask> {
  private readonly tasks = new Map<string, T>();
  /** In the order in which they came to the state. */
  private readonly states: Readonly<Record<TaskState, Map<string, T>>> = {
    [TaskState.CanNotAccept]: new Map(),
    [TaskState.DoTasking]: new Map(),
    [TaskState.CompleteTask]: new Map(),
  };

  constructor(
    readonly taskType: TaskType,
    protected readonly taskManager: AllTasks,
  ) {}

  /** Makes the orders from their table, each in the state in which it was saved. */
  abstract initTasks(): void;
  abstract isTaskValid(board: BoardType): boolean;
  /** How many may be open at once. */
  abstract maxAcceptCount(): number;
  /** Opens orders if there is room, and returns which. `deliveredId`, of any kind, has just ended. */
  abstract acceptNextTasks(deliveredId?: string, board?: BoardType): T[];

  /** Whether another order would come for this one, if the player swapped it. */
  canReplace(_task: T): boolean {
    return true;
  }
  /** Offers a group's orders again when all of them are done; without an id, those of every group. */
  tryRoundGroup(_groupId?: number): void {}
  /** The strip shows another board than before. */
  onTaskViewChange(_board: BoardType): void {}
  protected onTaskComplete(_task: T): void {}
  protected needSaveStatedTask(_state: TaskState): boolean {
    return true;
  }
  protected needSaveAcceptTime(): boolean {
    return false;
  }

  protected get userTaskData(): TaskData {
    return PlayerManager.instance.userData.taskData.getNormalTaskData();
  }

  // ---- orders ----

  /** Leaves out an order for an item that no table has. Its saved state waits for better tables. */
  registerTask(task: T): void {
    const { taskId, taskItems } = task;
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
  /** Only a kind that is valid on several boards has to tell them apart. */
  getDoingTasksOn(_board: BoardType): T[] {
    return this.getDoingTasks();
  }
  getCompleteTasks(): T[] {
    return [...this.states[TaskState.CompleteTask].values()];
  }
  getCanNotAccept(): T[] {
    return [...this.states[TaskState.CanNotAccept].values()];
  }
  getStateTaskCount(state: TaskState): number {
    return this.states[state].size;
  }

  // ---- states ----

  /** The orders begin again, as for a new run of their event. The caller opens the first ones. */
  resetTasks(tasks: readonly T[] = this.getAllTasks()): void {
    for (const task of tasks) this.setTaskState(task, TaskState.CanNotAccept);
  }

  setTaskComplete(task: T): void {
    this.setTaskState(task, TaskState.CompleteTask);
    this.onTaskComplete(task);
  }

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

  // ---- orders that run out ----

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
