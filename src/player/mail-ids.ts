// The server uses this file too, to create the ids of its mails.

/**
 * How many of the server's latest gifts the record remembers. For each, it stores the id of the
 * mail that would deliver the gift again if it got lost.
 */
export const REMEMBERED_GIFTS = 40;

export const mailIdOf = (uid: string, occasion: string): string => `${uid}-${occasion}`;

/**
 * Returns the `occasion` (see `mailIdOf`) for a mail that delivers a lost gift again. `version` is
 * the version of the record that first contained the gift. `cause` names a gift that a player can
 * get only once, and is empty for others.
 */
export const giftOccasion = (version: number, cause: string): string =>
  `gift-${version}${cause && `-${cause}`}`;

interface GiftNote {
  readonly mailId: string;
  readonly version: number;
  readonly cause: string;
}

/** Reads the id of a mail about a lost gift. Returns null for the ids of all other mails. */
export function parseLostGiftMailId(mailId: string): GiftNote | null {
  const [, version, cause = ''] = /^\d+-gift-(\d+)(?:-(.+))?$/.exec(mailId) ?? [];
  return version ? { mailId, version: Number(version), cause } : null;
}

/**
 * Returns the server's latest gifts, which the record is certain to remember. The latest gift comes
 * last. They are sorted by version, because a mail that delivers a lost gift again may have been
 * opened long after later gifts.
 */
export const latestGifts = (mailIds: readonly string[]): GiftNote[] =>
  mailIds
    .flatMap((id) => parseLostGiftMailId(id) ?? [])
    .sort((a, b) => a.version - b.version)
    .slice(-REMEMBERED_GIFTS);
