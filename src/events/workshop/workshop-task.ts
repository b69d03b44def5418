import { BoardType } from '../../board/model/game-board-define';
import { ShoptaskModel } from '../../config/models';
import { random } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward } from '../../tasks/base-task';
import { makeableByPlayer } from '../../tasks/player-items';
import { TaskHandler } from '../../tasks/task-handler';
import { TaskRewardType, TaskState } from '../../tasks/task-interface';
import { WorkshopController } from './workshop-controller';

/** An order of a shift. It pays stars like any other order, and far more bells. */
export class WorkshopTask extends BaseTask {
  constructor(private readonly row: Readonly<pbMsg.Shoptask>) {
    const { id, taskType, taskItems, rewardMagicnum } = row;
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum });
  }

  /** Whether the order can come again after it was delivered. */
  get loop(): boolean {
    return this.row.cycle > 0;
  }
  /** Id of the order that must be delivered before this one. */
  get unlockId(): string {
    return this.row.infortask;
  }
  get points(): number {
    return this.row.score;
  }

  isGroupFirstTask(): boolean {
    return Number(this.unlockId) === 0;
  }

  /** Keeps this card at the start of the row of order cards, even before orders that are ready. */
  protected override getDefaultScore(): number {
    return 300;
  }

  protected override possibleRewards(): TaskReward[] {
    return [
      { type: TaskRewardType.WorkshopPassValue, count: this.points },
      { type: TaskRewardType.RewardStar, count: this.row.rewardMagicnum },
    ];
  }
}

/**
 * Opens one order at a time while a shift is running: the first one of a group, then those that it
 * unlocks.
 */
export class WorkshopTaskHandler extends TaskHandler<WorkshopTask> {
  override initTasks(): void {
    for (const row of ShoptaskModel.modelsArray) this.registerTask(new WorkshopTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return board === BoardType.MAIN && WorkshopController.instance.inLoopTaskTime();
  }

  override maxAcceptCount(): number {
    return 1;
  }

  override openNewTasks(): WorkshopTask[] {
    if (this.getStateTaskCount(TaskState.DoTasking) > 0) return [];
    const reach = makeableByPlayer();
    const possible = this.getCanNotAccept().filter(({ taskItems }) =>
      taskItems.every(({ goodId }) => reach.ownsOrCanProduce(goodId)),
    );
    const unlocked = possible.filter((task) => this.checkTaskUnlock(task));
    // If the player lacks the producer for the rest of a group, another group begins. Otherwise the
    // shift would have no more orders.
    const offered =
      unlocked.length > 0 ? unlocked : possible.filter((task) => task.isGroupFirstTask());
    const task = offered[random.integerBetween(0, offered.length - 1)];
    if (!task) return [];
    this.setTaskState(task, TaskState.DoTasking);
    WorkshopController.instance.workshopData.record.taskId = task.taskId;
    return [task];
  }

  protected override onTaskComplete(task: WorkshopTask): void {
    if (task.loop) this.resetTasks([task]);
  }

  private checkTaskUnlock(task: WorkshopTask): boolean {
    if (this.getStateTaskCount(TaskState.CompleteTask) === 0) return task.isGroupFirstTask();
    return this.getTaskById(task.unlockId)?.taskState === TaskState.CompleteTask;
  }
}
