import {
  type ChannelName,
  channelNames,
  type Notice,
  type Verifier,
  type Verifiers,
} from '../channels/verifier';
import { encodeUnprotected, readUnprotectedProof, type SignedOrder } from './proofs';

/** Channels whose hosts create a code for each login. Their servers accept each code only once. */
const givesCodes: ReadonlySet<ChannelName> = new Set(['wechat', 'qq']);

function verifierOf(channel: ChannelName): Verifier {
  /** The latest session of each account, by the account's id. */
  const sessions = new Map<string, string>();
  const usedCodes = new Set<string>();

  return {
    offerId: 'stand-in',

    async identify({ secret, request }) {
      const proof = readUnprotectedProof(secret);
      if (!proof) return null;
      const { id, session } = proof;
      if (session && givesCodes.has(channel)) {
        if (usedCodes.has(secret)) return null;
        usedCodes.add(secret);
        // A profile is signed with the key of its session, and each login starts a new session.
        if (request.authSign && request.authSign !== session) return null;
      }
      sessions.set(id, session);
      const { nickName, avatarUrl } = parse(request.authRawData) ?? request;
      return { id, nickName: textOf(nickName), avatarUrl: textOf(avatarUrl) };
    },

    async decryptData(account, { signature, encryptedData }) {
      return signature === sessions.get(account) ? decodeURIComponent(encryptedData) : null;
    },

    async readNotice(text) {
      const notice = parse(text);
      const isPayment = typeof notice?.id === 'string' && Number.isSafeInteger(notice.fen);
      const isEnquiry = typeof notice?.uid === 'string' && typeof notice.attach === 'string';
      return isPayment || isEnquiry ? (notice as Notice) : null;
    },

    async prepay({ orderId, amount }) {
      const order: SignedOrder = {
        orderId,
        amount,
        timeStamp: Math.floor(Date.now() / 1000),
        token: `token of ${orderId}`,
        notifyUrl: `/paid/${channel}`,
      };
      const { timeStamp, token, notifyUrl } = order;
      const paySign = encodeUnprotected(order);
      const payUrl = `stand-in://pay?order=${paySign}`;
      return { PrePayId: orderId, timeStamp, paySign, token, payUrl, notifyUrl };
    },
  };
}

/**
 * Verifiers that accept everything in the right format, as long as login codes and sessions are
 * current.
 */
export const standInVerifiers: Verifiers = Object.fromEntries(
  channelNames.map((name) => [name, verifierOf(name)]),
);

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

function parse(text: unknown): Record<string, unknown> | null {
  try {
    return JSON.parse(textOf(text));
  } catch {
    return null;
  }
}
