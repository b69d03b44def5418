import type { SealedData } from '../../src/platform/platform-base';
import type { pbMsg } from '../../src/protocol/messages';

/** Those who know players by accounts of their own, and take their money. */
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

/** What a login says. None of it is true until the channel has said so. */
export interface LoginClaim {
  /** The code, token or signature that the host gave the game. */
  readonly secret: string;
  /** All fields of the request, for channels that check more of them. */
  readonly request: Readonly<Record<string, unknown>>;
}

export interface Identity {
  /** Stays the same for good, and on every device. */
  readonly id: string;
  readonly unionId?: string;
  readonly nickName?: string;
  readonly avatarUrl?: string;
}

/** Money that a channel has taken: for an order, or to top up the balance of an account. */
export type Payment = { readonly id: string; readonly fen: number } & (
  | { readonly orderId: string }
  | { readonly account: string }
);

/** A player has asked the channel's customer service for a good. */
export interface Enquiry {
  readonly uid: string;
  readonly pointType: number;
  readonly pid: string;
  /** What the game has written into the conversation, unchanged. */
  readonly attach: string;
}

/** What the service then has to collect. */
export interface Quote {
  readonly orderId: string;
  /** In fen. */
  readonly amount: number;
}

export type Notice = Payment | Enquiry;

/** What the host's payment call needs besides the order. */
export type Prepaid = Partial<
  Pick<pbMsg.NsIapBuy, 'PrePayId' | 'timeStamp' | 'paySign' | 'token' | 'payUrl' | 'notifyUrl'>
>;

/** The server's way to one channel. It rejects when the channel can't be reached. */
export interface Verifier {
  /** Null when the proof is false. */
  identify(claim: LoginClaim): Promise<Identity | null>;
  /** Null when the notice is not the channel's own. */
  readNotice(notice: string): Promise<Notice | null>;
  /** Null when the host has renewed the session of that account since its last login here. */
  decryptData?(account: string, sealed: SealedData): Promise<string | null>;
  /** May be called twice for one order. */
  prepay(order: Quote): Promise<Prepaid>;
  /** The game's id in a channel that sells from balances. */
  readonly offerId?: string;
}

export type Verifiers = Readonly<Partial<Record<ChannelName, Verifier>>>;
