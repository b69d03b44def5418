import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';
import { PayFailCode, type PayRequest } from './pay-define';
import { PaySDKManager } from './pay-sdk-manager';
import { payWindows } from './ports';

/** What the player buys: a row of the table that belongs to the purchase's `pointType`. */
export interface Good {
  readonly id: string;
  /** Price in yuan. */
  readonly price: number;
}

export type PurchaseOptions = Pick<PayRequest, 'details' | 'rewards' | 'goods' | 'iOSProductId'> & {
  readonly propCount?: number;
};

/**
 * Returns whether the previous purchase is still under way, so that no other can begin. The player
 * is told, because a host may leave a purchase unanswered for a long time.
 */
export function warnIfStillBuying(): boolean {
  const { isBuying } = PaySDKManager.instance;
  if (isBuying) tip('pay_busy');
  return isBuying;
}

/**
 * Sells a good for money, and returns whether the player has paid. If something goes wrong, a
 * message tells the player. The caller must not grant the goods: fulfilment delivers them, usually
 * before this promise resolves.
 */
export async function purchase(
  pointType: pbMsg.EnPayPointType,
  { id, price }: Good,
  options: PurchaseOptions,
): Promise<boolean> {
  if (warnIfStillBuying()) return false;
  const pay = PaySDKManager.instance;
  const { userId, level } = PlayerManager.instance.userData;
  const request = {
    userId,
    level,
    point_type: pointType,
    pId: id,
    price,
    propCount: 1,
    ...options,
  };

  const attempt = () => pay.pay({ ...request, time: TickManager.timestamp });
  pay.isBuying = true;
  let code: PayFailCode;
  try {
    code = await attempt();
    while (code === PayFailCode.NetworkError && (await payWindows.askRetry())) {
      // The first attempt may have reached the server after all, and the goods may have arrived in
      // the meantime.
      code = pay.hasOrderSincePayment(id) ? PayFailCode.None : await attempt();
    }
  } finally {
    pay.isBuying = false;
  }

  if (!needsNoTip.has(code)) tip('pay_fail');
  return code === PayFailCode.None;
}

const needsNoTip: ReadonlySet<PayFailCode> = new Set([
  PayFailCode.None,
  PayFailCode.NetworkError,
  PayFailCode.Dismissed,
]);
