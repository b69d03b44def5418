// The server reads gift codes with this file, too.

/**
 * Maximum number of characters that are searched for a gift code. This is enough for a chat
 * message. The limit is needed because normalizing a text with very many accents would take too
 * long.
 */
export const MAX_MESSAGE_LENGTH = 500;

/**
 * Reduces a typed or pasted text to capital letters and digits, because gift codes consist only of
 * these.
 */
export const normalizeCode = (typed: string): string =>
  typed
    .slice(0, MAX_MESSAGE_LENGTH)
    .normalize('NFKC')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/**
 * Returns the id that is saved in the player's record together with the rewards of this gift code.
 * The record keeps such ids in the same list as the ids of notices whose gift was granted.
 */
export const codeReceipt = (code: string): string => `code:${code}`;

export const isCodeReceipt = (noticeId: string): boolean => noticeId.startsWith(codeReceipt(''));

export const codeInReceipt = (receipt: string): string => receipt.slice(codeReceipt('').length);
