import { channelNames, type Payment, type Verifier, type Verifiers } from '../channels/verifier';

/** A stand-in's proof is the name of its account. The prefix keeps these apart from real ones. */
const PROOF = /^stand-in:[\w-]{1,64}$/;

const verifier: Verifier = {
  offerId: 'stand-in',

  async identify({ secret, request }) {
    if (!PROOF.test(secret)) return null;
    const { nickName, avatarUrl } = parse(request.authRawData) ?? request;
    return { id: secret, nickName: textOf(nickName), avatarUrl: textOf(avatarUrl) };
  },

  async readPayment(notice) {
    const payment = parse(notice);
    const isWhole = typeof payment?.id === 'string' && Number.isSafeInteger(payment.fen);
    return isWhole ? (payment as Payment) : null;
  },

  prepay: async ({ orderId, amount }) => ({
    PrePayId: orderId,
    // These hosts are told no price, and real ones look it up.
    token: String(amount),
    payUrl: `stand-in://pay?orderId=${orderId}&fen=${amount}`,
  }),
};

/** They believe whatever has the right form. */
export const standInVerifiers: Verifiers = Object.fromEntries(
  channelNames.map((name) => [name, verifier]),
);

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

function parse(text: unknown): Record<string, unknown> | null {
  try {
    return JSON.parse(textOf(text));
  } catch {
    return null;
  }
}
