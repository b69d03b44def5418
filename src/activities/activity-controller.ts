import { BaseController } from '../core/base-controller';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import type { pbMsg } from '../protocol/messages';
import type { Activity } from './activity';
import { ActivityManager } from './activity-manager';

/** Id of the live event's run to which the saved data belongs; empty if there is none. */
export type SavedRunId = string;

/**
 * Base of all controllers whose saved data belongs to a single run of a live event. A new run
 * begins without data.
 */
export abstract class ActivityController extends BaseController {
  abstract readonly activityType: pbMsg.EnActivityType;
  abstract get activityId(): SavedRunId;

  /** Clears the saved data, and stores the id of the current run (`activity`) in it. */
  protected abstract deleteData(): void;

  /** The first run that the server has reported. It may not have opened yet, or be over. */
  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(this.activityType);
  }

  get levelOK(): boolean {
    return ActivityManager.instance.checkLevelIsOk();
  }

  /**
   * Overrides must call `super.onGameStart()` first, because it deletes the data of a previous run.
   */
  protected override onGameStart(): void {
    this.clearDataOfFormerRun();
    const { ACTIVITY_ONLINE_STATUS_CHANGE } = EventName;
    EventManager.instance.addListener(
      ACTIVITY_ONLINE_STATUS_CHANGE,
      this.clearDataOfFormerRun,
      this,
    );
  }

  private clearDataOfFormerRun(): void {
    const { activity } = this;
    if (activity?.isOnline() && String(activity.id) !== this.activityId) this.deleteData();
  }
}
