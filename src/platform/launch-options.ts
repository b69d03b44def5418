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
/** That of a card ends in the run of its season. */
const RECORD_ID = /^[\w-]{1,64}(\|\d{1,16})?$/;

/** All that a link may say, and in which form. */
const valuePatterns: ReadonlyMap<string, RegExp> = new Map([
  ['inviteUid', NUMBER],
  // A card or a jigsaw piece that a friend gives away.
  ['activity', NAME],
  ['recordId', RECORD_ID],
  ['cardId', NUMBER],
  ['point', NUMBER],
  // A launch gift.
  ['act', NAME],
  // A route, and the player whom a partner game hands over by it.
  ['action', NAME],
  ['uid', NAME],
  // The feed and the sidebar of a host.
  ['card_id', NUMBER],
  ['launch_from', NAME],
  ['location', NAME],
]);

/** Anybody can write a link: keys that are not known and values of another form are dropped. */
export function sanitizeQuery(entries: Iterable<readonly [string, unknown]>): LaunchQuery {
  const query: Record<string, string> = {};
  for (const [key, value] of entries) {
    const isPlain = typeof value === 'string' || typeof value === 'number';
    const text = isPlain ? decodeUriText(String(value)) : '';
    if (valuePatterns.get(key)?.test(text)) query[key] ??= text;
  }
  return query;
}

/** Some hosts hand over the values of a link as they travelled. */
export function decodeUriText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
