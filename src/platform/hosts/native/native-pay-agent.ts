import type { PayFailCode, PayRequest } from '../../pay/pay-define';
import { ChannelPayAgent } from '../channel-pay-agent';
import { HostError } from '../host-call';
import { NativeRequest } from './native-manager';

/** Order that the `pay` method of a shell's class takes, as JSON. */
export interface NativeOrder {
  readonly orderId: string;
  /** Price in fen. */
  readonly amount: number;
  readonly productId: string;
  readonly name: string;
  readonly count: number;
  readonly userId: string;
  readonly level: number;
  readonly paySign: string;
  readonly notifyUrl: string;
}

/** Pays through a class of the native shell. */
export abstract class NativePayAgent extends ChannelPayAgent {
  private readonly payment: NativeRequest<{ readonly isSuccess: boolean }>;

  constructor(className: string) {
    super();
    this.payment = new NativeRequest(className, 'pay', 'PAY_RESULT');
  }

  pay(request: PayRequest): Promise<PayFailCode> {
    return this.orderAndCollect(request, async ({ orderId, amount, paySign, notifyUrl }) => {
      const { details: name, propCount: count, userId, level } = request;
      const productId = this.getProductId(request, amount);
      const order: NativeOrder = {
        orderId,
        amount,
        productId,
        name,
        count,
        userId,
        level,
        paySign,
        notifyUrl,
      };
      const { isSuccess } = await this.payment.send(JSON.stringify(order));
      if (!isSuccess)
        throw new HostError('The store reported that the payment failed or was cancelled.');
    });
  }

  /**
   * Returns the id of the store's product for this good. If products have fixed prices, an override
   * can choose another product by `_fen`.
   */
  protected getProductId({ pId }: PayRequest, _fen: number): string {
    return pId;
  }
}
