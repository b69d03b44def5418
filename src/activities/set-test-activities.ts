import { DAY } from '../core/calendar-time';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { TickManager } from '../core/tick-manager';
import { pbMsg } from '../protocol/messages';
import { ActivityManager } from './activity-manager';

export interface StandInRun extends Partial<pbMsg.Activity> {
  readonly type: pbMsg.EnActivityType;
  /**
   * Seconds from now, negative for the past. Players see the run from a day before it opens until a
   * day after it closes.
   */
  readonly opensIn?: number;
  readonly closesIn?: number;
}

/**
 * Replaces all runs of live events without a server, for tests and for pictures of the game's
 * screens. Each run is open unless its times say otherwise.
 */
export function setTestActivities(
  ...standInRuns: readonly (pbMsg.EnActivityType | StandInRun)[]
): void {
  const now = Math.floor(TickManager.timestamp);
  const records = standInRuns.map((run) => {
    const standIn: StandInRun = typeof run === 'number' ? { type: run } : run;
    const { closesIn = 3.5 * DAY, opensIn = Math.min(closesIn, 0) - DAY, ...record } = standIn;
    return pbMsg.Activity.create({
      activityId: 1000 + record.type,
      startTime: now + opensIn,
      endTime: now + closesIn,
      startShowTime: now + opensIn - DAY,
      endShowTime: now + closesIn + DAY,
      ...record,
    });
  });
  ActivityManager.instance.initActivityData(records);
  for (const activity of ActivityManager.instance.getAllActivities()) {
    activity.dispatchOnlineStatusChange();
    activity.dispatchOpenStatusChange();
  }
  EventManager.dispatch(EventName.UPDATE_BUTTONS);
}
