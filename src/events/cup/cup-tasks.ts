import { ItemHelper } from '../../board/model/item-helper';
import { passOf } from '../../passcard/model/pass-card-controller';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { BaseTask, type TaskReward, type TaskRow } from '../../tasks/base-task';
import { TaskRewardType } from '../../tasks/task-interface';
import type { CupData } from './cup-data';
import { CUP_ACTIVITY_NAME, LATER_PRIZE_ITEM } from './cup-define';
import { userCups } from './user-cup-data-model';

/** An order in a cup. It belongs to the cup whose items it asks for. */
export class BaseCupTask<Row extends TaskRow = TaskRow> extends BaseTask<Row> {
  readonly cupId = userCups().cupOfItem(this.configModel.taskItems[0] ?? '')?.cupId ?? '';

  get cup(): CupData | undefined {
    return userCups().getCupData(this.cupId);
  }

  /**
   * While no challenge is running, orders give no tokens (the items for the great order), because
   * the next challenge would remove them.
   */
  override get rewardItems(): readonly TaskReward[] {
    const { cup } = this;
    if (!cup || cup.isChallenging()) return super.rewardItems;
    return super.rewardItems.filter(
      ({ goodId = '' }) => !cup.resetChains.some((line) => ItemHelper.isItemFromLine(goodId, line)),
    );
  }

  override trackDelivery(): void {
    reportTaskAnalytics('levelChallenge_task_finish', this);
  }

  protected override possibleRewards(): TaskReward[] {
    const count = this.configModel.rewardMagicnum;
    return [{ type: TaskRewardType.CupPassValue, count }, ...this.rewardsOnAnyBoard()];
  }
}

export class CupTask extends BaseCupTask<pbMsg.SummerTask> {
  /**
   * 0 for orders that appear only once. The others start again together, when all of them have been
   * delivered.
   */
  get groupId(): number {
    return this.configModel.taskgroup;
  }

  protected override getDefaultScore(): number {
    return 100;
  }
}

export class CupSmartTask extends BaseCupTask<pbMsg.SummerSmartTask> {
  protected override getDefaultScore(): number {
    return 70;
  }
}

/** The great order. The player wins the cup by delivering it before the challenge ends. */
export class CupLimitTask extends BaseCupTask {
  constructor(private readonly row: pbMsg.ChallengeFinalTask) {
    const { id, taskType, taskItems } = row;
    super({ id, taskType, taskItems, rewardItems: [], rewardMagicnum: 0 });
  }

  override get isOnHold(): boolean {
    return !this.cup?.isChallenging();
  }

  /**
   * The great order takes days to complete. So its card is behind those of other orders until the
   * player can deliver it or restart the challenge.
   */
  override getScore(): number {
    return this.checkTaskComplete() || this.cup?.canRestart() ? 1000 : 0;
  }

  override trackDelivery(): void {
    this.reportAnalytics('levelChallenge_limitedtask_finish');
  }

  reportAnalytics(event: string): void {
    reportTaskAnalytics(event, this, { passcard_level: passOf('cup').level });
  }

  /** The first win gives another item than all later ones. */
  override get rewardItems(): readonly TaskReward[] {
    const goodId = this.cup?.isCupTaken ? LATER_PRIZE_ITEM : this.cup?.config.prizeItemId;
    return [
      { type: TaskRewardType.RewardGood, count: 1, goodId },
      { type: TaskRewardType.Theme, count: 1, goodId: this.row.taskTheme },
      { type: TaskRewardType.Cup, count: 1, goodId: this.row.taskCup },
    ];
  }
}

function reportTaskAnalytics(event: string, { taskId }: BaseTask, more = {}): void {
  const { userResData } = PlayerManager.instance;
  playerPorts.report(event, {
    activity_name: CUP_ACTIVITY_NAME,
    current_star_num: userResData.getResourceByType(ResourceType.CupStar),
    current_item_num: passOf('cup').passCardValue,
    current_energy_num: userResData.getResourceByType(ResourceType.Power),
    ...more,
    task_id: taskId,
  });
}
