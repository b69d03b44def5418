import { AchieveTaskModel } from '../../config/models';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { TaskEvent } from '../../tasks/task-interface';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { CupAchieveTaskType } from './cup-define';
import { userCups } from './user-cup-data-model';

export interface Achievement {
  readonly row: pbMsg.AchieveTask;
  readonly value: number;
  readonly state: 'open' | 'claimable' | 'claimed';
}

/**
 * Id of an achievement's progress in the record. It includes the cup's id, because each cup has all
 * achievements of the table.
 */
const achievementRecordId = (cupId: string, { id }: pbMsg.AchieveTask): string => `${cupId}_${id}`;

const recordOf = (cupId: string, row: pbMsg.AchieveTask): pbMsg.CupAchieveData | undefined =>
  userCups().achieveDatas.find(({ id }) => id === achievementRecordId(cupId, row));

/**
 * Counts delivered orders and spent energy for the achievements of the cup that the player is in,
 * and pays their rewards.
 */
@registered('CupAchieveTaskController')
export class CupAchieveTaskController extends BaseController {
  static get instance(): CupAchieveTaskController {
    return Entry.require(CupAchieveTaskController);
  }

  protected override onInit(): void {
    const { COMPLETE_TASK, CONSUME_POWER } = CupAchieveTaskType;
    EventManager.instance.addListener(TaskEvent.Delivered, () =>
      this.tryAddValue(COMPLETE_TASK, 1),
    );
    this.scope.add(playerHooks.energySpent, (cost) => this.tryAddValue(CONSUME_POWER, cost));
  }

  achievementsOf(cupId: string): Achievement[] {
    return AchieveTaskModel.modelsArray.map((row) => {
      const { value = 0, reward = false } = recordOf(cupId, row) ?? {};
      const isReached = value >= row.taskTarget;
      return { row, value, state: reward ? 'claimed' : isReached ? 'claimable' : 'open' };
    });
  }

  hasReward(cupId: string): boolean {
    return this.achievementsOf(cupId).some(({ state }) => state === 'claimable');
  }

  /**
   * Adds progress in the current cup. Requests no save, because the order or the spent energy that
   * makes this progress is saved anyway.
   */
  tryAddValue(type: CupAchieveTaskType, amount: number): void {
    const cups = userCups();
    const { curCupId } = cups;
    if (!curCupId) return;
    cups.achieveCupId = curCupId;
    for (const row of AchieveTaskModel.modelsArray) {
      if (row.taskType !== type) continue;
      let record = recordOf(curCupId, row);
      if (!record) {
        record = pbMsg.CupAchieveData.create({ id: achievementRecordId(curCupId, row) });
        cups.achieveDatas.push(record);
      }
      record.value = Math.min(record.value + amount, row.taskTarget);
    }
    this.announceChange();
  }

  /**
   * Pays an achievement that was reached, but only one time. Returns its rewards, which the caller
   * shows.
   */
  claim(cupId: string, row: pbMsg.AchieveTask): pbMsg.RewardItem[] {
    const record = recordOf(cupId, row);
    if (!record || record.reward || record.value < row.taskTarget) return [];
    record.reward = true;
    const rewards = rewardsOfProps(String(row.taskBonus));
    FunctionsUtils.takePbRewards(rewards, GetType.CupAchieve);
    PlayerManager.sync();
    this.announceChange();
    return rewards;
  }

  claimAll(cupId: string): pbMsg.RewardItem[] {
    return AchieveTaskModel.modelsArray.flatMap((row) => this.claim(cupId, row));
  }

  resetAchievements(cupId: string): void {
    const cups = userCups();
    cups.achieveDatas = cups.achieveDatas.filter(({ id }) => !id.startsWith(`${cupId}_`));
  }

  private announceChange(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.CupAchieve]);
    EventManager.dispatch(EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE);
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE]: [];
  }
}
