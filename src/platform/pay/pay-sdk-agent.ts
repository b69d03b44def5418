import { newerGame } from '../../core/assets/newer-game';
import { tip } from '../../core/tips-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import type { NetworkResponse } from '../../protocol/network-response';
import { SDKAgent } from '../sdk-agent';
import type { PayChannel, PaySDKInfo } from '../sdk-info';
import { PayFailCode, type PayRequest } from './pay-define';
import { readChangedPrice } from './place-order';

const { EnCode } = pbMsg;

/** Places orders and takes the money through one payment channel. It never delivers goods. */
export abstract class PaySDKAgent extends SDKAgent<PayChannel> {
  declare info: PaySDKInfo;
  /** Called when a payment goes through outside of `pay`, so that the game looks for its order. */
  paiedCall: () => void = () => {};
  /**
   * Resolves when there is an order for the good `pid`. Then the player has paid, whatever the host
   * says.
   */
  waitForNewOrder: (pid: string) => Promise<void> = () => new Promise(() => {});

  abstract pay(request: PayRequest): Promise<PayFailCode>;

  /** Whether the player pays on a web page that the native shell opens. */
  isNativeH5Pay(): boolean {
    return false;
  }

  /** Called once, when the rookie guide has ended. */
  warmUp(): void {}
  /**
   * Called when the game has finished an order. Clears the order at the channel, because some
   * stores don't sell a product again before that.
   */
  dispelOrder(_linkOrder: string): void {}
  /** Called when the server has counted the order as paid, and has reported it to the game. */
  notePaymentCounted(_linkOrder: string): void {}
  /**
   * Called when the game starts. Clears the channel's finished orders that weren't cleared before
   * the game last ended.
   */
  checkDispelOrder(): void {}

  /** Deals with an order that the server did not accept, and returns how the purchase ends. */
  protected handleRefusedOrder(reply: NetworkResponse | null): PayFailCode {
    const code = reply?.errorCode;
    if (code === EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH)
      return this.endAndSearchOrder('pay_pending');
    if (code === EnCode.CODE_INVALID_TOKEN || code === EnCode.CODE_INVALID_USER) {
      // The player has logged in elsewhere, or the server was restored from a backup. The server
      // refuses the save below, too, and the dialog about that tells the player how to continue.
      PlayerManager.forceSync();
      return PayFailCode.Dismissed;
    }
    if (code !== EnCode.CODE_IAP_INVALID_INFO) return PayFailCode.NetworkError;
    // The good is no longer sold, or its contents have changed. If only the price has changed, no
    // message is needed, because the player was asked about the new price and declined it.
    if (!readChangedPrice(reply))
      void newerGame.offer().then((isThere) => !isThere && tip('pay_changed'));
    return PayFailCode.Dismissed;
  }

  /**
   * Ends a purchase when it isn't certain whether the player has paid, and starts to look for its
   * order. The player sees a tip with the text of `textKey`, and isn't asked to try again.
   */
  protected endAndSearchOrder(textKey: string): PayFailCode {
    tip(textKey);
    this.paiedCall();
    return PayFailCode.Dismissed;
  }
}
