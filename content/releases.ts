import type { pbMsg } from '../src/protocol/messages';
import { release as current } from '../src/protocol/release';
import entries from './releases.json' with { type: 'json' };

/**
 * For each table, message or enum: its ids, and what each id means, such as the name of an item.
 */
export type Meanings = Readonly<Record<string, Readonly<Record<string, string>>>>;

/**
 * Everything that a release added. An id never changes its meaning afterwards, because saved
 * records, orders and older clients refer to it.
 */
export interface Release {
  /** The new table rows, grouped by table. */
  readonly rows: Meanings;
  /** Fields, by the name of their message. */
  readonly fields: Meanings;
  /** Values, by the name of their enum. */
  readonly values: Meanings;
  /** Digest of the components that prefabs can refer to. */
  readonly components: string;
}

/**
 * All published releases, the oldest first. `npm run release` adds to them. The cast is needed
 * because TypeScript gives each entry of the file a type of its own.
 */
export const releases = entries as unknown as readonly Release[];

/**
 * Whether a client of `release` knows the id. Very old clients don't send the number of their
 * release. They are treated as release 0, and know what the first release contains.
 */
function knows(release: number, kind: 'rows' | 'values', set: string, id: string): boolean {
  const since = releases.findIndex((one) => one[kind][set]?.[id] !== undefined) + 1;
  return Math.max(release, 1) >= (since || current);
}

/** Whether the tables of a client of `release` contain the row. */
export const knowsRow = (
  release: number,
  table: keyof pbMsg.ClientConfig,
  id: string | number,
): boolean => knows(release, 'rows', table, String(id));

/** Whether a client of `release` can handle this value of the enum `name`. */
export const knowsValue = (release: number, name: keyof typeof pbMsg, value: number): boolean =>
  knows(release, 'values', name, String(value));
