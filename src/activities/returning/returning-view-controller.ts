import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { playerPorts, type ReportValue } from '../../player/ports';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import {
  claimTodaysGift,
  daysAway,
  giftsOfAllDays,
  isGiftDue,
  returningData,
} from './returning-gifts';
import type { ReturningView } from './returning-view';

export enum ReturningOpenType {
  Popup = 1,
  Entrance = 3,
}

@registered('ReturningViewController')
export class ReturningViewController extends BaseViewController<ReturningView> {
  /** Whether the window has already opened without a tap today. */
  showFirstOnDay = false;

  get sginInRewards(): pbMsg.RewardItem[][] {
    return giftsOfAllDays();
  }

  get returningData(): pbMsg.UserReturningData {
    return returningData();
  }

  /**
   * Whether a round of daily gifts for the player's return is running. It ends on the day after the
   * last gift.
   */
  isInitiate(): boolean {
    return this.returningData.initiate;
  }

  /** Whether the window may open without a tap. */
  canShowView(): boolean {
    return isGiftDue() && !this.showFirstOnDay;
  }

  getOffLineDays(): number {
    return daysAway();
  }

  /**
   * Claims today's gift, shows its rewards, and then calls `onClaimed`. Does nothing if there is no
   * gift to claim.
   */
  signin(onClaimed: () => void): void {
    const rewards = claimTodaysGift();
    if (!rewards) return;
    this.report('welcome_back_gift_receive', { gift_id: String(this.returningData.signinDays) });
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    onClaimed();
  }

  report(event: string, parameters: Readonly<Record<string, ReportValue>> = {}): void {
    playerPorts.report(event, { inactive_days: this.getOffLineDays(), ...parameters });
  }
}
