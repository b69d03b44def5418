// The server reads codes by this file too.

/** Case, spaces, hyphens and the wide letters of a Chinese keyboard make no difference. */
export const normalizeCode = (typed: string): string =>
  typed.normalize('NFKC').replace(/[\s-]/g, '').toUpperCase();

/** Stands among the record's paid notices once the code's rewards are in the record. */
export const receiptOf = (code: string): string => `code:${code}`;
