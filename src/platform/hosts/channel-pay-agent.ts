import { Logger } from '../../core/logger';
import { timers } from '../../engine';
import { playerPorts } from '../../player/ports';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import { isPurchaseOver, PayFailCode, type PayRequest } from '../pay/pay-define';
import { PaySDKAgent } from '../pay/pay-sdk-agent';
import { type OrderOptions, orderAtConfirmedPrice } from '../pay/place-order';
import { payWindows } from '../pay/ports';
import { ANSWER_TIMEOUT, HostTimeout, withHostTimeout } from './host-call';

const { EnCode } = pbMsg;

/**
 * Seconds of the game's clock after which the player can buy again, although the host hasn't
 * reported the end of the payment.
 */
const PAY_TIMEOUT = 120;

/**
 * Payment in which the game places the order, the host collects the money, and the host's payment
 * channel reports the payment to the game server.
 */
export abstract class ChannelPayAgent extends PaySDKAgent {
  protected abstract readonly payType: pbMsg.EnPayType;
  /** How often an expired login may be renewed for one purchase. */
  protected readonly maxLoginRenewals: number = 3;
  private readonly logins = new WeakMap<PayRequest, number>();

  /**
   * Places the order, and lets `collect` take the money. `collect` must reject if the player
   * cancels or the host refuses.
   */
  protected async orderAndCollect(
    request: PayRequest,
    collect: (order: pbMsg.NsIapBuy) => Promise<unknown>,
    options?: OrderOptions,
  ): Promise<PayFailCode> {
    const order = await this.preOrder(request, options);
    return isPurchaseOver(order) ? order : this.waitForPayment(request, collect(order));
  }

  protected async preOrder(
    request: PayRequest,
    options?: OrderOptions,
  ): Promise<pbMsg.NsIapBuy | PayFailCode> {
    const reply = await this.placeOrderWithLogin(request, options);
    if (isPurchaseOver(reply)) return reply;
    const placed = reply.takeResponsePart(pbMsg.NsIapBuy);
    return placed?.isSuccess ? placed.content : PayFailCode.NetworkError;
  }

  protected async placeOrderWithLogin(
    request: PayRequest,
    options?: OrderOptions,
  ): Promise<NetworkResponse | PayFailCode> {
    for (;;) {
      const reply = await orderAtConfirmedPrice(request, this.payType, options);
      if (reply?.isSuccess) return reply;
      const code = reply?.errorCode ?? 0;
      if (code === EnCode.CODE_IAP_INVALID_PLAT) return this.endWithMessage('till_closed');
      if (code !== EnCode.CODE_INVALID_WX_SESSION_KEY) return this.handleRefusedOrder(reply);
      const logins = this.logins.get(request) ?? 0;
      if (logins >= this.maxLoginRenewals) return PayFailCode.NetworkError;
      this.logins.set(request, logins + 1);
      playerPorts.report('midas_pay_error', { error_code: code });
      if (!(await payWindows.logInAgain())) return PayFailCode.Cancel;
    }
  }

  /**
   * Waits for the host's part of a payment, and returns how it ended. Some hosts never report that,
   * so the payment also counts as successful when its order is found. If the host reports it too
   * late, the player still gets the goods.
   */
  protected async waitForPayment(
    { pId }: PayRequest,
    payment: Promise<unknown>,
  ): Promise<PayFailCode> {
    const end = withHostTimeout(PAY_TIMEOUT, Promise.race([payment, this.waitForNewOrder(pId)]));
    // The host's payment window takes a moment to appear. If it never does, the waiting screen
    // ends, so that the player can continue.
    void withWaitingScreen(timers.withTimeout(ANSWER_TIMEOUT, Promise.allSettled([end])));
    try {
      await end;
      return PayFailCode.None;
    } catch (error) {
      Logger.info(`The payment did not go through: ${error}`);
      if (!(error instanceof HostTimeout)) return PayFailCode.Cancel;
      payment.then(this.paiedCall, () => {});
      return this.endAndSearchOrder('pay_unknown');
    }
  }

  /** Ends the purchase with a message to the player. `textKey` is a key of the language table. */
  protected async endWithMessage(textKey: string): Promise<PayFailCode> {
    await payWindows.showMessage(textKey);
    return PayFailCode.Dismissed;
  }
}
