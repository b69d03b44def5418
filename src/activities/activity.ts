import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { TickManager } from '../core/tick-manager';
import type { pbMsg } from '../protocol/messages';

/**
 * One run of a live event. Players see the event while it is online. During that time, it may not
 * be open yet, be open, or be closed already. Each period includes its start but not its end. All
 * times are in seconds.
 */
export class Activity {
  readonly id: number;
  readonly type: pbMsg.EnActivityType;
  readonly activityParam: string;
  readonly activityName: string;
  readonly activityDesc: string;
  readonly startOpenTime: number;
  readonly endOpenTime: number;

  static from(record: pbMsg.Activity): Activity {
    return new Activity(record);
  }

  private constructor(private readonly record: pbMsg.Activity) {
    this.id = record.activityId;
    this.type = record.type;
    this.activityParam = record.activityParam;
    this.activityName = record.activityName;
    this.activityDesc = record.activityDesc;
    this.startOpenTime = record.startTime;
    this.endOpenTime = record.endTime;
  }

  isOnline(): boolean {
    return secondsUntil(this.record.startShowTime) === 0 && this.intervalToOffline() > 0;
  }
  /** Whether the event is already shown to players, but can't be played yet. */
  isOnlineButNotOpen(): boolean {
    return this.isOnline() && this.intervalToOpen() > 0;
  }
  isOpenCanPlay(): boolean {
    return this.isOnline() && this.intervalToOpen() === 0 && this.intervalToClose() > 0;
  }
  /** Whether the event can no longer be played, but is still shown to players. */
  isOnlineButClose(): boolean {
    return this.isOnline() && this.intervalToClose() === 0;
  }

  intervalToOpen(): number {
    return secondsUntil(this.startOpenTime);
  }
  intervalToClose(): number {
    return secondsUntil(this.endOpenTime);
  }
  intervalToOffline(): number {
    return secondsUntil(this.record.endShowTime);
  }

  dispatchOnlineStatusChange(): void {
    EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, this);
  }
  dispatchOpenStatusChange(): void {
    EventManager.dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this);
  }
}

/** Seconds before the end of a run from which players are no longer invited to it. */
const LEAST_TIME_LEFT = 600;

/** Whether a player who begins now has enough time to play. */
export const isWorthBeginning = (run: Pick<Activity, 'intervalToClose'> | null): boolean =>
  (run?.intervalToClose() ?? 0) >= LEAST_TIME_LEFT;

const secondsUntil = (time: number): number => Math.max(Math.ceil(time - TickManager.timestamp), 0);

declare module '../core/event-name' {
  interface EventPayloads {
    /** Both events are also sent without a run, which means that any run may have changed. */
    [EventName.ACTIVITY_ONLINE_STATUS_CHANGE]: [activity?: Activity];
    [EventName.ACTIVITY_OPEN_STATUS_CHANGE]: [activity?: Activity];
  }
}
