import { CAT_ORDER_PAUSE } from '../../../content/tables/tunables';
import { BoardType } from '../../board/model/game-board-define';
import { TickManager } from '../../core/tick-manager';
import { random } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward, timedOrderPriority } from '../../tasks/base-task';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskRewardType, TaskState } from '../../tasks/task-interface';
import { PET_BOARDS } from './pet-define';
import { PetPassCardController } from './pet-pass-card-controller';

const pet = () => PetPassCardController.instance;

/** An order that the event's cat places: it wants certain snacks within a time limit. */
export class PetLimitTask extends BaseTask {
  constructor(
    readonly row: Readonly<pbMsg.CatTask>,
    readonly board: BoardType,
  ) {
    const { id, taskType, taskItems } = row;
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: 0 });
  }

  override get timeLimit(): number {
    return this.row.time;
  }

  protected override getDefaultScore(): number {
    return timedOrderPriority(this.board);
  }

  protected override possibleRewards(): TaskReward[] {
    return [
      { type: TaskRewardType.PetPassValue, count: this.row.bonus },
      { type: TaskRewardType.PetScoreReduce, count: this.row.deduct },
    ];
  }
}

/**
 * Opens the cat's orders, one at a time on each board, after the player has got the first snack.
 * New orders open only on the board where the player is.
 */
export class PetLimitTaskHandler extends TaskHandler<PetLimitTask> {
  override initTasks(): void {
    for (const board of PET_BOARDS) {
      for (const row of pet().getTaskConfigsForBorad(board)) {
        this.registerTask(new PetLimitTask(row, board));
      }
    }
    this.userTaskData.setupTaskLimitedTimeDatas(this.taskType);
  }

  override isTaskValid(board: BoardType): boolean {
    return pet().validForBoard(board);
  }

  override maxAcceptCount(): number {
    return 1;
  }

  override getDoingTasksOn(board: BoardType): PetLimitTask[] {
    return this.getDoingTasks().filter((task) => task.board === board);
  }

  override openNewTasks(_deliveredId?: string, board = BoardType.MAIN): PetLimitTask[] {
    const { data, activity } = pet();
    const now = TickManager.timestamp;
    const isBusy = this.getDoingTasksOn(board).length > 0;
    if (!data.hadGift || now < data.lastSendTs + CAT_ORDER_PAUSE || isBusy) return [];
    const left = activity?.intervalToClose() ?? 0;
    // `getCanNotAccept` leaves out the previous order, which is still marked as complete. So the
    // same order can't be chosen twice in a row.
    const offered = this.getCanNotAccept().filter(
      (one) => one.board === board && one.timeLimit <= left,
    );
    const task = offered[random.integerBetween(0, offered.length - 1)];
    if (!task) return [];
    this.resetTasks(this.getCompleteTasks());
    this.setTaskState(task, TaskState.DoTasking);
    this.setTaskLimitedTimeData(task, now + task.timeLimit);
    data.lastSendTs = now;
    return [task];
  }

  protected override onTaskComplete(task: PetLimitTask): void {
    this.removeTaskLimitedTimeData(task);
  }

  protected override needSaveStatedTask(state: TaskState): boolean {
    return state === TaskState.DoTasking;
  }
}
