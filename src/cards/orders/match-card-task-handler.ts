import { BoardType } from '../../board/model/game-board-define';
import { LimitCardBoxTaskModel } from '../../config/models';
import { tunable } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { CardController } from '../model/card-controller';
import { CardTaskHandler } from './card-task-handler';
import { MatchCardTask } from './card-tasks';

/** Opens an order for a season's box after every few deliveries. */
export class MatchCardTaskHandler extends CardTaskHandler<MatchCardTask> {
  /** Deliveries of this session when the count began. */
  private countedFrom = 0;

  override initTasks(): void {
    for (const row of LimitCardBoxTaskModel.modelsArray) {
      if (row.taskType === this.taskType) this.registerTask(new MatchCardTask(row));
    }
    this.userTaskData.setupTaskLimitedTimeDatas(this.taskType);
  }

  override isTaskValid(board: BoardType): boolean {
    return board === BoardType.MAIN && CardController.instance.cardActivityValid;
  }

  override maxAcceptCount(): number {
    return tunable('30102', 2);
  }

  /** Its time begins now, and ends with the season at the latest. */
  startClock(task: MatchCardTask): void {
    const { curMatchEndTime } = CardController.instance;
    this.setTaskLimitedTimeData(
      task,
      Math.min(curMatchEndTime, TickManager.timestamp + task.timeLimit),
    );
  }

  clearDoingTasks(): void {
    this.resetTasks(this.getDoingTasks());
    this.userTaskData.clearTaskLimitedTimeData(this.taskType);
  }

  protected override openTasks(): MatchCardTask[] {
    const delivered = this.taskManager.completeMainBoardTaskCount - this.countedFrom;
    if (this.freePlaces <= 0 || delivered < tunable('30101', 4)) return [];
    const task = this.openOneOf(this.getAllTasks());
    if (task) this.startClock(task);
    if (this.freePlaces > 0) this.restartCount();
    return task ? [task] : [];
  }

  protected override onTaskComplete(task: MatchCardTask): void {
    this.removeTaskLimitedTimeData(task);
    // Deliveries while all places were taken don't count.
    if (this.freePlaces === 1) this.restartCount();
  }

  private get freePlaces(): number {
    return this.maxAcceptCount() - this.getDoingTasks().length;
  }

  private restartCount(): void {
    this.countedFrom = this.taskManager.completeMainBoardTaskCount;
  }
}
