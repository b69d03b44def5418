import { GamecircleTasksModel } from '../../config/models';
import { tunableLists } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
import { DAY } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { random, registered } from '../../engine';
import type { ClubDataType } from '../../platform/platform-base';
import { PlatformManager } from '../../platform/platform-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { type CircleData, fetchClubData, WxGameClubType } from './club-data';

export type CircleTask = pbMsg.GamecircleTasks;

enum RefreshType {
  None = 0,
  Daily = 1,
}

const CACHE_KEY = 'com.game.club.cache';
const GROUPS = 4;
/** Days without a completed daily task after which the panel opens by itself only once a week. */
const MAX_IDLE_DAYS = 2;

const emptyCache = {
  lastLoginTime: 0,
  notCompleteTaskDays: 0,
  lastAutoOpenTime: 0,
  weeklyShow: false,
};

const record = () => PlayerManager.instance.userData.circleTaskData;
const rows = (): readonly CircleTask[] => GamecircleTasksModel.modelsArray;

/**
 * Tasks in the host's game club. The host counts the player's progress, and the record says which
 * rewards were paid.
 */
@registered('CircleTaskController')
export class CircleTaskController extends BaseController {
  gameCircleDatas: readonly CircleData[] = [];
  private cache: typeof emptyCache | null = null;
  /**
   * Increases when a new day begins. Counts that were requested on the day before are dropped,
   * because today's tasks would otherwise be paid for what the player did yesterday.
   */
  private day = 0;

  static get instance(): CircleTaskController {
    return Entry.require(CircleTaskController);
  }

  /**
   * Puts the player into a random test group, unless they already have one. The tables can limit
   * the tasks to some of the groups.
   */
  assignTestGroupIfNone(): void {
    record().groupId ||= String(random.integerBetween(1, GROUPS));
  }

  /** Whether the host has a game club, and the player's test group gets its tasks. */
  canShowView(): boolean {
    const { platform } = PlatformManager.instance;
    return platform.hasGameClubTask() && tunableLists.clubGroups.includes(record().groupId);
  }

  // ---- the tasks ----

  getShowModels(): CircleTask[] {
    return rows().filter(({ id }) => !this.findCompletion(id)?.notShowAgain);
  }

  /** Kinds of data to request from the host: one for each task that is shown. */
  get typeArray(): ClubDataType[] {
    return this.getShowModels().map(({ TaskType }) => ({ type: TaskType, subKey: '' }));
  }

  getCircleDataByType(dataType: number): CircleData {
    return this.gameCircleDatas.find((one) => one.dataType === dataType) ?? { dataType, value: 0 };
  }

  /**
   * Converts a number from the host to the player's progress. For joining the club, the host
   * reports a time: any such time counts as 1.
   */
  getDataValue({ dataType, value }: CircleData): number {
    return dataType === WxGameClubType.JoinTime ? Number(value > 0) : value;
  }

  progressOf(task: CircleTask): number {
    return this.getDataValue(this.getCircleDataByType(task.TaskType));
  }

  isRewarded(taskId: string): boolean {
    return this.findCompletion(taskId) !== undefined;
  }

  isClaimable(task: CircleTask): boolean {
    return !this.isRewarded(task.id) && this.progressOf(task) >= task.OrderNum;
  }

  canReward(): boolean {
    return rows().some((task) => this.isClaimable(task));
  }

  /** Whether the player can see the tasks and hasn't received all their rewards. */
  getHasUnFinishTask(): boolean {
    return this.canShowView() && rows().some(({ id }) => !this.isRewarded(id));
  }

  /** Whether a daily task has been rewarded since the last daily reset. */
  hasCompleteTask(): boolean {
    return rows().some(
      (task) => task.RefreshType === RefreshType.Daily && this.isRewarded(task.id),
    );
  }

  /**
   * Pays the rewards of a task, and returns them. Returns none if the task isn't completed, or was
   * paid before.
   */
  claim(task: CircleTask): pbMsg.RewardItem[] {
    if (!this.isClaimable(task)) return [];
    const rewards = rewardsOfProps(task.Reward);
    FunctionsUtils.takePbRewards(rewards, GetType.GameClubTasks);
    this.finishTask(task.id);
    return rewards;
  }

  /** Saves that the task's reward was paid. */
  finishTask(rewardedTaskId: string): void {
    record().completeTasks.push(
      pbMsg.OnceCircleTask.create({ taskId: rewardedTaskId, notShowAgain: false }),
    );
    PlayerManager.sync();
  }

  /** Fetches the player's progress from the host, and keeps it for the list of tasks. */
  async getGameClubData(): Promise<readonly CircleData[]> {
    if (!this.canShowView() || PlatformManager.instance.platform.isTestPay()) return [];
    const { day } = this;
    const datas = await fetchClubData(this.typeArray);
    if (day === this.day) this.gameCircleDatas = datas;
    return this.gameCircleDatas;
  }

  /**
   * Called when a new day begins. Daily tasks can be completed again. Completed tasks that exist
   * only once disappear from the list.
   */
  clearTasksOneDay(): void {
    const isForGood = (id: string) =>
      rows().find((task) => task.id === id)?.RefreshType === RefreshType.None;
    record().completeTasks = record()
      .completeTasks.filter(({ taskId }) => isForGood(taskId))
      .map(({ taskId }) => pbMsg.OnceCircleTask.create({ taskId, notShowAgain: true }));
    this.gameCircleDatas = [];
    this.day++;
  }

  private findCompletion(id: string): pbMsg.OnceCircleTask | undefined {
    return record().completeTasks.find(({ taskId }) => taskId === id);
  }

  // ---- when the panel opens by itself ----

  /** Saved times and counts that decide how often the panel opens by itself. */
  get clubCache(): typeof emptyCache {
    this.cache ??= readCache();
    return this.cache;
  }

  saveClubCache(): void {
    PlayerPrefs.setString(CACHE_KEY, JSON.stringify(this.clubCache));
  }

  get shouldAutoPopup(): boolean {
    const { weeklyShow, lastAutoOpenTime: last } = this.clubCache;
    return !(weeklyShow ? TickManager.isTimeThisWeek(last) : TickManager.isTimeToday(last));
  }

  /**
   * Decides whether the panel opens by itself every day or only once a week. Must run at the start,
   * while yesterday's tasks are still in the record.
   */
  handleGameClubCache(): void {
    const cache = this.clubCache;
    const now = TickManager.timestamp;
    if (cache.weeklyShow || TickManager.isSameDay(cache.lastLoginTime, now)) return;
    const wasYesterday = TickManager.isSameDay(cache.lastLoginTime + DAY, now);
    cache.weeklyShow = wasYesterday && cache.notCompleteTaskDays >= MAX_IDLE_DAYS;
    const isIgnored = wasYesterday && !cache.weeklyShow && !this.hasCompleteTask();
    cache.notCompleteTaskDays = isIgnored ? cache.notCompleteTaskDays + 1 : 0;
    cache.lastLoginTime = now;
    this.saveClubCache();
  }
}

function readCache(): typeof emptyCache {
  try {
    return { ...emptyCache, ...JSON.parse(PlayerPrefs.getString(CACHE_KEY, '{}')) };
  } catch {
    return { ...emptyCache };
  }
}
