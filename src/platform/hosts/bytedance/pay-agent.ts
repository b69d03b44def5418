import { Logger } from '../../../core/logger';
import { registered } from '../../../engine';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { pbMsg } from '../../../protocol/messages';
import { type ChannelError, ChannelErrorCode } from '../../channel/errors';
import { kvsdk } from '../../channel/kvsdk';
import { isPurchaseOver, PayFailCode, type PayRequest } from '../../pay/pay-define';
import { PaySDKManager } from '../../pay/pay-sdk-manager';
import { payWindows } from '../../pay/ports';
import { PlatformManager } from '../../platform-manager';
import { ChannelPayAgent } from '../channel-pay-agent';
import { askToPayOutsideGame } from '../mini-game/ios-purchase-feature';

/** Pays through the publishing channel, which also decides which players can pay on iOS. */
@registered('PayKVSDKAgent')
export class PayKVSDKAgent extends ChannelPayAgent {
  protected readonly payType = pbMsg.EnPayType.PAY_TYPE_KV;
  private iOSPayLevel = 1;
  private iOSPayFilter = false;

  protected override onInit(): void {
    void this.kvIOSPayFilter();
  }

  async pay(request: PayRequest): Promise<PayFailCode> {
    const isIos = PlatformManager.instance.platform.os() === 'ios';
    if (isIos && !(await this.canPayOnIos(request))) return this.endWithMessage('pay_no_ios');
    const order = await this.preOrder(request);
    if (isPurchaseOver(order)) return order;
    const goesOn = !isIos || (await askToPayOutsideGame({ fen: order.amount, way: 'service' }));
    if (!goesOn) return PayFailCode.Dismissed;
    const orderId = await this.createOrder(order, request);
    if (orderId === null) return PayFailCode.Cancel;
    const payment = kvsdk.pay({
      orderId,
      showLoading: true,
      notifySuccess: () => void PaySDKManager.instance.queryOrder(),
    });
    const code = await this.waitForPayment(request, payment);
    // On iOS this has only opened the conversation in which the player pays, so the purchase isn't
    // complete yet.
    return isIos && code === PayFailCode.None ? PayFailCode.Dismissed : code;
  }

  /**
   * Whether this player can pay on iOS. Before it says no, it loads the channel's rules again,
   * because the game may have started without a network.
   */
  private async canPayOnIos({ level }: PayRequest): Promise<boolean> {
    if (!this.checkKVIOSCanPay(level)) await withWaitingScreen(this.kvIOSPayFilter());
    return this.checkKVIOSCanPay(level);
  }

  /**
   * Creates the order at the channel, and returns its id. Returns null if the channel refuses. The
   * player may have to log in again for this, so it happens before the time limit of the payment
   * begins.
   */
  private async createOrder(
    order: pbMsg.NsIapBuy,
    { details }: PayRequest,
  ): Promise<string | null> {
    const create = () =>
      kvsdk.createOrder({
        totalFee: order.amount,
        gameOrderId: order.PrePayId,
        subject: details,
      });
    try {
      const { orderId } = await create().catch(async (error: ChannelError) => {
        const hasEnded = error.errCode === ChannelErrorCode.UnLogin;
        if (!hasEnded || !(await payWindows.logInAgain())) throw error;
        return create();
      });
      return orderId;
    } catch (error) {
      Logger.info('The channel refused the order:', error);
      return null;
    }
  }

  /** Whether the channel's rules let a player of this level pay on iOS. */
  private checkKVIOSCanPay(playerLevel: number): boolean {
    return this.iOSPayFilter && playerLevel >= this.iOSPayLevel;
  }

  /** Loads the channel's rules for payments on iOS. If that fails, the previous rules stay. */
  private async kvIOSPayFilter(): Promise<void> {
    try {
      const { iOSPayLevel = 1, iOSPayFilter } = await kvsdk.dynamicConfig();
      this.iOSPayLevel = Number(iOSPayLevel);
      this.iOSPayFilter = iOSPayFilter === true;
    } catch (error) {
      Logger.info("The channel's rules for payments on iOS could not be loaded:", error);
    }
  }
}
