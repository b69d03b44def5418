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

  /** Called one time, when the rookie guide has ended. */
  warmUp(): void {}
  /** Clears an order at the channel, after the game has finished it. */
  dispelOrder(_linkOrder: string): void {}
  /**
   * Called when the server has reported the order, which means that it has counted the order as
   * paid.
   */
  notePaymentCounted(_linkOrder: string): void {}
  /**
   * Clears the orders at the channel that were left behind when the game ended the last time.
   * Called when the game starts.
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
    // The good is no longer sold, or has other contents now. A reply with a new price needs no
    // message, because the player was asked about that price and declined it.
    if (!readChangedPrice(reply))
      void newerGame.offer().then((isThere) => !isThere && tip('pay_changed'));
    return PayFailCode.Dismissed;
  }

  /**
   * Ends a purchase that may have been paid, and looks for its order. The player gets a tip, but
   * can't try again. `text` is a key of the language table.
   */
  protected endAndSearchOrder(text: string): PayFailCode {
    tip(text);
    this.paiedCall();
    return PayFailCode.Dismissed;
  }
}
