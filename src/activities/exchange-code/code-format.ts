// The server reads codes by this file too.

/** Only letters and digits count, in any case and width: a code may come with a chat's spaces and quotes. */
export const normalizeCode = (typed: string): string =>
  typed
    .normalize('NFKC')
    .replace(/[^\p{L}\p{N}]/gu, '')
    .toUpperCase();

/** Stands among the record's paid notices once the code's rewards are in the record. */
export const receiptOf = (code: string): string => `code:${code}`;
