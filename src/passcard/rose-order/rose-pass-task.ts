import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward } from '../../tasks/base-task';
import { TaskRewardType } from '../../tasks/task-interface';

/** The rose that orders give. A tap on it feeds the pass. */
export const passTaskItemId = '10265';

/** An order that pays roses and nothing else. */
export class RosePassTask extends BaseTask {
  private readonly roses: number;

  constructor({ id, taskType, taskItems, taskBonus }: pbMsg.Snowtask) {
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: 0 });
    this.roses = taskBonus;
  }

  /** Behind a story order of which as much is there. */
  protected override getDefaultScore(): number {
    return -1;
  }

  protected override parseRewards(): TaskReward[] {
    return [{ type: TaskRewardType.RosePassItem, count: this.roses }];
  }
}
