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

interface GiftNote {
  readonly mailId: string;
  readonly version: number;
  readonly cause: string;
}

/** Null for any other mail. */
export function parseGiftMailId(mailId: string): GiftNote | null {
  const [, version, cause = ''] = /^\d+-gift-(\d+)(?:-(.+))?$/.exec(mailId) ?? [];
  return version ? { mailId, version: Number(version), cause } : null;
}

/**
 * The gifts that the record remembers for sure, the latest last. One that got lost may have been opened long
 * after those that followed it.
 */
export const latestGifts = (mailIds: readonly string[]): GiftNote[] =>
  mailIds
    .flatMap((id) => parseGiftMailId(id) ?? [])
    .sort((a, b) => a.version - b.version)
    .slice(-REMEMBERED_GIFTS);
