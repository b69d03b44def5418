import { BoardController } from '../../board/model/board-controller';
import { MainBpTaskModel } from '../../config/models';
import { tunableLists, tunables } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
import { DAY } from '../../core/calendar-time';
import { pick } from '../../core/collections';
import type { SecondsLeft } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { type EventArgs, EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { random, registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks, playerPorts } from '../../player/ports';
import { ResourceType, TaskDetailType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { StoreViewController } from '../../store/shop/store-view-controller';
import { RedDotManager } from '../../ui/red-dot-manager';
import { RedDotType } from '../../ui/red-dot-type';
import { passOf } from '../model/pass-card-controller';
import { MAIN_LINE_PREFIX } from '../model/pass-define';
import type { PassPoints } from '../model/pass-record';
import type { PassRun } from '../model/ports';
import { tasksRenewed } from './ports';
import {
  CLAIM_TIME,
  endOfCatchUpSet,
  nextRenewalTime,
  pointsFactorAfter,
  RUN_DAYS,
  renewalTimeOn,
} from './task-calendar';
import { type DailyTask, pickDailyTasks } from './task-set';
import { TaskType } from './task-type';

type Progress = EventArgs<typeof EventName.MAIN_BP_FINISH_TASK>[0];

/**
 * Whether a finished task belonged to a normal set or to a catch-up set, which pays more points.
 * The numbers appear in analytics reports.
 */
enum BpTaskType {
  NORMALTASK = 1,
  REMEDYTASK = 2,
}

const GROUP_COUNT = 16;

const pass = () => passOf('mainLine');
const entryFor = ({ id }: pbMsg.MainBpTask) => pbMsg.BpTaskData.create({ id });

/**
 * The run of the task pass and its daily tasks. All state except `RefreshFlag` is in the player's
 * record.
 */
@registered('MainBPController')
export class MainBPController extends BaseController implements PassRun {
  private refreshFlag = false;
  private wasOpen = false;

  static get instance(): MainBPController {
    return Entry.require(MainBPController);
  }

  get taskDatas(): pbMsg.UserMainBpTaskData {
    return PlayerManager.instance.userData.mainBpTaskData;
  }

  protected override onGameStart(): void {
    EventManager.instance.addListener(EventName.MAIN_BP_FINISH_TASK, this.handleTaskEvent, this);
    this.assignTestGroupIfNone();
    this.scope.add(playerHooks.secondPassed, () => {
      this.announceOpenStatusChange();
      this.closeRunIfOver();
      if (this.renewTasksIfDue()) tasksRenewed.emit();
    });
    this.announceOpenStatusChange();
    this.closeRunIfOver();
    this.renewTasksIfDue();
  }

  // ---- who gets it ----

  get canPlayLevelLimit(): number {
    return tunables.taskPassLevel;
  }

  get levelOK(): boolean {
    return PlayerManager.instance.userData.playerData.level >= this.canPlayLevelLimit;
  }

  /** Whether the pass is offered to the player's test group. */
  isUserMatchCondition(): boolean {
    return tunableLists.taskPassGroups.map(Number).includes(Number(this.taskDatas.groupId));
  }

  private assignTestGroupIfNone(): void {
    if (this.taskDatas.groupId) return;
    const group = random.integerBetween(1, GROUP_COUNT);
    this.taskDatas.groupId = String(group);
    playerPorts.report('bp_show', { group_id: group });
  }

  /** Whether the player can start the run. Each player can play this pass only once. */
  canStartRun(): boolean {
    return this.isUserMatchCondition() && this.levelOK && this.isPlayerFirstEnter();
  }

  // ---- the run ----

  get id(): string {
    return this.taskDatas.id;
  }

  /** When the run closes: players can claim rewards for some hours after `endTime`. */
  get endShowTime(): number {
    return this.taskDatas.endTime + CLAIM_TIME;
  }

  /** Whether the player has never started the run. */
  isPlayerFirstEnter(): boolean {
    return this.id === '';
  }

  isOpenCanPlay(): boolean {
    return TickManager.timestamp < this.taskDatas.endTime;
  }

  isOnline(): boolean {
    return TickManager.timestamp < this.endShowTime;
  }

  /** Whether play is over, but the player can still claim rewards. */
  isEndShow(): boolean {
    return this.isOnline() && !this.isOpenCanPlay();
  }

  /** Whether tasks still bring points: the run is open, and the pass has levels left. */
  canEarnPoints(): boolean {
    return this.isOpenCanPlay() && !pass().getFinishAll();
  }

  intervalToClose(): number {
    return Math.max(this.taskDatas.endTime - TickManager.timestamp, 0);
  }

  /** Returns the day of the run, from 1, or 0 if the run isn't online. */
  currentDay(): number {
    if (!this.isOnline()) return 0;
    return RUN_DAYS + 1 - Math.floor((this.endShowTime - TickManager.timestamp) / DAY);
  }

  beginFirstRun(id = `${MAIN_LINE_PREFIX}1`): void {
    if (!this.isPlayerFirstEnter()) return;
    this.taskDatas.id = id;
    this.taskDatas.endTime = renewalTimeOn(TickManager.timestamp, RUN_DAYS);
    this.createAllTasks(1);
    pass().participate();
    this.announceOpenStatusChange();
  }

  private announceOpenStatusChange(): void {
    if (this.wasOpen === this.isOpenCanPlay()) return;
    this.wasOpen = !this.wasOpen;
    EventManager.dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
  }

  private closeRunIfOver(): void {
    const hasRun = this.id !== '' && this.taskDatas.endTime !== 0;
    if (!hasRun || this.isOnline()) return;
    const over = { isRemedy: false, remedyFactor: 0, endTime: 0, lastRefreshTime: 0 };
    Object.assign(this.taskDatas, over, { todayTasks: [] });
    PlayerManager.sync();
    // On this event, the pass pays out the rewards that were reached but not claimed.
    EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }

  // ---- the day's set ----

  /**
   * The day's tasks in display order: the normal tasks by kind and points, then the fixed one, then
   * the high-level one.
   */
  get allTasks(): DailyTask[] {
    const { normalTaskArrays, fixedTask, highLevelTask } = this;
    return [...normalTaskArrays, fixedTask, highLevelTask].filter((task) => task !== undefined);
  }
  get normalTaskArrays(): DailyTask[] {
    return this.tasksOf(TaskType.NORMAL).sort(
      ({ row: a }, { row: b }) => a.taskDetail - b.taskDetail || a.taskBonus - b.taskBonus,
    );
  }
  /** The task that never runs out: once it is finished, another one takes its place. */
  get fixedTask(): DailyTask | undefined {
    return this.tasksOf(TaskType.FIXED)[0];
  }
  /** The last task of the day. It counts only after all normal tasks are done. */
  get highLevelTask(): DailyTask | undefined {
    return this.tasksOf(TaskType.HIGHLEVEL)[0];
  }

  /** Whether the high-level task is unlocked, because all normal tasks are done. */
  getHighLevelTaskStatus(): boolean {
    return this.tasksOf(TaskType.NORMAL).every(({ entry }) => entry.received);
  }

  isLocked({ row }: DailyTask): boolean {
    return row.taskType === TaskType.HIGHLEVEL && !this.getHighLevelTaskStatus();
  }

  /** The factor for the points of a catch-up set, or 1 for a normal set. */
  get RemedyFactory(): number {
    return Math.max(this.taskDatas.remedyFactor, 1);
  }

  pointsFor({ taskType, taskBonus }: pbMsg.MainBpTask): number {
    return taskBonus * (taskType === TaskType.FIXED ? 1 : this.RemedyFactory);
  }

  /** Whether the player hasn't seen the current set of tasks yet. */
  get RefreshFlag(): boolean {
    return this.refreshFlag && this.canEarnPoints();
  }
  set RefreshFlag(hasUnseenTasks: boolean) {
    this.refreshFlag = hasUnseenTasks;
    RedDotManager.sendRedDotRefresh([RedDotType.MainLineBp]);
  }

  /** Returns the seconds until the next set of tasks. */
  refreshIntervalTime(): SecondsLeft {
    const { lastRefreshTime, isRemedy } = this.taskDatas;
    const due = isRemedy ? endOfCatchUpSet(lastRefreshTime) : nextRenewalTime(lastRefreshTime);
    return due - TickManager.timestamp;
  }

  private renewTasksIfDue(): boolean {
    if (!this.canEarnPoints() || this.refreshIntervalTime() > 0) return false;
    this.createAllTasks(pointsFactorAfter(TickManager.timestamp - this.taskDatas.lastRefreshTime));
    this.RefreshFlag = true;
    return true;
  }

  /** Replaces the day's tasks with a new set, and saves. */
  private createAllTasks(pointsFactor: number): void {
    const { taskDatas } = this;
    taskDatas.todayTasks = pickDailyTasks(pass().level).map(entryFor);
    taskDatas.lastRefreshTime = TickManager.timestamp;
    taskDatas.isRemedy = pointsFactor > 1;
    taskDatas.remedyFactor = pointsFactor;
    PlayerManager.sync();
  }

  /** Skips saved tasks whose row is no longer in the table. */
  private tasksOf(type: TaskType): DailyTask[] {
    return this.taskDatas.todayTasks.flatMap((entry) => {
      const row = MainBpTaskModel.getModelById(entry.id);
      return row?.taskType === type ? { row, entry } : [];
    });
  }

  // ---- counting ----

  /**
   * Counts an action of the player towards the tasks, and pays the points of finished tasks. The
   * event is dispatched in the middle of the action, so that one save contains both the action and
   * the progress.
   */
  private handleTaskEvent({ type, count, objID }: Progress): void {
    if (!this.canEarnPoints()) return;
    const counting = this.allTasks
      .filter(({ row, entry }) => row.taskDetail === type && !entry.received)
      .filter(({ row }) => type !== TaskDetailType.MERGEOBJ || row.taskNeedItem === objID)
      .filter((task) => !this.isLocked(task));
    const [first] = counting;
    if (!first) return;

    const points = counting.reduce((sum, task) => sum + this.advanceOrFinishTask(task, count), 0);
    const isStoreOpen = Entry.getController(StoreViewController)?.isViewVisible;
    if (BoardController.inBoard && !isStoreOpen) {
      EventManager.dispatch(EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE, { datas: first.entry });
    }
    if (points > 0) pass().addExpAndUplevel(points, { resourceType: ResourceType.MainBp });
    if (this.hasFinishedCatchUpSet()) this.createAllTasks(1);
    for (const { entry } of counting) {
      EventManager.dispatch(EventName.MAIN_BP_TASK_VALUE_UPDATE, { datas: entry });
    }
  }

  private advanceOrFinishTask({ row, entry }: DailyTask, count: number): PassPoints {
    entry.count = Math.min(entry.count + count, row.taskGoal);
    entry.received = entry.count === row.taskGoal;
    if (!entry.received) return 0;
    if (row.taskType === TaskType.FIXED) this.replaceFixedTask(entry);
    playerPorts.report('main_bp_task_finish', {
      task_id: row.id,
      task_score: row.taskBonus,
      buff_multiple: this.RemedyFactory,
      task_type: this.RemedyFactory > 1 ? BpTaskType.REMEDYTASK : BpTaskType.NORMALTASK,
    });
    return this.pointsFor(row);
  }

  private replaceFixedTask(finished: pbMsg.BpTaskData): void {
    const rows = MainBpTaskModel.modelsArray.filter((row) => row.taskType === TaskType.FIXED);
    const { todayTasks } = this.taskDatas;
    todayTasks.splice(todayTasks.indexOf(finished), 1, ...pick(rows).map(entryFor));
  }

  private hasFinishedCatchUpSet(): boolean {
    return (
      this.taskDatas.isRemedy &&
      this.allTasks.every(({ row, entry }) => entry.received || row.taskType === TaskType.FIXED)
    );
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.MAIN_BP_TASK_VALUE_UPDATE]: [update: { readonly datas: pbMsg.BpTaskData }];
    [EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE]: [update: { readonly datas: pbMsg.BpTaskData }];
  }
}
