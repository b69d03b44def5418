/*
 * What a stand-in's host signs or seals, and its servers check. There is nothing to guard, so it is
 * plain text; but as with a real host, only what comes back unchanged is believed.
 */

/** The prefix keeps the accounts of stand-ins apart from real ones. */
const PROOF = /^(stand-in:[\w-]{1,64})(?:\.(\w{1,64}))?$/;

export const accountOf = (name: string): string => `stand-in:${name}`;

/** Of a login: who is signed in at the host, and the session that this login has begun. */
export const proofOf = (account: string, session: string): string => `${account}.${session}`;

export function readProof(
  secret: string,
): { readonly id: string; readonly session: string } | null {
  const [, id, session = ''] = PROOF.exec(secret) ?? [];
  return id ? { id, session } : null;
}

export const seal = (value: object): string => encodeURIComponent(JSON.stringify(value));

/** Null for a text that is no seal. */
export function unseal<T extends object>(sealed: unknown): T | null {
  try {
    return Object(JSON.parse(decodeURIComponent(String(sealed))));
  } catch {
    return null;
  }
}

/** An order, as the host's servers have signed it for the game's. */
export interface SignedOrder {
  readonly orderId: string;
  /** In fen. */
  readonly amount: number;
  readonly timeStamp: number;
  readonly token: string;
  readonly notifyUrl: string;
}
