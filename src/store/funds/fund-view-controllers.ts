import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { BaseViewController, RedDotManager } from '../../ui';
import type { Fund } from './fund';
import type { FundView } from './fund-view';
import { growthFund, lifelongFund } from './funds';

/** The window of a fund, and its red dot. */
export abstract class FundViewController extends BaseViewController<FundView> {
  abstract readonly fund: Fund;

  protected override onGameStart(): void {
    const events = EventManager.instance;
    const refresh = () => RedDotManager.sendRedDotRefresh([this.fund.redDot]);
    for (const name of [EventName.UP_LEVEL, this.fund.event]) {
      const listener = events.addListener(name, refresh, this);
      this.scope.defer(() => events.removeListener(name, listener));
    }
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
