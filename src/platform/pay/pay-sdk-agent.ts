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

/** Places the order and takes the money on one channel, and never hands out goods. */
export abstract class PaySDKAgent extends SDKAgent<PayChannel> {
  declare info: PaySDKInfo;
  /** For a payment that goes through outside of `pay`: the game then looks for its order. */
  paiedCall: () => void = () => {};
  /** Settles when there is an order for that good: the player has paid, whatever the host says. */
  waitForOrder: (pid: string) => Promise<void> = () => new Promise(() => {});

  abstract pay(request: PayRequest): Promise<PayFailCode>;

  /** The player pays on a web page of the native shell. */
  isNativeH5Pay(): boolean {
    return false;
  }

  /** Once, when the rookie guide has ended. */
  warmUp(): void {}
  /** Clears an order at the channel, now that the game has finished it. */
  dispelOrder(_linkOrder: string): void {}
  /** The server has counted the payment. */
  notePaymentCounted(_linkOrder: string): void {}
  /** At the game's start: clears those that an earlier run left behind. */
  checkDispelOrder(): void {}

  /** How a purchase ends whose order the server did not take. */
  protected explainRefusal(reply: NetworkResponse | null): PayFailCode {
    const code = reply?.errorCode;
    if (code === EnCode.CODE_IAP_ORDER_STATE_NOT_MATCH) return this.awaitLateGoods('pay_pending');
    if (code === EnCode.CODE_INVALID_TOKEN || code === EnCode.CODE_INVALID_USER) {
      // The player has logged in elsewhere, or the server was restored: the save is refused as well, and
      // leads on from there.
      PlayerManager.forceSync();
      return PayFailCode.Dismissed;
    }
    if (code !== EnCode.CODE_IAP_INVALID_INFO) return PayFailCode.NetworkError;
    // It is sold no more, or with other contents. A player who was told of its price knows that already.
    if (!readChangedPrice(reply))
      void newerGame.offer().then((isThere) => !isThere && tip('pay_changed'));
    return PayFailCode.Dismissed;
  }

  /** It may have been paid, so no retry is offered. `text` is a key of the texts. */
  protected awaitLateGoods(text: string): PayFailCode {
    tip(text);
    this.paiedCall();
    return PayFailCode.Dismissed;
  }
}
