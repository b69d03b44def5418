import { BoardType } from '../../board/model/game-board-define';
import {
  ChallengeFinalTaskModel,
  SummerSmartTaskModel,
  SummerTaskModel,
} from '../../config/models';
import { random } from '../../engine';
import { makeableByPlayer } from '../../tasks/player-items';
import { isSmartTaskDue } from '../../tasks/smart-task-handler';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskState, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import type { CupData } from './cup-data';
import { type BaseCupTask, CupLimitTask, CupSmartTask, CupTask } from './cup-tasks';
import { userCups } from './user-cup-data-model';

/** Manages the orders of one kind for all cups. Only the orders of the current cup are active. */
abstract class BaseCupTaskHandler<T extends BaseCupTask> extends TaskHandler<T> {
  /**
   * Returns the orders that may open next, starting with the best. `waiting` contains the current
   * cup's orders that aren't open.
   */
  protected abstract nextCandidates(waiting: readonly T[], deliveredId?: string): readonly T[];

  override isTaskValid(board: BoardType): boolean {
    return board === BoardType.CUP;
  }

  override maxAcceptCount(): number {
    return 1;
  }

  tasksOf(cupId = userCups().curCupId): T[] {
    return this.getAllTasks().filter((task) => task.cupId === cupId);
  }

  override getDoingTasks(): T[] {
    const { curCupId } = userCups();
    return super.getDoingTasks().filter(({ cupId }) => cupId === curCupId);
  }

  override openNewTasks(deliveredId?: string): T[] {
    const room = this.maxAcceptCount() - this.getDoingTasks().length;
    if (room <= 0) return [];
    const waiting = this.tasksOf().filter(({ taskState }) => taskState === TaskState.CanNotAccept);
    const next = this.nextCandidates(waiting, deliveredId).slice(0, room);
    for (const task of next) this.setTaskState(task, TaskState.DoTasking);
    return next;
  }
}

function makeableTasks<T extends BaseCupTask>(tasks: readonly T[]): T[] {
  const reach = makeableByPlayer(BoardType.CUP);
  return tasks.filter(({ taskItems }) =>
    taskItems.every(({ goodId }) => reach.ownsOrCanProduce(goodId)),
  );
}

/**
 * The cup's main orders. Each has its own row in a table, and they open in the order of the rows.
 */
export class CupTaskHandler extends BaseCupTaskHandler<CupTask> {
  override initTasks(): void {
    for (const row of SummerTaskModel.modelsArray) this.registerTask(new CupTask(row));
  }

  override maxAcceptCount(): number {
    return 2;
  }

  override tryRoundGroup(): void {
    const round = this.tasksOf().filter(({ groupId }) => groupId > 0);
    const isOver = round.every(({ taskState }) => taskState === TaskState.CompleteTask);
    if (isOver) this.resetTasks(round);
  }

  protected nextCandidates(waiting: readonly CupTask[]): CupTask[] {
    return makeableTasks(waiting);
  }
}

/** Small orders that come back again and again, so that the player never runs out of orders. */
export class CupSmartTaskHandler extends BaseCupTaskHandler<CupSmartTask> {
  override initTasks(): void {
    for (const row of SummerSmartTaskModel.modelsArray) this.registerTask(new CupSmartTask(row));
  }

  protected nextCandidates(waiting: readonly CupSmartTask[], deliveredId?: string): CupSmartTask[] {
    const open = this.taskManager.getAllDoingTasks(BoardType.CUP);
    const lastAccepted = this.userTaskData.getTypeAcceptTime(this.taskType);
    if (!isSmartTaskDue(open.length, lastAccepted)) return [];
    const offers = makeableTasks(waiting).filter(({ taskId }) => taskId !== deliveredId);
    return offers.slice(random.integerBetween(0, Math.max(offers.length - 1, 0)));
  }

  protected override onTaskComplete(task: CupSmartTask): void {
    this.resetTasks([task]);
  }

  protected override needSaveAcceptTime(): boolean {
    return true;
  }
}

/**
 * The great order, which wins the cup. It is open from the cup's first challenge until it is
 * delivered.
 */
export class CupLimitTaskHandler extends BaseCupTaskHandler<CupLimitTask> {
  override initTasks(): void {
    for (const row of ChallengeFinalTaskModel.modelsArray) this.registerTask(new CupLimitTask(row));
  }

  protected nextCandidates(waiting: readonly CupLimitTask[]): CupLimitTask[] {
    return waiting.filter(({ cup }) => cup?.state !== 'new');
  }
}

export const cupTaskHandlers = {
  [TaskType.CupLimitTask]: CupLimitTaskHandler,
  [TaskType.CupTask]: CupTaskHandler,
  [TaskType.CupSmartTask]: CupSmartTaskHandler,
};

export function resetCupTasks({ cupId }: CupData): void {
  for (const type of Object.keys(cupTaskHandlers)) {
    const handler = TaskManager.instance.getTaskHandler(Number(type));
    if (handler instanceof BaseCupTaskHandler) handler.resetTasks(handler.tasksOf(cupId));
  }
}
