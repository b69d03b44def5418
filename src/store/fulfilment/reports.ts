import type { RewardFault } from '../../activities/reward-check';
import { TickManager } from '../../core/tick-manager';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { getQhType } from '../../platform/pay/qh-type';
import { AnalyticsChannel } from '../../platform/sdk-info';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';

const orderEvent = (event: AnalyticsSpot | string, { pid, orderId }: pbMsg.PayOrder) =>
  SDKManager.Analytics.trackEvent(event).parameter('gift_id', pid).parameter('order_id', orderId);

export function reportRewardFault(order: pbMsg.PayOrder, fault: RewardFault): void {
  orderEvent(AnalyticsSpot.ConfigError, order).parameter('error_code', fault).flush();
}

/**
 * Call this before the goods are granted: the report contains the player's balances, which must not
 * include the goods yet.
 */
export function reportPurchase(order: pbMsg.PayOrder): void {
  orderEvent(AnalyticsSpot.MoneyBuy, order)
    .parameter('price', order.amount / 100)
    .flush();
}

export function reportDelivery(order: pbMsg.PayOrder): void {
  orderEvent('pemlor_pay_on_account', order)
    .parameter('level_id', String(PlayerManager.instance.userData.level))
    .parameter('gift_price', String(order.amount))
    .parameter('token_type', getQhType(order.pid))
    .parameter('order_timestamp', String(1000 * TickManager.timestamp))
    .parameter('is_replenish', '0')
    .flush(AnalyticsChannel.QH);
  orderEvent(AnalyticsSpot.FinishBuy, order).flush();
}
