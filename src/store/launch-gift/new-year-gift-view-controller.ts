import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { hasLaunchGift } from './launch-gift';
import type { NewYearGiftView } from './new-year-gift-view';

@registered('NewYearGiftViewController')
export class NewYearGiftViewController extends BaseViewController<NewYearGiftView> {
  /** `query` is that of the link by which the player came. */
  checkCanGetReward(query?: Readonly<Record<string, string>>): void {
    if (query?.act !== 'coupons') return;
    if (hasLaunchGift()) Entry.require(TipsManager).show('qq_tips_1');
    else this.showView();
  }
}
