import { STARS_PER_ROSE } from '../../../content/tables/tunables';
import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward } from '../../tasks/base-task';
import { TaskRewardType } from '../../tasks/task-interface';

/** The rose that orders give. A tap on it feeds the pass. */
export const passTaskItemId = '10265';

/** An order that pays several roses. */
export class RosePassTask extends BaseTask {
  private readonly roseCount: number;

  constructor({ id, taskType, taskItems, taskBonus }: pbMsg.Snowtask) {
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: taskBonus * STARS_PER_ROSE });
    this.roseCount = taskBonus;
  }

  /** Lets a story order go first of which the player has as much. */
  protected override getDefaultScore(): number {
    return -1;
  }

  protected override parseRewards(): TaskReward[] {
    return [
      { type: TaskRewardType.RosePassItem, count: this.roseCount },
      { type: TaskRewardType.RewardStar, count: this.configModel.rewardMagicnum },
    ];
  }
}
