import { rewardFault } from '../../activities/reward-check';
import { withoutCountingAsPlay } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { callSafely, registered } from '../../engine';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { unfinishedOrdersListed } from '../../platform/pay/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType, OrderType } from '../../player/resource-type';
import { UpdateUnclaimedDisplayItem } from '../../player/server-changes';
import { pbMsg } from '../../protocol/messages';
import { type Fulfilment, fulfilments, orderAccepted, orderGranted } from './ports';
import { REMEMBERED_ORDERS } from './remembered-orders';
import { reportDelivery, reportPurchase, reportRewardFault } from './reports';

/**
 * Delivers paid orders, each exactly once. An order's id is saved together with its goods, and
 * stays in the record for as long as the server lists the order. The server closes an order only
 * together with that save. So every saved version of the record has both the goods and the id, or
 * neither.
 */
@registered('FulfilmentController')
export class FulfilmentController extends BaseController {
  protected override onGameStart(): void {
    // An order may have been paid for on another device, so its delivery isn't counted as something
    // that the player did on this one.
    this.scope.add(unfinishedOrdersListed, (orders) =>
      withoutCountingAsPlay(() => this.getOrderReward(orders)),
    );
    SDKManager.Pay.resumeUnfinishedPayments();
  }

  /**
   * Delivers the goods of open orders. `allOpenOrders` must be complete, because the ids of most
   * other orders are removed from the record. An order that can't be delivered stays open and
   * doesn't delay the others.
   */
  private getOrderReward(allOpenOrders: readonly pbMsg.PayOrder[]): void {
    const { userResData } = PlayerManager.instance;
    const latest = userResData.getOrderIdsByType(OrderType.Store).slice(-REMEMBERED_ORDERS);
    const kept = new Set([...latest, ...allOpenOrders.map(({ orderId }) => orderId)]);
    userResData.cleanOrderIds(OrderType.Store, (id) => !kept.has(id));
    for (const order of allOpenOrders) {
      if (userResData.hasOrderId(OrderType.Store, order.orderId)) {
        SDKManager.Pay.finshBuy(order);
        continue;
      }
      const fault = order.rewards.map(rewardFault).find(Boolean);
      if (fault) reportRewardFault(order, fault);
      else callSafely(`Order ${order.orderId}`, () => this.fulfil(order));
    }
  }

  private fulfil(paid: pbMsg.PayOrder): void {
    const special = fulfilments[paid.pointType as pbMsg.EnPayPointType] ?? {};
    const rewards = special.currentRewards?.(paid) ?? paid.rewards;
    const order = pbMsg.PayOrder.create({ ...paid, rewards });
    // An error in a report must not keep the goods from the player.
    callSafely(`Reporting order ${order.orderId}`, () => reportPurchase(order));
    orderAccepted.emit(order);
    grantGoods(order, special);
    // Saving may fail if the device is full. The goods aren't lost then, because finishing the
    // order below also sends the record to the server.
    PlayerManager.synchronizeUserData();
    SDKManager.Pay.finshBuy(order);

    GameAdManager.userRechargeAmount += order.amount / 100;
    reportDelivery(order);
    orderGranted.emit(order);
    showGoods(order, special);
    EventManager.dispatch(EventName.GIFT_PACK_UP);
    EventManager.dispatch(UpdateUnclaimedDisplayItem);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }
}

function grantGoods(order: pbMsg.PayOrder, special: Fulfilment): void {
  const { resData, shopData } = PlayerManager.instance.userData;
  const options = {
    getType: GetType.MoneyBuy,
    price: order.amount / 100,
    isNotShowAnimation: true,
    isNotSaveData: true,
  };
  resData.addOrderId(OrderType.Store, order.orderId);
  shopData.isPaid = true;
  // The order already counts as delivered, so an error in the counters must not keep the goods from
  // the player.
  callSafely(`Counting order ${order.orderId}`, () => special.countPurchase?.(order));
  if (special.grant) special.grant(order, options);
  else for (const reward of order.rewards) FunctionsUtils.takePbReward(reward, options);
}

function showGoods(order: pbMsg.PayOrder, special: Fulfilment): void {
  if (special.showRewards) special.showRewards(order);
  else {
    FunctionsUtils.showFullScreenRewardViewWithPbData(
      order.rewards,
      () => special.afterRewardWindow?.(order),
      special.rewardNoteKey?.(order),
    );
  }
}
