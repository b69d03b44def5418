import type { pbMsg } from '../../protocol/messages';

/** How a payment ended. */
export enum PayFailCode {
  /** The payment went through. */
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  /** This build can't take the payment. */
  ConfigError = 4,
  /**
   * The player closed the payment, or has been told how it continues. No other message is needed.
   */
  Dismissed = 5,
}

/**
 * Whether a step of a purchase has returned a code in place of its result. The purchase ends there.
 */
export const isPurchaseOver = (outcome: object | PayFailCode): outcome is PayFailCode =>
  typeof outcome === 'number';

/**
 * What the player wants to buy. The server decides on price and goods, and refuses the order if
 * they differ from these.
 */
export interface PayRequest {
  readonly userId: string;
  readonly point_type: pbMsg.EnPayPointType;
  /** Id of the good. */
  readonly pId: string;
  /** Price in yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  /** Name of the good on the bill. */
  readonly details: string;
  /** Time of the payment by the game's clock, in seconds. */
  readonly time: number;
  /** The good's rewards, if its contents vary. */
  readonly rewards?: readonly pbMsg.RewardItem[];
  /** For all other goods: the contents that the player sees. */
  readonly goods?: readonly pbMsg.RewardItem[];
  readonly iOSProductId?: string;
}
