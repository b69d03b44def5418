import type { pbMsg } from '../src/protocol/messages';
import { release as current } from '../src/protocol/release';
import entries from './releases.json' with { type: 'json' };

/** By the set that they belong to and the id that others hold: what stands behind it. */
export type Meanings = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** What a release has brought. It never changes its meaning: records, orders and older clients hold it. */
export interface Release {
  /** Rows, by their table. */
  readonly rows: Meanings;
  /** Fields, by their message. */
  readonly fields: Meanings;
  /** Values, by their enum. */
  readonly values: Meanings;
  /** A digest of the components that prefabs can name. */
  readonly components: string;
}

/** All that have gone out, the first one first. `npm run release` adds to them. */
export const releases: readonly Release[] = entries;

/** 0 for a client of the time before requests named their release: it knows what the first one does. */
function knows(release: number, kind: 'rows' | 'values', set: string, id: string): boolean {
  const since = releases.findIndex((one) => one[kind][set]?.[id] !== undefined) + 1;
  return Math.max(release, 1) >= (since || current);
}

/** Whether a client of that release has the row in its tables. */
export const knowsRow = (
  release: number,
  table: keyof pbMsg.ClientConfig,
  id: string | number,
): boolean => knows(release, 'rows', table, String(id));

/** Whether a client of that release can handle the value of that enum. */
export const knowsValue = (release: number, name: keyof typeof pbMsg, value: number): boolean =>
  knows(release, 'values', name, String(value));
