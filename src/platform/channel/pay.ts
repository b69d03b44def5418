import type { Context } from './context';
import { ChannelError, ChannelErrorCode } from './errors';
import type { OrderStatus, Orders } from './orders';
import { type PreOrder, payChannels } from './pay-channels';
import type { Sharing } from './sharing';

export interface NewOrder {
  /** Price in fen. */
  readonly totalFee: number;
  /**
   * The game's own id of the order. When the channel's service reports the payment, it sends this
   * id to the game's server.
   */
  readonly gameOrderId: string;
  readonly subject?: string;
}

/** Called without a status if the service could not be asked. */
type NotifyHandler = (status?: OrderStatus) => void;

export interface PayOptions {
  readonly orderId: string;
  readonly showLoading?: boolean;
  readonly notifySuccess?: NotifyHandler;
  /** Another name for `notifySuccess`. */
  readonly success?: NotifyHandler;
  readonly customUi?: boolean;
}

/**
 * Returns the maximum number of seconds to wait until the game's server has been notified of a
 * payment. The wait is longer on the channel where players pay in a chat conversation.
 */
const getNotifyTimeout = (channelType: string): number => (channelType === 'ttmgacs' ? 40 : 15);

const withSystem = { sendSystemInfo: true };

export class Pay {
  constructor(
    private readonly sdk: Context,
    private readonly orders: Orders,
    private readonly sharing: Sharing,
  ) {}

  async payable(): Promise<{ payable: boolean }> {
    const { sdk } = this;
    const reply = await sdk
      .post('/plat/v1/pay/payable', {}, withSystem)
      .catch(sdk.log.logAndRethrow('查询是否可支付'));
    sdk.log.info('是否可支付:', reply);
    return { payable: reply.payable === true };
  }

  /**
   * Creates an order at the service. The host's loading indicator then stays visible, until a `pay`
   * with `showLoading` hides it.
   */
  async showLoadingAndCreateOrder({
    totalFee,
    gameOrderId,
    subject,
  }: NewOrder): Promise<{ orderId: string }> {
    const { sdk } = this;
    sdk.log.info('开始创建订单：', totalFee);
    sdk.showLoading();
    const order = { total_fee: totalFee, game_order_id: gameOrderId, subject };
    try {
      const reply = await sdk.post<{ order_id: string }>('/plat/v1/pay/create', order);
      return { orderId: reply.order_id };
    } catch (error) {
      sdk.hideLoading();
      return sdk.log.logAndRethrow('查询订单失败')(error);
    }
  }

  /**
   * Lets the player pay. Resolves when the player has done their part. Only the order's status says
   * whether money has arrived.
   */
  async pay(options: PayOptions): Promise<{ channelType: string; codeUrl: string }> {
    const { sdk, sharing } = this;
    const { orderId, customUi = false, notifySuccess = options.success } = options;
    sdk.log.info('开始支付订单：', orderId);
    if (options.showLoading) sdk.showLoading();
    try {
      const order = await this.fetchAndWatchOrder(orderId);
      const channelType = order.pay_channel_type;
      if (order.paid) {
        sdk.log.info('预支付时，支付成功。可能使用了余额');
      } else {
        const payBy = this.requirePayChannel(channelType);
        await payBy({ sdk, sharing, orderId, order, customUi }).catch(
          sdk.log.logAndRethrow(`通过${channelType}支付失败`),
        );
      }
      if (notifySuccess)
        void this.notifyCaller(orderId, getNotifyTimeout(channelType), notifySuccess);
      return { channelType, codeUrl: order.native_info?.code_url ?? '' };
    } finally {
      if (options.showLoading) sdk.hideLoading();
    }
  }

  private async fetchAndWatchOrder(orderId: string): Promise<PreOrder> {
    const { sdk } = this;
    if (!sdk.session) {
      sdk.log.error('用户未登录或已经超时，不能支付');
      throw new ChannelError(ChannelErrorCode.UnLogin);
    }
    const order = await sdk
      .post<PreOrder>('/plat/v1/pay/pay-pre-order', { order_id: orderId }, withSystem)
      .catch(sdk.log.logAndRethrow('查询订单失败'));
    this.orders.watchOrder(orderId);
    sdk.log.info('订单信息:', order);
    return order;
  }

  private requirePayChannel(type: string) {
    const payBy = payChannels.get(type);
    if (payBy) return payBy;
    this.sdk.log.error('不支持', type, '支付通道');
    const reason = '不支持的支付方式，可能需要更新游戏';
    throw new ChannelError(ChannelErrorCode.PayUnsupportedChannel, reason);
  }

  private async notifyCaller(
    orderId: string,
    seconds: number,
    handler: NotifyHandler,
  ): Promise<void> {
    const { log } = this.sdk;
    const step = `检查订单状态(${orderId})`;
    const status = await this.orders
      .waitUntilGameServerNotified(orderId, seconds)
      .catch((error: unknown) => void log.error(`${step}失败`, error));
    if (status) log.info(`${step}结果。已支付:${status.paid} 已通知:${status.notified}`);
    try {
      handler(status);
    } catch (error) {
      const message = status ? '回调支付notifySuccess失败' : 'batchOrderStatus 回调错误';
      this.sdk.sendLogLine('error', message, error);
    }
  }
}
