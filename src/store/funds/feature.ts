import { type ButtonDefinition, featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { redDots } from '../../ui/red-dot-manager';
import { orderGranted } from '../fulfilment/ports';
import type { Fund } from './fund';
import {
  type FundViewController,
  GrowthFundViewController,
  LifelongFundViewController,
} from './fund-view-controllers';
import { fundForPopup, growthFund, lifelongFund } from './funds';

type Controller = new () => FundViewController;

/**
 * The growth fund and the lifelong fund. The player buys a fund once, and claims its rewards at
 * certain levels.
 */
export const fundsFeature = defineFeature({
  install: (scope) => void scope.add(orderGranted, reportLifelongFund),
  screens: {
    controllers: [GrowthFundViewController, LifelongFundViewController],
    views: {
      GrowthFundView: () => import('./fund-view'),
      LifelongFundView: () => import('./fund-view'),
    },
    install(scope) {
      for (const fund of [growthFund, lifelongFund]) {
        scope.provide(redDots, { [fund.redDotType]: () => fund.showRedDot });
      }
      scope.provide(featureButtons, {
        [ClientButtonType.GROWTH_FUND]: fundButton(growthFund, GrowthFundViewController),
        [ClientButtonType.LIFELONG_FUND]: fundButton(lifelongFund, LifelongFundViewController),
      });
      scope.provide(popups, {
        GrowthFundTask: fundPopup(GrowthFundViewController),
        LifelongFundTask: fundPopup(LifelongFundViewController),
      });
    },
  },
});

const fundButton = (fund: Fund, controller: Controller): ButtonDefinition => ({
  canShow: () => fund.isCanShow(),
  onClickHandle: () => Entry.require(controller).showView(),
  redDotType: fund.redDotType,
});

const fundPopup = (controller: Controller) =>
  new ShowViewTask(controller, {
    urgency: ({ fund }) => (fund.isPaid ? 'owed' : 'offer'),
    isDue: ({ fund }) => fundForPopup() === fund && fund.isCanShow(),
  });

function reportLifelongFund({ pointType, pid }: pbMsg.PayOrder): void {
  if (pointType !== pbMsg.EnPayPointType.POINT_HOT_SELL || pid !== lifelongFund.productId) return;
  SDKManager.Analytics.trackEvent('lifelongfund_buy')
    .parameter('user_level', PlayerManager.instance.userData.level)
    .parameter('growfund_buy_type', growthFund.isPaid ? '1' : '2')
    .flush();
}
