/*
 * Connects the little shop to the payment, activity button and popup ports. A paid order reaches
 * the controller through `countPurchase`, which moves the chain of goods on. The window moves its
 * cards up later, when `afterRewardWindow` dispatches its event. The window's code is loaded by a
 * dynamic import.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { pbMsg } from '../../protocol/messages';
import { fulfilments } from '../fulfilment/ports';
import { LittleShopController, showNextGoods } from './little-shop-controller';
import { installPopups } from './little-shop-popups';
import { LittleShopViewController } from './little-shop-view-controller';

/** A shop that offers its goods one after the other: free, for a video or for money. */
export const littleShopFeature = defineFeature({
  controllers: [LittleShopController],
  install(scope) {
    scope.provide(fulfilments, {
      [pbMsg.EnPayPointType.LITTLE_SHOPE]: {
        // Goods bought for money don't pass through `addReward`, so their chain advances here.
        countPurchase: ({ pid }) => LittleShopController.instance.advanceChain(pid),
        afterRewardWindow: showNextGoods,
      },
    });
  },
  screens: {
    controllers: [LittleShopViewController],
    views: { LittleShopView: () => import('./little-shop-view') },
    install(scope) {
      scope.provide(activityButtons, {
        [ClientActivityType.LITTLE_SHOP]: {
          canShow: () => LittleShopController.instance.canShow(),
          onClickHandle: () => Entry.require(LittleShopViewController).showView(),
        },
      });
      installPopups(scope);
    },
  },
});
