import { hasHostWindowOpened } from '../hosts/host-call';
import { callHost, type Fields } from './channel-host';
import type { Context } from './context';
import { ChannelError, ChannelErrorCode, createRefusal } from './errors';
import type { Sharing } from './sharing';

const { BasicSdkNotSupported, ParameterInvalid, PayUnsupportedMiddleware, PayUserCancel } =
  ChannelErrorCode;

/** The way in which the service wants an order to be paid. */
export interface PreOrder {
  readonly paid?: boolean;
  readonly pay_channel_type: string;
  readonly trade_no?: string;
  readonly total_fee?: number;
  readonly middleware?: { readonly middle_type?: string; readonly csc_info?: Fields };
  readonly midas_info?: Fields;
  readonly native_info?: Readonly<Record<string, string | undefined>>;
  readonly tt_info?: Fields;
}

export interface Payment {
  readonly sdk: Context;
  readonly sharing: Sharing;
  readonly orderId: string;
  readonly order: PreOrder;
  /** Whether the game itself shows the code with which the player pays. */
  readonly customUi: boolean;
}

/**
 * Functions that take the player through a payment, one for each way to pay. The keys are the
 * service's names for these ways.
 */
export const payChannels = new Map<string, (payment: Payment) => Promise<void>>([
  ['wxoa', payInConversation],
  ['wxmg', payByMidas],
  ['wxnative', payByCode],
  ['ttmg', payOnByteDance],
  ['ttmgacs', payOnByteDance],
]);

async function payInConversation({ sdk, order, orderId }: Payment): Promise<void> {
  const { middle_type, csc_info: info } = order.middleware ?? {};
  if (middle_type !== 'wxcsc') {
    sdk.log.error('通过', order.pay_channel_type, ' 支付失败，没有中间件', middle_type);
    throw new ChannelError(PayUnsupportedMiddleware, `没有期待的中间件:${middle_type}`);
  }
  if (!info) throw new ChannelError(ParameterInvalid, '支付3数据缺少关键信息');
  if (!sdk.host?.openCustomerServiceConversation) {
    sdk.sendLogLine('error', 'openCustomerServiceConversation SDK不支持', { orderId });
    throw new ChannelError(BasicSdkNotSupported);
  }
  sdk.hideLoading();
  if (info.modal_content) await requireConfirmation(sdk, info.modal_content, '去充值');
  await callHost(sdk.host, 'openCustomerServiceConversation', {
    sessionFrom: info.session_from,
    showMessageCard: info.show_message_card,
    sendMessageTitle: info.send_message_title,
    sendMessagePath: info.send_message_path,
    sendMessageImg: info.send_message_img,
  }).catch(throwCancelled(sdk, 'openCustomerServiceConversation 返回失败!'));
  sdk.log.info('客服会话支付调用成功(不确定是否支付)');
}

/**
 * Errors that the player has caused, for example by cancelling. They aren't sent to the service's
 * log.
 */
const quietMidasCodes = [-2, 1, 7];

async function payByMidas(payment: Payment): Promise<void> {
  const { sdk, order, orderId } = payment;
  const info = order.midas_info;
  if (!info) throw new ChannelError(ParameterInvalid, '米大师支付数据缺少关键信息');
  if (!sdk.host?.requestMidasPayment) {
    sdk.sendLogLine('error', 'sdk.requestMidasPayment SDK不支持!', { orderId });
    throw new ChannelError(BasicSdkNotSupported);
  }
  await callHost(sdk.host, 'checkSession').catch(
    sdk.log.logAndRethrow('checkSession失败，不能支付'),
  );
  sdk.hideLoading();
  await callHost(sdk.host, 'requestMidasPayment', {
    ...getCoinFields(info),
    offerId: info.offer_id,
    outTradeNo: order.trade_no,
  }).catch((error: ChannelError) => {
    const step = 'sdk.requestMidasPayment 返回失败!';
    if (!quietMidasCodes.includes(error.errCode))
      sdk.sendLogLine('error', step, { orderId, error });
    sdk.log.logAndRethrow(step)(error);
  });
  sdk.log.info('米大师充值成功');
  payment.sharing.reportInvitedPlayer(order.total_fee);
  await completeOrder(payment);
}

async function payByCode({ sdk, order, customUi }: Payment): Promise<void> {
  const { code_url, modal_content, clipboard_content } = order.native_info ?? {};
  if (!code_url) throw new ChannelError(ParameterInvalid, '原生支付缺少支付信息');
  if (!sdk.host) throw new ChannelError(BasicSdkNotSupported);
  if (customUi) return;
  await requireConfirmation(sdk, modal_content || '复制在微信中发给自己或文件传输助手', '复制');
  if (!sdk.host.setClipboardData) throw new ChannelError(PayUserCancel, '当前平台不支持剪切板');
  await callHost(sdk.host, 'setClipboardData', { data: clipboard_content || code_url }).catch(() =>
    Promise.reject(new ChannelError(PayUserCancel, '复制剪切板失败')),
  );
  sdk.toast('已复制到剪切板');
}

const BYTEDANCE_CANCELLED = -2;

/**
 * Lets the player pay in one of ByteDance's apps. On iOS they pay in a conversation, and the host
 * never reports how that ends.
 */
async function payOnByteDance(payment: Payment): Promise<void> {
  const { sdk, order } = payment;
  if (!order.tt_info) throw new ChannelError(ParameterInvalid, '支付数据缺少关键信息');
  const isIos = sdk.systemInfo.platform === 'ios';
  const options = { ...getCoinFields(order.tt_info), customId: order.trade_no };
  sdk.hideLoading();
  const call = isIos ? 'openAwemeCustomerService' : 'requestGamePayment';
  const answer = callHost(sdk.host, call, options).then(() => true);
  const isDone = await (isIos ? hasHostWindowOpened(answer) : answer).catch(
    (error: ChannelError) => {
      if (error.errCode === BYTEDANCE_CANCELLED) throw new ChannelError(PayUserCancel);
      sdk.sendLogLine('error', '字节支付返回失败', { orderId: payment.orderId, error });
      throw error;
    },
  );
  if (!isDone) throw createRefusal('客服会话没有打开');
  // The host tells the service of the payment by itself. This request only makes that faster, so it
  // may fail.
  await completeOrder(payment).catch(sdk.log.logAndIgnore('确认支付失败'));
}

const getCoinFields = (info: Fields): Fields => ({
  mode: info.mode,
  env: info.env,
  currencyType: info.currency_type,
  platform: info.platform,
  buyQuantity: info.buy_quantity,
  zoneId: info.zone_id,
});

/** Tells the service to spend the host's coins, which the player has just bought, on the order. */
const completeOrder = ({ sdk, orderId }: Payment) =>
  sdk.post('/plat/v1/pay/complete', { order_id: orderId });

async function requireConfirmation(
  sdk: Context,
  content: unknown,
  confirmText: string,
): Promise<void> {
  const modal = { title: '支付提示', content, confirmText, showCancel: true };
  const answer = await callHost(sdk.host, 'showModal', modal).catch(
    throwCancelled(sdk, '弹框失败'),
  );
  if (!answer.confirm) throwCancelled(sdk, '用户点击取消')();
}

const throwCancelled =
  (sdk: Context, reason: string) =>
  (cause: unknown = ''): never => {
    sdk.log.info(reason, cause);
    throw new ChannelError(PayUserCancel);
  };
