import { PlayerManager } from '../../player/player-manager';
import { whileWaiting } from '../../player/while-waiting';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import type { PayRequest } from './pay-define';

/** The server reads their goods from the player's record, so it must have the latest. */
const soldByRecord: ReadonlySet<pbMsg.EnPayPointType> = new Set([
  pbMsg.EnPayPointType.PIGGY_BANK,
  pbMsg.EnPayPointType.LITTLE_SHOPE,
]);

/** False when that failed, and no order can be placed. */
export async function uploadWhatIsSold({ point_type }: PayRequest): Promise<boolean> {
  return !soldByRecord.has(point_type) || whileWaiting(PlayerManager.flush());
}

export interface OrderOptions {
  readonly afterPay?: boolean;
  readonly engineVersion?: string;
}

export async function placeOrder(
  request: PayRequest,
  payType: pbMsg.EnPayType,
  more: OrderOptions = {},
): Promise<NetworkResponse | null> {
  if (!(await uploadWhatIsSold(request))) return null;
  const { point_type, pId, rewards = [] } = request;
  const order = { pointType: point_type, pid: pId, payType, rewards: [...rewards], ...more };
  const { response } = await whileWaiting(ask(pbMsg.NcIapBuy.create(order)));
  return response;
}
