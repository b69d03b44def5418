import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward } from '../../tasks/base-task';
import { TaskRewardType } from '../../tasks/task-interface';

/** The rose that orders give. A tap on it feeds the pass. */
export const passTaskItemId = '10265';

/** A little less than the same work earns with other orders, so that the rooms still grow. */
const STARS_PER_ROSE = 11;

/** An order that pays several roses. */
export class RosePassTask extends BaseTask {
  private readonly roses: number;

  constructor({ id, taskType, taskItems, taskBonus }: pbMsg.Snowtask) {
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: taskBonus * STARS_PER_ROSE });
    this.roses = taskBonus;
  }

  /** Behind a story order of which as much is there. */
  protected override getDefaultScore(): number {
    return -1;
  }

  protected override parseRewards(): TaskReward[] {
    return [
      { type: TaskRewardType.RosePassItem, count: this.roses },
      { type: TaskRewardType.RewardStar, count: this.configModel.rewardMagicnum },
    ];
  }
}
