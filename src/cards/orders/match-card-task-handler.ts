import { BoardType } from '../../board/model/game-board-define';
import { LimitCardBoxTaskModel, LimitChiefCardBoxTaskModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { CardController } from '../model/card-controller';
import { CardTaskHandler } from './card-task-handler';
import { MatchCardTask } from './card-tasks';
import { cardOrderBoards } from './ports';

/**
 * Opens an order for a season's card box whenever the player has delivered a few orders on a board.
 */
export class MatchCardTaskHandler extends CardTaskHandler<MatchCardTask> {
  /**
   * For each board, the value of `deliveriesSinceAppStart` when the count was last restarted. Only
   * later deliveries count towards the next card order.
   */
  private readonly countStart = new Map<BoardType, number>();

  override initTasks(): void {
    this.registerRows(MatchCardTask, LimitCardBoxTaskModel.modelsArray, BoardType.MAIN);
    this.registerRows(MatchCardTask, LimitChiefCardBoxTaskModel.modelsArray, BoardType.CHEF);
    this.userTaskData.setupTaskLimitedTimeDatas(this.taskType);
  }

  /** Maximum number of orders of this type that can be open on each board. */
  override maxAcceptCount(): number {
    return tunables.cardOrdersAtOnce;
  }

  /**
   * Returns the seconds that the player would have for this order if it started now. The time ends
   * with the season or with the order's board at the latest.
   */
  secondsIfStartedNow({ timeLimit, boardType }: MatchCardTask): number {
    const boardEnd = cardOrderBoards[boardType]?.closesAt() ?? Number.POSITIVE_INFINITY;
    const end = Math.min(CardController.instance.curMatchEndTime, boardEnd);
    return Math.min(timeLimit, end - TickManager.timestamp);
  }

  startTimeLimit(task: MatchCardTask): void {
    this.setTaskLimitedTimeData(task, TickManager.timestamp + this.secondsIfStartedNow(task));
  }

  protected get isOffered(): boolean {
    return CardController.instance.cardActivityValid;
  }

  protected openDueTasks(board: BoardType): MatchCardTask[] {
    const delivered =
      this.taskManager.deliveriesSinceAppStart(board) - (this.countStart.get(board) ?? 0);
    if (this.openableOrderCount(board) <= 0 || delivered < tunables.ordersPerCardOrder) return [];
    const task = this.openRandomAvailableTask(this.registeredTasksFor(board), board);
    if (task) this.startTimeLimit(task);
    if (this.openableOrderCount(board) > 0) this.restartCountToNextOrder(board);
    return task ? [task] : [];
  }

  protected override onTaskComplete(task: MatchCardTask): void {
    this.removeTaskLimitedTimeData(task);
    // Deliveries don't count while the maximum number of card orders is open.
    if (this.openableOrderCount(task.boardType) === 1) this.restartCountToNextOrder(task.boardType);
  }

  private openableOrderCount(board: BoardType): number {
    return this.maxAcceptCount() - this.getDoingTasksOn(board).length;
  }

  private restartCountToNextOrder(board: BoardType): void {
    this.countStart.set(board, this.taskManager.deliveriesSinceAppStart(board));
  }
}
