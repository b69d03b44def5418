import { SDKAgent } from '../sdk-agent';
import type { PayChannel, PaySDKInfo } from '../sdk-info';
import { PayFailCode, type PayRequest } from './pay-define';

/** What a mini-game host is asked to collect, for an order that the router has placed. */
export interface Charge {
  readonly buyQuantity: number;
  readonly offerId?: string;
  readonly prepayId?: string;
  readonly details?: string;
}

/**
 * Takes the money on one channel, and never hands out goods. The agent of a mini-game host
 * implements `charge`; every other one implements `pay`, and places its order itself.
 */
export abstract class PaySDKAgent extends SDKAgent<PayChannel> {
  declare info: PaySDKInfo;
  /** For a payment that goes through outside of `pay`: the game then looks for its order. */
  paiedCall: () => void = () => {};

  async pay(_request: PayRequest): Promise<PayFailCode> {
    return PayFailCode.ConfigError;
  }
  async charge(_charge: Charge): Promise<PayFailCode> {
    return PayFailCode.ConfigError;
  }
  /** What the iOS purchase guide needs, or why there is none. */
  async iosPay(_charge: Charge): Promise<object | PayFailCode> {
    return PayFailCode.ConfigError;
  }

  /** False where the host runs on a desktop that has no payments. */
  canPayOnHost(): boolean {
    return true;
  }
  /** The player pays on a web page of the native shell. */
  isNativeH5Pay(): boolean {
    return false;
  }

  /** Once, when the rookie guide has ended. */
  warmUp(): void {}
  /** Clears an order at the channel, now that the game has finished it. */
  dispelOrder(_linkOrder: string): void {}
  /** At the game's start: clears those that an earlier run left behind. */
  checkDispelOrder(): void {}
}
