import type { pbMsg } from '../protocol/messages';
import { serverState } from '../protocol/server-state';

/** How a payment ended. */
export enum PayFailCode {
  /** It went through. */
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  /** Nothing can be paid on this build. */
  ConfigError = 4,
}

export interface PayOrder {
  readonly userId: string;
  readonly point_type: pbMsg.EnPayPointType;
  /** Id of the good. */
  readonly pId: string;
  /** In yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  readonly details: string;
  /** Of the game's clock, in seconds. */
  readonly time: number;
  readonly iOSProductId?: string;
}

/** Takes the player's payments. Nothing is for sale yet, so offers stay away. */
export class PaySDKManager {
  static readonly instance = new PaySDKManager();

  /** Whether offers are shown at all. */
  readonly hasPay = false;

  /** The server lets players buy. */
  get serverPayFlag(): boolean {
    return serverState.serverPayFlag;
  }
  /** The first purchase of energy is free. */
  get hasFirstFree(): boolean {
    return serverState.hasFirstFree;
  }

  pay(_order: PayOrder, done: (code: PayFailCode) => void): void {
    done(PayFailCode.ConfigError);
  }

  /** Asks the server for what was paid and not yet handed over. */
  async queryOrder(_afterPay = false): Promise<void> {}
  warmUp(): void {}
}
