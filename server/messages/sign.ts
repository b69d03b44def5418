import { createHmac, timingSafeEqual } from 'node:crypto';

/** Signs what the server gives away, and so knows it again whatever the store has forgotten. */
export type Sign = (text: string) => string;

export const createSigner =
  (key: Buffer): Sign =>
  (text) =>
    createHmac('sha256', key).update(text).digest('hex').slice(0, 32);

/** Takes as long for a near miss as for a wide one. */
export function isSameSecret(expected: string, given: string): boolean {
  const [a, b] = [Buffer.from(expected), Buffer.from(given)];
  return a.length === b.length && timingSafeEqual(a, b);
}
