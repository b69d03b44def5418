import { boardPorts } from '../../board/view/ports';
import { HotsellModel, ShopModel } from '../../config/models';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { isBoardViewTop, userLevel } from '../../guide/conditions';
import { GuidePrefKey } from '../../guide/guide-defines';
import { revealAndMeasureNode } from '../../guide/locations/screen-locations';
import { guideCheckers, guideLocations } from '../../guide/ports';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { ShopType } from '../../player/user-shop-data-model';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { statusPorts } from '../../ui/status/ports';
import { fulfilments } from '../fulfilment/ports';
import { isAvailable, isFree, recordPurchase } from './goods';
import { getShowModelByType } from './sections';
import {
  bargainDiscountLabel,
  bargainSecondsLeft,
  isShowFreeRedSpot,
  isShowVideoRedSpot,
} from './signs';
import { StoreViewController } from './store-view-controller';

const GUIDE_LEVEL = 4;
const dots = [RedDotType.StoreBtn, RedDotType.StoreFree, RedDotType.storeEnergyReward];

const store = () => Entry.require(StoreViewController);

/**
 * Whether today's free gift is still there. The store's guide ends with a tap on it, so the guide
 * doesn't start without it. The player may have taken it on another device.
 */
const hasFreeGood = (): boolean =>
  getShowModelByType(ShopType.EveryDay).some((good) => isFree(good) && isAvailable(good));

/** The store window and the goods that it sells. */
export const shopFeature = defineFeature({
  install(scope) {
    scope.provide(fulfilments, {
      [pbMsg.EnPayPointType.POINT_SHOP]: {
        countPurchase({ pid }) {
          const good = ShopModel.getModelById(pid);
          if (good) recordPurchase(good);
        },
        // If the player already had the card or fund, its price comes back in diamonds.
        rewardNoteKey: ({ pid }) => (HotsellModel.getModelById(pid) ? 'pay_refunded' : undefined),
      },
    });
  },
  screens: {
    controllers: [StoreViewController],
    views: { StoreView: () => import('./store-view') },
    install(scope) {
      scope.provide(statusPorts, {
        openStore: () => store().showByType(ShopType.None),
        buyDiamonds: () => store().showByType(ShopType.Diamond),
      });
      scope.provide(boardPorts, {
        bargainLabelFor: bargainDiscountLabel,
        bargainSecondsLeft,
        openBargains: () => store().showByType(ShopType.TimeDis),
      });
      scope.provide(redDots, {
        [RedDotType.StoreBtn]: () => isShowFreeRedSpot() || isShowVideoRedSpot(),
        [RedDotType.StoreFree]: isShowFreeRedSpot,
        [RedDotType.storeEnergyReward]: isShowVideoRedSpot,
      });
      // Refreshes the red dots every second, because goods become available again with time, and no
      // event reports that.
      scope.add(playerHooks.secondPassed, () => RedDotManager.sendRedDotRefresh(dots));
      scope.provide(guideLocations, {
        StoreFreeLocation: () => revealAndMeasureNode('StoreView', 'free_btn'),
      });
      scope.provide(guideCheckers, {
        StoreChecker: ({ notRun }) =>
          notRun &&
          userLevel() === GUIDE_LEVEL &&
          !PlayerPrefs.getBool(GuidePrefKey.StoreOpen, false) &&
          hasFreeGood() &&
          isBoardViewTop(),
      });
    },
  },
});
