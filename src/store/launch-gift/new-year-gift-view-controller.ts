import { isScreenFree } from '../../activities/popups/screen-state';
import { until } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { registered } from '../../engine';
import { areGuidesDone } from '../../guide/guide-gates';
import type { LaunchQuery } from '../../platform/launch-options';
import { BaseViewController } from '../../ui';
import { hasLaunchGift } from './launch-gift';
import type { NewYearGiftView } from './new-year-gift-view';

@registered('NewYearGiftViewController')
export class NewYearGiftViewController extends BaseViewController<NewYearGiftView> {
  /** `query` is that of the link by which the player came. The gift waits for guides and windows. */
  async checkCanGetReward(query?: LaunchQuery): Promise<void> {
    if (query?.act !== 'coupons') return;
    await until(() => hasLaunchGift() || (areGuidesDone() && isScreenFree()));
    if (hasLaunchGift()) Entry.require(TipsManager).show('qq_tips_1');
    else this.showView();
  }
}
