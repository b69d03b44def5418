import { STARS_PER_ROSE } from '../../../content/tables/tunables';
import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward } from '../../tasks/base-task';
import { TaskRewardType } from '../../tasks/task-interface';

/**
 * Id of the rosette, an item that players earn with orders. A tap turns it into roses, which are
 * the points of the rose pass.
 */
export const passTaskItemId = '10265';

/** An order that pays several rosettes. */
export class RosePassTask extends BaseTask {
  private readonly roseCount: number;

  constructor({ id, taskType, taskItems, taskBonus }: pbMsg.Snowtask) {
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: taskBonus * STARS_PER_ROSE });
    this.roseCount = taskBonus;
  }

  /** Sorts the rose order behind story orders with the same progress. */
  protected override getDefaultScore(): number {
    return -1;
  }

  protected override possibleRewards(): TaskReward[] {
    return [
      { type: TaskRewardType.RosePassItem, count: this.roseCount },
      { type: TaskRewardType.RewardStar, count: this.configModel.rewardMagicnum },
    ];
  }
}
