import { registered } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { playerPorts, type ReportValue } from '../../player/ports';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import {
  daysAway,
  giftsOfAllDays,
  isGiftDue,
  returningData,
  takeTodaysGift,
} from './returning-gifts';
import type { ReturningView } from './returning-view';

export enum ReturningOpenType {
  Popup = 1,
  Entrance = 3,
}

@registered('ReturningViewController')
export class ReturningViewController extends BaseViewController<ReturningView> {
  /** The window has come up by itself today. */
  showFirstOnDay = false;

  get sginInRewards(): pbMsg.RewardItem[][] {
    return giftsOfAllDays();
  }

  get returningData(): pbMsg.UserReturningData {
    return returningData();
  }

  isInitiate(): boolean {
    return this.returningData.initiate;
  }

  canShowView(): boolean {
    return isGiftDue() && !this.showFirstOnDay;
  }

  getOffLineDays(): number {
    return daysAway();
  }

  /** Takes today's gift, if one is due. */
  signin(callback: () => void): void {
    const rewards = takeTodaysGift();
    if (!rewards) return;
    this.report('welcome_back_gift_receive', { gift_id: String(this.returningData.signinDays) });
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    callback();
  }

  report(event: string, parameters: Readonly<Record<string, ReportValue>> = {}): void {
    playerPorts.report(event, { inactive_days: this.getOffLineDays(), ...parameters });
  }
}
