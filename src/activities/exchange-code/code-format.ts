// The server reads gift codes with this file, too.

/**
 * Only this many characters of a text are searched for a gift code, which is enough for a chat
 * message. Normalizing accents takes a time that grows with the square of their number.
 */
export const MAX_MESSAGE_LENGTH = 500;

/**
 * Returns a gift code without everything else that a player pastes with it from a chat. Codes
 * consist of capital letters and digits.
 */
export const normalizeCode = (typed: string): string =>
  typed
    .slice(0, MAX_MESSAGE_LENGTH)
    .normalize('NFKC')
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '');

/**
 * Returns an id that is saved among the ids of notices with a granted gift. It means that the
 * record contains the rewards of this gift code.
 */
export const codeReceipt = (code: string): string => `code:${code}`;

export const isCodeReceipt = (noticeId: string): boolean => noticeId.startsWith(codeReceipt(''));

export const codeInReceipt = (receipt: string): string => receipt.slice(codeReceipt('').length);
