import { createHmac, timingSafeEqual } from 'node:crypto';

/**
 * Signs data that the server hands to clients, so that it can recognise the data later even if it
 * has lost its own copy.
 */
export type Sign = (text: string) => string;

export const createSigner =
  (key: Buffer): Sign =>
  (text) =>
    createHmac('sha256', key).update(text).digest('hex').slice(0, 32);

/**
 * Returns whether the texts are equal. This takes equally long for all texts of the same length, so
 * that the time doesn't reveal how much of a guess is right.
 */
export function isSameSecret(expected: string, given: string): boolean {
  const [a, b] = [Buffer.from(expected), Buffer.from(given)];
  return a.length === b.length && timingSafeEqual(a, b);
}
