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
export interface Claim {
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

/** Money that a channel has taken. */
export type Payment = { readonly id: string; readonly fen: number } & (
  | { readonly orderId: string }
  /** Tops up the balance of an account. */
  | { readonly account: string }
  /** For a good that the player asked the customer service for. */
  | { readonly uid: string; readonly pointType: number; readonly pid: string }
);

/** What the host's payment call needs besides the order. */
export type Prepaid = Partial<
  Pick<pbMsg.NsIapBuy, 'PrePayId' | 'timeStamp' | 'paySign' | 'token' | 'payUrl' | 'notifyUrl'>
>;

/** The server's way to one channel. It rejects when the channel can't be reached. */
export interface Verifier {
  /** Null when the proof is false. */
  identify(claim: Claim): Promise<Identity | null>;
  /** Null when the notice is not the channel's own. */
  readPayment(notice: string): Promise<Payment | null>;
  /** May be called twice for one order. */
  prepay(order: { readonly orderId: string; readonly amount: number }): Promise<Prepaid>;
  /** The game's id in a channel that sells from balances. */
  readonly offerId?: string;
}

export type Verifiers = Readonly<Partial<Record<ChannelName, Verifier>>>;
