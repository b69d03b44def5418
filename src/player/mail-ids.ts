// The server uses this file too, to create the ids of its mails.

/**
 * How many of the server's latest gifts the record remembers. For each, it stores the id of the
 * mail that would deliver the gift again if it got lost.
 */
export const REMEMBERED_GIFTS = 40;

export const mailIdOf = (uid: string, occasion: string): string => `${uid}-${occasion}`;

/**
 * Returns the `occasion` (see `mailIdOf`) for a mail that delivers a lost gift again. `version` is
 * the version that the record got with the gift. `cause` names a gift that a player can get only
 * once, and is empty for others.
 */
export const giftOccasion = (version: number, cause: string): string =>
  `gift-${version}${cause && `-${cause}`}`;

interface GiftNote {
  readonly mailId: string;
  readonly version: number;
  readonly cause: string;
}

/** Returns null if the mail isn't about a lost gift. */
export function parseLostGiftMailId(mailId: string): GiftNote | null {
  const [, version, cause = ''] = /^\d+-gift-(\d+)(?:-(.+))?$/.exec(mailId) ?? [];
  return version ? { mailId, version: Number(version), cause } : null;
}

/**
 * Returns the gifts that the record certainly remembers, the latest last. They are sorted by
 * version, because the mail with a lost gift may have been opened long after later gifts.
 */
export const latestGifts = (mailIds: readonly string[]): GiftNote[] =>
  mailIds
    .flatMap((id) => parseLostGiftMailId(id) ?? [])
    .sort((a, b) => a.version - b.version)
    .slice(-REMEMBERED_GIFTS);
