import type { pbMsg } from '../../protocol/messages';

/** How a payment ended. */
export enum PayFailCode {
  /** It went through. */
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  /** It can't be paid on this build. */
  ConfigError = 4,
  /** The player closed it, or has been told how it goes on: there is nothing to add. */
  Dismissed = 5,
}

/** A step of a purchase returns a code in place of its result when the purchase ends there. */
export const isPurchaseOver = (outcome: object | PayFailCode): outcome is PayFailCode =>
  typeof outcome === 'number';

/** What the player wants to buy. The server decides on price and goods, and refuses others than these. */
export interface PayRequest {
  readonly userId: string;
  readonly point_type: pbMsg.EnPayPointType;
  /** Id of the good. */
  readonly pId: string;
  /** In yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  /** Its name on the bill. */
  readonly details: string;
  /** Of the game's clock, in seconds. */
  readonly time: number;
  /** Of a good whose contents vary. */
  readonly rewards?: readonly pbMsg.RewardItem[];
  /** What the player sees of the contents of any other. */
  readonly goods?: readonly pbMsg.RewardItem[];
  readonly iOSProductId?: string;
}
