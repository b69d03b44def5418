import { type Meanings, type Release, releases } from '../../../content/releases';
import { gameConfig } from '../../../content/tables/game-config';
import { release } from '../../../src/protocol/release';
import type { Faults } from '../faults';
import { describeTree } from './tree';

/** Where each kind is written, and what to do about an entry that is gone. */
const kinds = {
  rows: {
    file: 'content/tables',
    whenGone:
      'Put it back. Nothing has to offer it any more, and an order can take a chain off the boards (recyleLines)',
  },
  fields: { file: 'proto', whenGone: 'Put it back, even if nothing uses it' },
  values: { file: 'proto', whenGone: 'Put it back, even if nothing uses it' },
} as const;

type Kind = keyof typeof kinds;
const kindNames = Object.keys(kinds) as Kind[];

/**
 * Players' records, open orders and clients of earlier releases hold these ids: one that changed its
 * meaning would sell another pack than the button shows, or finish orders that were never delivered.
 */
export function checkReleases(
  faults: Faults,
  tree = describeTree(gameConfig),
  ledger = releases,
): void {
  for (const kind of kindNames) {
    const { file, whenGone } = kinds[kind];
    for (const [set, id, meaning] of ledger.flatMap((one) => entriesOf(one[kind]))) {
      const present = tree[kind][set]?.[id];
      if (present === meaning) continue;
      const place = `${set} "${id}"`;
      if (present === undefined) {
        faults.add(file, place, `"${meaning}" was released and is gone`, whenGone);
      } else {
        const reason = `it was released as "${meaning}" and is now "${present}"`;
        faults.add(
          file,
          place,
          reason,
          'Put the old meaning back, and give the new one its own id',
        );
      }
    }
  }
  const [news] = newsOf(tree, ledger);
  if (news && release <= ledger.length) {
    const advice = `Raise "release" to ${ledger.length + 1}`;
    faults.add(
      'src/protocol/release.ts',
      '',
      `release ${release} went out without ${news}`,
      advice,
    );
  }
}

/** What no release in the ledger has, in words. */
export function newsOf(tree: Release, ledger = releases): string[] {
  const added = additionsOf(tree, ledger);
  const news = kindNames.flatMap((kind) =>
    entriesOf(added[kind]).map(([set, id, meaning]) => `${set} "${id}" (${meaning})`),
  );
  const isNew = ledger.at(-1)?.components !== tree.components;
  return isNew ? [...news, "today's component classes"] : news;
}

/** The entry of the release that goes out now. */
export function additionsOf(tree: Release, ledger = releases): Release {
  const without = (kind: Kind): Meanings =>
    Object.fromEntries(
      Object.entries(tree[kind]).flatMap(([set, ids]) => {
        const isKnown = (id: string) => ledger.some((one) => one[kind][set]?.[id] !== undefined);
        const added = Object.entries(ids).filter(([id]) => !isKnown(id));
        return added.length > 0 ? [[set, Object.fromEntries(added)]] : [];
      }),
    );
  return {
    rows: without('rows'),
    fields: without('fields'),
    values: without('values'),
    components: tree.components,
  };
}

const entriesOf = (sets: Meanings): (readonly [set: string, id: string, meaning: string])[] =>
  Object.entries(sets).flatMap(([set, ids]) =>
    Object.entries(ids).map(([id, meaning]) => [set, id, meaning] as const),
  );
