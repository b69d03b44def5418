export type LaunchQuery = Readonly<Record<string, string>>;

/** Why the game was started, or brought back to the foreground. */
export interface LaunchOptions {
  readonly query: LaunchQuery;
  /** The host's code for the place that the player came from. */
  readonly scene?: string;
  /** The app that opened this one. */
  readonly referrerInfo?: { readonly appId: string; readonly extraData: LaunchQuery };
}

const NUMBER = /^\d{1,16}$/;
const NAME = /^[\w-]{1,64}$/;
/**
 * Id of a gift from a friend. For a card it ends in "|" and the number of the run of the card
 * season, which is one period in which the season is open.
 */
const RECORD_ID = /^[\w-]{1,64}(\|\d{1,16})?$/;

/** The keys that a link may contain, with the pattern that each value must match. */
const valuePatterns: ReadonlyMap<string, RegExp> = new Map([
  ['inviteUid', NUMBER],
  // A card or a jigsaw piece that a friend gives away.
  ['activity', NAME],
  ['recordId', RECORD_ID],
  ['cardId', NUMBER],
  ['point', NUMBER],
  // A gift for players who open the game by a link of a campaign.
  ['act', NAME],
  // A route within the game, and the id of a player who was sent here by a partner game.
  ['action', NAME],
  ['uid', NAME],
  // Places in the host from which the game was opened: its feed and its sidebar.
  ['card_id', NUMBER],
  ['launch_from', NAME],
  ['location', NAME],
]);

/**
 * Returns the known keys of a link whose values have the expected form. All others are dropped,
 * because anybody can write a link.
 */
export function sanitizeQuery(entries: Iterable<readonly [string, unknown]>): LaunchQuery {
  const query: Record<string, string> = {};
  for (const [key, value] of entries) {
    const isPlain = typeof value === 'string' || typeof value === 'number';
    const text = isPlain ? decodeUriText(String(value)) : '';
    if (valuePatterns.get(key)?.test(text)) query[key] ??= text;
  }
  return query;
}

/**
 * Decodes a value of a link, because some hosts pass it URL-encoded. Text that can't be decoded is
 * returned unchanged.
 */
export function decodeUriText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
