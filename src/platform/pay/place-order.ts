import { PlayerManager } from '../../player/player-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import type { PayRequest } from './pay-define';
import { payWindows } from './ports';
import { toFen } from './price';

/**
 * Kinds of goods whose contents the server reads from the player's record. So the latest record
 * must be uploaded before such goods are ordered.
 */
const soldByRecord: ReadonlySet<pbMsg.EnPayPointType> = new Set([
  pbMsg.EnPayPointType.PIGGY_BANK,
  pbMsg.EnPayPointType.LITTLE_SHOPE,
]);

/**
 * Uploads the player's record if the server needs it for this order. Returns false if that fails.
 * Then no order can be placed.
 */
export async function uploadRecordIfNeeded({ point_type }: PayRequest): Promise<boolean> {
  return !soldByRecord.has(point_type) || withWaitingScreen(PlayerManager.flush());
}

export interface OrderOptions {
  readonly afterPay?: boolean;
  readonly engineVersion?: string;
}

/**
 * Orders the goods at the server, after uploading the player's record if the order needs it. If the
 * price has changed, the player decides whether to order at the new one. Returns the server's
 * reply, or null if there is none.
 */
export async function orderAtConfirmedPrice(
  request: PayRequest,
  payType: pbMsg.EnPayType,
  more: OrderOptions = {},
): Promise<NetworkResponse | null> {
  if (!(await uploadRecordIfNeeded(request))) return null;
  const { point_type, pId, rewards = [], goods = [] } = request;
  const order = pbMsg.NcIapBuy.create({
    pointType: point_type,
    pid: pId,
    payType,
    rewards: [...rewards],
    price: toFen(request.price),
    goods: [...goods],
    ...more,
  });
  for (;;) {
    const { response } = await withWaitingScreen(askServer(order));
    const price = readChangedPrice(response);
    if (!price || !(await payWindows.confirmNewPrice(price / 100))) return response;
    order.price = price;
  }
}

/**
 * Returns the new price in fen, if the server has refused an order because the good now costs
 * something else. Otherwise it returns 0.
 */
export const readChangedPrice = (reply: NetworkResponse | null): number =>
  (reply?.errorCode === pbMsg.EnCode.CODE_IAP_INVALID_INFO && Number(reply.serverErrorText)) || 0;
