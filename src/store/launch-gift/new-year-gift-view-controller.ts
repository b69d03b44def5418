import { linkMoment } from '../../activities/links/link-moment';
import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { registered } from '../../engine';
import type { LaunchQuery } from '../../platform/launch-options';
import { BaseViewController } from '../../ui';
import { launchGift } from './launch-gift';
import type { NewYearGiftView } from './new-year-gift-view';

@registered('NewYearGiftViewController')
export class NewYearGiftViewController extends BaseViewController<NewYearGiftView> {
  private isWaiting = false;

  /** `query` is that of the link by which the player came, perhaps not for the first time. */
  async checkCanGetReward(query?: LaunchQuery): Promise<void> {
    if (query?.act !== 'coupons') return;
    if (launchGift.isTaken) {
      await linkMoment();
      Entry.require(TipsManager).show('qq_tips_1');
    } else {
      launchGift.promise();
      await this.offer();
    }
  }

  /** The gift of a link that was followed, perhaps in an earlier run. */
  async offer(): Promise<void> {
    if (!launchGift.isDue || this.isWaiting || this.isViewVisible) return;
    this.isWaiting = true;
    await linkMoment();
    this.isWaiting = false;
    if (launchGift.isDue) this.showView();
  }
}
