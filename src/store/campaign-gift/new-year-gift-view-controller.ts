import { PopupJudge } from '../../activities/popups/popup-judge';
import { AudioPath } from '../../core/audio-path';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import type { LaunchQuery } from '../../platform/launch-options';
import { BaseViewController } from '../../ui';
import { campaignGift } from './campaign-gift';
import type { NewYearGiftView } from './new-year-gift-view';

@registered('NewYearGiftViewController')
export class NewYearGiftViewController extends BaseViewController<NewYearGiftView> {
  override readonly sounds = [AudioPath.PB_LEVEL_SHOW];

  /**
   * Offers the gift if `launchQuery` belongs to the campaign's link. If the player already has the
   * gift, a message says so.
   */
  checkCanGetReward(launchQuery?: LaunchQuery): void {
    if (launchQuery?.act !== 'coupons') return;
    if (campaignGift.isTaken) tip('qq_tips_1');
    campaignGift.makeGiftDue();
    PopupJudge.request('CampaignGiftTask');
  }
}
