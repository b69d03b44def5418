import type { SealedData } from '../../src/platform/platform-base';
import type { pbMsg } from '../../src/protocol/messages';

/** Services outside the game through which players can log in and pay. */
export const channelNames = [
  'wechat',
  'qq',
  'kv',
  'huawei',
  'oppo',
  'vivo',
  'quick',
  'qh',
  'wz',
  'tolv',
  'apple',
] as const;

export type ChannelName = (typeof channelNames)[number];

/**
 * What a login request claims. The server believes none of it until the channel has confirmed it.
 */
export interface LoginClaim {
  /** The code, token or signature that the host gave the game. */
  readonly secret: string;
  /** All fields of the request, because some channels check more than the secret. */
  readonly request: Readonly<Record<string, unknown>>;
}

export interface Identity {
  /** The account's id at the channel. It never changes, and is the same on every device. */
  readonly id: string;
  readonly unionId?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/**
 * Money that a channel has collected, either for an order or to top up the balance of an account.
 */
export type Payment = { readonly id: string; readonly fen: number } & (
  | { readonly orderId: string }
  | { readonly account: string }
);

/**
 * A channel's request for a price, because a player wants to buy something at the channel's
 * customer service.
 */
export interface Enquiry {
  readonly uid: string;
  readonly pointType: number;
  readonly pid: string;
  /** The text that the game added to the player's conversation with customer service, unchanged. */
  readonly attach: string;
}

/**
 * An order with its price. The server answers an `Enquiry` with it, so that customer service can
 * collect the money.
 */
export interface Quote {
  readonly orderId: string;
  /** Price in fen (a hundredth of a yuan). */
  readonly amount: number;
}

export type Notice = Payment | Enquiry;

/** What the host's payment function needs from the channel, in addition to the order. */
export type Prepaid = Partial<
  Pick<pbMsg.NsIapBuy, 'PrePayId' | 'timeStamp' | 'paySign' | 'token' | 'payUrl' | 'notifyUrl'>
>;

/** Connects the server to one channel. The methods reject if the channel can't be reached. */
export interface Verifier {
  /** Resolves with null if the channel doesn't confirm the login. */
  identify(claim: LoginClaim): Promise<Identity | null>;
  /** Resolves with null if the notice doesn't come from the channel. */
  readNotice(notice: string): Promise<Notice | null>;
  /**
   * Decrypts data that the host has encrypted for an account. Resolves with null if the host has
   * started a new session for the account since its last login here.
   */
  decryptData?(account: string, sealed: SealedData): Promise<string | null>;
  /** Prepares the payment of an order at the channel. May be called twice for the same order. */
  prepay(order: Quote): Promise<Prepaid>;
  /** The game's id at a channel where players pay from a balance that they top up first. */
  readonly offerId?: string;
}

export type Verifiers = Readonly<Partial<Record<ChannelName, Verifier>>>;
