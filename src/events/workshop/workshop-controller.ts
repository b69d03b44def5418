import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { boardHooks } from '../../board/model/ports';
import { ShoptaskModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { countAsPlay, withoutCountingAsPlay } from '../../core/acts';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { FunctionsUtils } from '../../player/functions-utils';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import type { BaseTask } from '../../tasks/base-task';
import { TaskEvent, TaskRewardType, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { EventController } from '../common/event-controller';
import { listen, repeatEvery } from '../common/listen';
import { shiftRewards } from './stages';
import { WorkshopData } from './workshop-data';

/** How many seconds before the end of a run the last shift can open. */
const LAST_HIDE_TIME = 300;

/**
 * The rules of the workshop event. A fairy works in shifts: during a shift, her orders follow each
 * other, and the producers that they need never rest. After the shift, the player is rewarded for
 * the number of delivered orders, and the workshop reloads.
 */
@registered('WorkshopController')
export class WorkshopController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_WORKSHOP;
  protected override readonly sounds = ['remote/-audio/workshop'];
  readonly workshopData = new WorkshopData();
  /**
   * The level of the pass from which the fairy in the pass window will next fly up to the player's
   * level. 0 if neither the event nor this window has been open since the game started.
   */
  shownPassLevel = 0;

  protected override readonly theme = { themeId: '1560020', preference: 'workshop_theme_changed' };
  protected override readonly packType = ActivityType.Workshop;

  static get instance(): WorkshopController {
    return Entry.require(WorkshopController);
  }

  get activityId(): SavedRunId {
    return this.workshopData.record.activityId;
  }

  override get playLevel(): number {
    return tunables.workshopLevel;
  }

  canShowRank(): boolean {
    return this.isOpenOrStillShown;
  }

  get isParticipated(): boolean {
    return this.workshopData.record.isParticipated;
  }

  participate(): void {
    if (!this.isActivityValid() || this.isParticipated) return;
    this.workshopData.record.isParticipated = true;
    PlayerManager.sync();
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  onDayChange(): void {
    const { record } = this.workshopData;
    record.dayShareCount = 0;
    record.dayTaskOpenCount = 0;
  }

  // ---- shifts ----

  /** Whether a shift is running. */
  inLoopTaskTime(): boolean {
    return this.workshopData.isTaskOpen() && this.isActivityValid();
  }

  /** Whether the event is open, and stays open for long enough that another shift may begin. */
  canOpenTask(): boolean {
    return this.isActivityValid() && this.eventSecondsLeft >= LAST_HIDE_TIME;
  }

  /** Whether the player has joined, no shift is running, and another one will open by itself. */
  get isBetweenShifts(): boolean {
    const data = this.workshopData;
    if (!this.isParticipated || data.isTaskOpen() || !this.canOpenTask()) return false;
    return data.isTaskPrepare() || this.eventSecondsLeft - data.taskLoadInterval >= LAST_HIDE_TIME;
  }

  /**
   * Whether the next shift can be opened early for diamonds. There must be time for a whole shift,
   * or it wouldn't be worth the diamonds.
   */
  get canOpenShiftEarly(): boolean {
    const isLoading = this.isBetweenShifts && this.workshopData.isTaskLoading();
    return isLoading && this.eventSecondsLeft >= tunables.shiftSeconds;
  }

  /**
   * When the current shift ends. The last shift of a run ends with the run, even if it is shorter.
   */
  get shiftEndTime(): number {
    const close = this.activity?.endOpenTime ?? Number.POSITIVE_INFINITY;
    return Math.min(this.workshopData.taskEndTime, close);
  }

  /**
   * Opens the next shift. While the workshop is still reloading, that costs diamonds for the time
   * that is left. The result of the previous shift must be paid first.
   */
  tryOpenTask(): boolean {
    const data = this.workshopData;
    if (!this.isBetweenShifts || data.needSettle()) return false;
    const price = data.openTaskConsume();
    if (price > 0 && !this.canOpenShiftEarly) return false;
    if (price > 0 && !payOrExplain(ResourceType.Diamond, price, UseType.OpenLoopTask)) return false;
    countAsPlay();
    data.setTaskOpen();
    playerPorts.report('endless_open', {
      wsopen_type: price > 0 ? 'a' : 'p',
      wsopen_num: data.record.dayTaskOpenCount,
    });
    TaskManager.instance.openNewTasks(TaskType.WorkshopTask, BoardType.MAIN);
    this.saveAndAnnounceState();
    return true;
  }

  /**
   * Whether this producer works without using up its store, because the current order needs its
   * items.
   */
  checkFreeProduce(producerId: string): boolean {
    if (!this.inLoopTaskTime()) return false;
    const line = ShoptaskModel.getModelById(this.workshopData.record.taskId)?.Sources;
    return line !== undefined && line === ItemHelper.itemConfigForId(producerId)?.ownchain;
  }

  // ---- after a shift ----

  /**
   * Pays the rewards for the stages that the player has reached in the last shift. A second call
   * pays nothing. The caller shows the rewards.
   */
  settleShift(): pbMsg.RewardItem[] {
    if (!this.workshopData.needSettle()) return [];
    const rewards = this.reportAndResetShift();
    withoutCountingAsPlay(() =>
      FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.WorkshopSettle),
    );
    return rewards;
  }

  /** The reward for sharing a result now. Only the first share of each day is rewarded. */
  get nextShareReward(): pbMsg.RewardItem[] {
    if (!this.isActivityValid() || this.workshopData.record.dayShareCount > 0) return [];
    return rewardsOfProps(String(tunables.shiftShareBundle)).slice(0, 1);
  }

  /** Counts that the player has shared, pays the reward for it, and returns this reward. */
  payShareReward(): pbMsg.RewardItem[] {
    const rewards = this.nextShareReward;
    this.workshopData.record.dayShareCount++;
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.WorkshopSettleShare);
    return rewards;
  }

  // ---- the run ----

  protected beginRun(activityId: string): void {
    this.workshopData.reset(activityId);
  }

  protected wrapUpRun(): void {
    const hasOrders = this.workshopData.record.taskCompleteTimes > 0;
    const rewards = hasOrders ? this.reportAndResetShift() : [];
    this.workshopData.reset('');
    this.withdrawOrder();
    this.payAndShow(rewards, GetType.WorkshopSettle);
  }

  protected override installWhileOpen(scope: Scope): void {
    this.shownPassLevel = passOf('workshop').level;
    scope.add(boardHooks.hasEndlessStoreNow, (itemId) => this.checkFreeProduce(itemId));
    listen(scope, TaskEvent.Delivered, ({ task }) => {
      if (task.taskType === TaskType.WorkshopTask) this.onTaskComplete(task);
    });
    this.updateTaskState();
    repeatEvery(scope, 1, () => {
      if (this.workshopData.isShiftOrReloadOver) this.updateTaskState();
    });
  }

  private get eventSecondsLeft(): number {
    return this.activity?.intervalToClose() ?? 0;
  }

  /** Ends the current shift, or the reload after it, if its time is up. */
  private updateTaskState(): void {
    const { record, expectedShiftState } = this.workshopData;
    if (expectedShiftState === record.state) return;
    record.state = expectedShiftState;
    this.withdrawOrder();
    this.saveAndAnnounceState();
  }

  private saveAndAnnounceState(): void {
    const data = this.workshopData;
    PlayerManager.sync();
    if (data.isTaskOpen()) EventManager.dispatch(EventName.WORKSHOP_LOOP_TASK_OPEN);
    if (data.isTaskLoading()) EventManager.dispatch(EventName.WORKSHOP_LOOP_TASK_LOAD);
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  /**
   * Removes the open order, without a reward. The next shift starts with the first order of a
   * group.
   */
  private withdrawOrder(): void {
    TaskManager.instance.getTaskHandler(TaskType.WorkshopTask)?.resetTasks();
    EventManager.dispatch(TaskEvent.AddTaskItem, BoardType.MAIN);
  }

  /** Adds a delivered order and its rewards to the result of the shift. */
  private onTaskComplete(workshopOrder: BaseTask): void {
    const data = this.workshopData;
    data.record.taskCompleteTimes++;
    for (const { type, count } of workshopOrder.rewardItems) data.addReward(type, count);
    EventManager.dispatch(EventName.WORKSHOP_LOOP_TASK_COMPLETE);
  }

  /**
   * Reports the shift and resets its number of orders. Returns the rewards that the player must get
   * for it.
   */
  private reportAndResetShift(): pbMsg.RewardItem[] {
    const data = this.workshopData;
    const { record } = data;
    const rewards = shiftRewards(record.taskCompleteTimes);
    playerPorts.report('endless_close', {
      order_num: record.taskCompleteTimes,
      order_score: data.earnedInShift(TaskRewardType.WorkshopPassValue),
      propID: ShoptaskModel.getModelById(record.taskId)?.taskItems[0] ?? '',
      stage: rewards.length,
      wsopen_num: record.dayTaskOpenCount,
    });
    record.taskCompleteTimes = 0;
    return rewards;
  }
}
