/*
 * Texts that a real host would sign or encrypt, and that its servers would check. A stand-in, which
 * replaces the host for testing, has nothing to protect, so they are plain text. As with a real
 * host, they are accepted only if they come back unchanged.
 */

/** The prefix distinguishes the accounts of stand-ins from real ones. */
const PROOF = /^(stand-in:[\w-]{1,64})(?:\.(\w{1,64}))?$/;

export const standInAccount = (name: string): string => `stand-in:${name}`;

/**
 * Returns the proof of a login: the account that is signed in at the host, and the session that
 * began with this login.
 */
export const createUnprotectedProof = (account: string, session: string): string =>
  `${account}.${session}`;

export function readUnprotectedProof(
  proof: string,
): { readonly id: string; readonly session: string } | null {
  const [, id, session = ''] = PROOF.exec(proof) ?? [];
  return id ? { id, session } : null;
}

export const encodeUnprotected = (value: object): string =>
  encodeURIComponent(JSON.stringify(value));

/** Decodes a text of `encodeUnprotected`. Returns null if the text is unreadable. */
export function decodeUnprotected<T extends object>(encoded: unknown): T | null {
  try {
    return Object(JSON.parse(decodeURIComponent(String(encoded))));
  } catch {
    return null;
  }
}

/** An order that the host's servers have signed for the game's server. */
export interface SignedOrder {
  readonly orderId: string;
  /** Price in fen (a hundredth of a yuan). */
  readonly amount: number;
  readonly timeStamp: number;
  readonly token: string;
  readonly notifyUrl: string;
}
