import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { BaseViewController, RedDotManager } from '../../ui';
import type { Fund } from './fund';
import type { FundView } from './fund-view';
import { growthFund, lifelongFund } from './funds';

/** Opens the window of a fund, and updates its red dot. */
export abstract class FundViewController extends BaseViewController<FundView> {
  abstract readonly fund: Fund;

  protected override onGameStart(): void {
    const refresh = () => RedDotManager.sendRedDotRefresh([this.fund.redDotType]);
    EventManager.instance.addListener(EventName.UP_LEVEL, refresh);
    EventManager.instance.addListener(this.fund.event, refresh);
  }
}

@registered('GrowthFundViewController')
export class GrowthFundViewController extends FundViewController {
  readonly fund = growthFund;
}

@registered('LifelongFundViewController')
export class LifelongFundViewController extends FundViewController {
  readonly fund = lifelongFund;

  protected override onGameStart(): void {
    super.onGameStart();
    if (this.fund.isCanShow()) SDKManager.Analytics.trackEvent('lifelongfund_icon_see').flush();
  }
}
