// The server reads codes by this file too.

/**
 * Enough for a chat message with a code in it. The rest is not read: the time that it takes to normalize
 * accents grows with the square of their number.
 */
export const LONGEST_MESSAGE = 500;

/** Codes have capitals and digits. All else that a player pastes from a chat makes no difference. */
export const normalizeCode = (typed: string): string =>
  typed
    .slice(0, LONGEST_MESSAGE)
    .normalize('NFKC')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/** Stands among the record's paid notices once the code's rewards are in the record. */
export const receiptOf = (code: string): string => `code:${code}`;

export const isReceipt = (noticeId: string): boolean => noticeId.startsWith(receiptOf(''));

export const codeOf = (receipt: string): string => receipt.slice(receiptOf('').length);
