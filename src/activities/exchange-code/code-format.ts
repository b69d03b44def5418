// The server reads codes by this file too.

/**
 * Enough for a chat message with a code in it. The rest is not read: the time that it takes to normalize
 * accents grows with the square of their number.
 */
export const MAX_MESSAGE_LENGTH = 500;

/** Codes have capitals and digits. All else that a player pastes from a chat makes no difference. */
export const normalizeCode = (typed: string): string =>
  typed
    .slice(0, MAX_MESSAGE_LENGTH)
    .normalize('NFKC')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/** Stands among the record's paid notices once the code's rewards are in the record. */
export const codeReceipt = (code: string): string => `code:${code}`;

export const isCodeReceipt = (noticeId: string): boolean => noticeId.startsWith(codeReceipt(''));

export const codeInReceipt = (receipt: string): string => receipt.slice(codeReceipt('').length);
