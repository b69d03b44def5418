import { DREAM_PAUSE, DREAM_SECONDS } from '../../../content/tables/tunables';
import type { SecondsLeft } from '../../core/durations';
import { TickManager } from '../../core/tick-manager';
import { createAreaClass } from '../../player/record-model';
import { deleteUnknownFields, pbMsg } from '../../protocol/messages';

/**
 * The part of the player's record with the dream event. This event isn't in the server's calendar:
 * it opens for each player separately. `joinTimes` is when it last opened, or 0 if it never has.
 */
export class UserDreamActivityDataModel extends createAreaClass(pbMsg.UserDreamActivityData) {
  /** Seconds until the player's own run ends, or 0 if none is open. */
  get intervalToActivityEnd(): SecondsLeft {
    return this.joinTimes > 0
      ? Math.max(0, this.joinTimes + DREAM_SECONDS - TickManager.timestamp)
      : 0;
  }

  get isPauseOver(): boolean {
    return TickManager.timestamp >= this.joinTimes + DREAM_SECONDS + DREAM_PAUSE;
  }

  beginRun(): void {
    deleteUnknownFields(this);
    this.joinTimes = TickManager.timestamp;
    this.value = 0;
    this.rewardedNodes = [];
    this.hadShowView = false;
    this.hadSettle = false;
  }
}
