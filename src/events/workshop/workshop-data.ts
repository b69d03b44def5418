import { tunables } from '../../config/tunables';
import type { SecondsLeft } from '../../core/durations';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import type { TaskRewardType } from '../../tasks/task-interface';
import type { Diamonds } from '../common/event-controller';

/**
 * State of the workshop's shifts. The numbers are saved. A record without a number is in the state
 * LOADING.
 */
export enum WorkshopTaskState {
  LOADING = 0,
  PREPARE = 1,
  OPEN = 2,
}

const secondsUntil = (time: number): SecondsLeft => Math.max(0, time - TickManager.timestamp);

/**
 * The saved record of the shifts, and the times that are computed from it. In `isTaskOpen`,
 * `taskInterval` and similar names, a task is a whole shift, not one order.
 */
export class WorkshopData {
  get record(): pbMsg.WorkshopData {
    return PlayerManager.instance.userData.activityData.workshopData;
  }

  reset(activityId: string): void {
    const record = pbMsg.WorkshopData.create({ activityId });
    PlayerManager.instance.userData.activityData.workshopData = record;
  }

  // ---- times ----

  get taskEndTime(): number {
    return this.record.taskStartTime + tunables.shiftSeconds;
  }

  /**
   * Time at which the workshop has finished reloading, so that the next shift can open. The reload
   * begins when a shift opens. It takes longer after each shift of the day, up to a limit.
   */
  get taskLoadEndTime(): number {
    const { taskStartTime, taskLoadTime, dayTaskOpenCount } = this.record;
    if (taskStartTime === 0) return taskLoadTime + tunables.firstShiftPause;
    const shifts = Math.min(dayTaskOpenCount, tunables.shiftPauseRises);
    return taskLoadTime + tunables.shiftPause + shifts * tunables.shiftPauseRise;
  }

  /** Seconds until the current shift ends. */
  get taskInterval(): SecondsLeft {
    return secondsUntil(this.taskEndTime);
  }
  /** Seconds until the workshop has reloaded. */
  get taskLoadInterval(): SecondsLeft {
    return secondsUntil(this.taskLoadEndTime);
  }

  // ---- states ----

  /**
   * Whether the workshop is reloading. This is the waiting time after a shift, before the next one
   * can open.
   */
  isTaskLoading(): boolean {
    return this.record.state === WorkshopTaskState.LOADING;
  }
  /** Whether the workshop has reloaded, and the next shift can open. */
  isTaskPrepare(): boolean {
    return this.record.state === WorkshopTaskState.PREPARE;
  }
  isTaskOpen(): boolean {
    return this.record.state === WorkshopTaskState.OPEN;
  }

  /**
   * The state that the workshop should have now. An open shift lasts its full time, even if the
   * time for the reload is already over.
   */
  get expectedShiftState(): WorkshopTaskState {
    if (this.isTaskOpen() && this.taskInterval > 0) return WorkshopTaskState.OPEN;
    const isReady = this.isTaskPrepare() || this.taskLoadInterval === 0;
    return isReady ? WorkshopTaskState.PREPARE : WorkshopTaskState.LOADING;
  }

  /** Whether the time of the current shift, or of the reload after it, is up. */
  get isShiftOrReloadOver(): boolean {
    if (this.isTaskPrepare()) return false;
    return (this.isTaskOpen() ? this.taskInterval : this.taskLoadInterval) === 0;
  }

  setTaskOpen(): void {
    const { record } = this;
    record.dayTaskOpenCount++;
    record.taskStartTime = TickManager.timestamp;
    record.taskLoadTime = TickManager.timestamp;
    record.taskId = '';
    record.rewardDatas = [];
    record.state = WorkshopTaskState.OPEN;
  }

  /**
   * Returns how many diamonds it costs to open the next shift early. Each minute that is left of
   * the reload has the same price, and a part of a minute counts as a whole one.
   */
  openTaskConsume(): Diamonds {
    return this.isTaskLoading()
      ? Math.ceil(this.taskLoadInterval / 60) * tunables.shiftDiamondsAMinute
      : 0;
  }

  // ---- rewards of a shift ----

  /** Whether a shift with delivered orders is over, and its rewards haven't been paid yet. */
  needSettle(): boolean {
    return this.record.taskCompleteTimes > 0 && !this.isTaskOpen();
  }

  addReward(type: TaskRewardType, count: number): void {
    const entry = this.rewardEntry(type);
    if (entry) entry.count += count;
    else this.record.rewardDatas.push(pbMsg.WorkshopTaskRewardData.create({ type, count }));
  }

  earnedInShift(type: TaskRewardType): number {
    return this.rewardEntry(type)?.count ?? 0;
  }

  private rewardEntry(type: TaskRewardType): pbMsg.WorkshopTaskRewardData | undefined {
    return this.record.rewardDatas.find((entry) => entry.type === type);
  }
}
