/*
 * Holds the rules that main and season card orders share: which boards get them, which orders may
 * be opened, and how orders are reset. After a delivery, openNewTasks lets the subclass open what
 * is due through openDueTasks, and only then resets the completed orders. Subclasses register one
 * order per config row and board, and draw from those still waiting.
 */
import { BoardType } from '../../board/model/game-board-define';
import { random } from '../../engine';
import { makeableByPlayer } from '../../tasks/player-items';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskState, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import type { MainCardTask, MatchCardTask } from './card-tasks';
import { cardOrderBoards } from './ports';

/**
 * Manages the card orders of one kind on all boards. Orders return again and again, but never twice
 * in a row.
 */
export abstract class CardTaskHandler<
  T extends MainCardTask | MatchCardTask,
> extends TaskHandler<T> {
  /** Whether the player gets orders of this kind now. */
  protected abstract get isOffered(): boolean;
  /**
   * Opens the orders that are due on the board and returns them. They must already be in the
   * DoTasking state. An empty array means that nothing is due.
   */
  protected abstract openDueTasks(board: BoardType): T[];

  override isTaskValid(board: BoardType): boolean {
    // The main board needs no entry in cardOrderBoards. Another board without an entry counts as
    // closed.
    return (board === BoardType.MAIN || !!cardOrderBoards[board]?.isOpen()) && this.isOffered;
  }

  override getDoingTasksOn(board: BoardType): T[] {
    return this.getDoingTasks().filter(({ boardType }) => boardType === board);
  }

  override openNewTasks(deliveredId?: string, board = BoardType.MAIN): T[] {
    // A delivered order that this handler doesn't know belongs to another kind, so nothing opens
    // here.
    if (deliveredId && !this.getTaskById(deliveredId)) return [];
    // Draw before the reset: the order just completed isn't in the CanNotAccept state yet, so it
    // can't follow itself.
    const next = this.openDueTasks(board);
    this.resetTasks(this.getCompleteTasks());
    return next;
  }

  /** Removes orders without paying their rewards, and opens no new ones. */
  clearDoingTasks(tasksToRemove: readonly T[]): void {
    this.resetTasks(tasksToRemove);
    // The deadline is saved apart from the order's state, so it has to be removed separately.
    for (const task of tasksToRemove) this.removeTaskLimitedTimeData(task);
  }

  protected override needSaveStatedTask(state: TaskState): boolean {
    return state === TaskState.DoTasking;
  }

  protected registerRows(
    Task: new (row: T['configModel'], board: BoardType) => T,
    rows: readonly T['configModel'][],
    board: BoardType,
  ): void {
    for (const row of rows) this.registerTask(new Task(row, board));
  }

  protected registeredTasksFor(board: BoardType): T[] {
    return this.getAllTasks().filter(({ boardType }) => boardType === board);
  }

  protected availableToOpen(tasks: readonly T[], board: BoardType): T[] {
    const makeable = cardOrderBoards[board]?.makeableItems() ?? makeableByPlayer();
    return tasks.filter(
      (task) => task.taskState === TaskState.CanNotAccept && task.canBeOffered(makeable),
    );
  }

  protected openRandomAvailableTask(tasks: readonly T[], board: BoardType): T | undefined {
    const offered = this.availableToOpen(tasks, board);
    // With 3 candidates, a draw of 0.7 gives index 2. An empty list gives undefined, and no state
    // changes.
    const task = offered[Math.floor(random.next() * offered.length)];
    if (task) this.setTaskState(task, TaskState.DoTasking);
    return task;
  }
}

/** Removes all card orders of a board. Call it when the board's event ends. */
export function clearCardOrders(board: BoardType): void {
  for (const type of [TaskType.MainCardTask, TaskType.MatchCardTask]) {
    const handler = TaskManager.instance.getTaskHandler(type);
    if (handler instanceof CardTaskHandler) handler.clearDoingTasks(handler.getDoingTasksOn(board));
  }
}
