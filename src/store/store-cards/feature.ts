/*
 * Wires the store cards into the game in two steps. The first install feeds the server's card data
 * into StoreHotSaleController and answers other modules' questions about the player's rights. The
 * one under screens adds what needs windows: offers, entrances and pop-ups.
 */
import { membership } from '../../board/model/ports';
import { boardPorts } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { skipAdCard } from '../../platform/ads/ports';
import { storeCardsChanged } from '../../platform/pay/ports';
import { loginReplied, replyListener } from '../../platform/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { installEntrances, installPopups } from './entrances';
import { resetReminders } from './reminders';
import { StoreHotSaleController } from './store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from './store-hot-sale-quick-view-controller';
import { VipRewardViewController } from './vip-reward-view-controller';

const cards = () => StoreHotSaleController.instance;
const quickView = () => Entry.require(StoreHotSaleQuickViewController);

/** The trial, VIP and skip-ad cards and the weekly pass. */
export const storeCardsFeature = defineFeature({
  controllers: [StoreHotSaleController],
  install(scope) {
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsStoreCardData, (data) => {
        // Kept in a static field because the controller may not exist yet; its onInit merges these
        // cards. If it does exist, the next line updates it directly.
        StoreHotSaleController.loginNsStoreCardData = data;
        Entry.getController(StoreHotSaleController)?.updateStoreCardDatas(data);
      }),
    );
    // Without this, a controller created later would start with the cards of an earlier login.
    scope.defer(() => {
      StoreHotSaleController.loginNsStoreCardData = null;
    });
    scope.add(storeCardsChanged, (data) => {
      // Comes before the update, which dispatches events: whoever reacts to them already finds the
      // reminders cleared.
      resetReminders(data.list);
      cards().updateStoreCardDatas(data);
    });
    scope.provide(playerPorts, { isWeeklyPassValid: () => cards().isWeeklyPassValid() });
    scope.provide(membership, { hasRights: () => cards().hasRights() });
    scope.provide(skipAdCard, { isValid: () => cards().canSkipAd() });
  },
  screens: {
    controllers: [StoreHotSaleQuickViewController, VipRewardViewController],
    views: {
      StoreHotSaleQuickView: () => import('./store-hot-sale-quick-view'),
      VipRewardView: () => import('./vip-reward-view'),
    },
    install(scope) {
      // Adds the second half of the skipAdCard port; isValid comes from the install above, which
      // needs no window.
      scope.provide(skipAdCard, { offer: () => quickView().checkHotSaleViewAdTask() });
      scope.provide(boardPorts, {
        canBuyMembership: () => SDKManager.Pay.hasPay,
        openMembershipOffer: () => quickView().skipToRights(),
      });
      installEntrances(scope);
      installPopups(scope);
    },
  },
});
