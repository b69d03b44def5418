import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import type { pbMsg } from '../../protocol/messages';
import { PayFailCode, type PayRequest } from './pay-define';
import { PaySDKManager } from './pay-sdk-manager';
import { payWindows } from './ports';

/** A row of the table that its point type names. */
export interface Good {
  readonly id: string;
  /** In yuan. */
  readonly price: number;
}

export type PurchaseOptions = Pick<PayRequest, 'details' | 'rewards' | 'goods' | 'iOSProductId'> & {
  readonly propCount?: number;
};

/** Whether a purchase can begin. A host may leave the one before unanswered for long. */
export function canBeginPurchase(): boolean {
  const { isBuying } = PaySDKManager.instance;
  if (isBuying) tip('pay_busy');
  return !isBuying;
}

/**
 * Buys a good for money, tells the player what goes wrong, and returns whether it was paid. The
 * caller grants nothing: fulfilment does, usually before this settles.
 */
export async function purchase(
  pointType: pbMsg.EnPayPointType,
  { id, price }: Good,
  options: PurchaseOptions,
): Promise<boolean> {
  if (!canBeginPurchase()) return false;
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
      // The server may have heard of it after all, and the goods have come meanwhile.
      code = pay.hasNewOrder(id) ? PayFailCode.None : await attempt();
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
