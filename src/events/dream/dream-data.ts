import { DREAM_PAUSE, DREAM_SECONDS } from '../../../content/tables/tunables';
import { TickManager } from '../../core/tick-manager';
import { recordModel } from '../../player/record-model';
import { deleteUnknownFields, pbMsg } from '../../protocol/messages';

/**
 * The dream event's area of the record. Each player has runs of their own, which aren't in the
 * server's calendar. `joinTimes` is when the run began; 0 before the first run.
 */
export class UserDreamActivityDataModel extends recordModel(pbMsg.UserDreamActivityData) {
  get intervalToActivityEnd(): number {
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
