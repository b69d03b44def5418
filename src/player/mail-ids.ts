// The server makes the ids of its mails by this file too.

/** So many of the server's latest gifts are noted in the record, by the mails that would bring them again. */
export const REMEMBERED_GIFTS = 40;

export const mailIdOf = (uid: string, occasion: string): string => `${uid}-${occasion}`;

/**
 * Of the mail that brings what the server gave with that version of the record, should it get lost.
 * `cause` names what is given only once.
 */
export const giftOccasion = (version: number, cause: string): string =>
  `gift-${version}${cause && `-${cause}`}`;

/** Null for any other mail. */
export function giftIn(
  mailId: string,
): { readonly version: number; readonly cause: string } | null {
  const [, version, cause = ''] = /^\d+-gift-(\d+)(?:-(.+))?$/.exec(mailId) ?? [];
  return version ? { version: Number(version), cause } : null;
}
