/*
 * Keeps the main album's orders going on the main and chef boards. Orders are grouped by their
 * group number, and a group gets a new random order only while none of its orders is open.
 * Replacements come from the same group, too.
 */
import { BoardType } from '../../board/model/game-board-define';
import { ChiefCardBoxTaskModel, MainCardBoxTaskModel } from '../../config/models';
import { groupBy } from '../../core/collections';
import { TaskState } from '../../tasks/task-interface';
import { CardController } from '../model/card-controller';
import { CardTaskHandler } from './card-task-handler';
import { MainCardTask } from './card-tasks';

/**
 * Keeps one card order of each group open: after a delivery, another order of the same group
 * follows.
 */
export class MainCardTaskHandler extends CardTaskHandler<MainCardTask> {
  override initTasks(): void {
    this.registerRows(MainCardTask, MainCardBoxTaskModel.modelsArray, BoardType.MAIN);
    this.registerRows(MainCardTask, ChiefCardBoxTaskModel.modelsArray, BoardType.CHEF);
  }

  override maxAcceptCount(board = BoardType.MAIN): number {
    // One order per group can be open, so a board with 3 groups holds at most 3.
    return this.groupsOn(board).length;
  }

  override hasReplacementFor({ boardType, groupId }: MainCardTask): boolean {
    const others = this.registeredTasksFor(boardType).filter((task) => task.groupId === groupId);
    // The open order needs no exclusion of its own, because only orders in the CanNotAccept state
    // are available.
    return this.availableToOpen(others, boardType).length > 0;
  }

  protected get isOffered(): boolean {
    return CardController.instance.levelOk;
  }

  protected openDueTasks(board: BoardType): MainCardTask[] {
    // A group without an available order adds nothing and is tried again at the next call.
    return this.groupsOn(board)
      .filter((group) => group.every(({ taskState }) => taskState !== TaskState.DoTasking))
      .flatMap((group) => this.openRandomAvailableTask(group, board) ?? []);
  }

  private groupsOn(board: BoardType): (readonly MainCardTask[])[] {
    // Orders with group 0 belong to no group, so they are neither opened here nor counted in the
    // maximum.
    const grouped = this.registeredTasksFor(board).filter(({ groupId }) => groupId > 0);
    return [...groupBy(grouped, ({ groupId }) => groupId).values()];
  }
}
