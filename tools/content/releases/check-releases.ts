import { type Meanings, type Release, releases } from '../../../content/releases';
import { gameConfig } from '../../../content/tables/game-config';
import { release } from '../../../src/protocol/release';
import type { Faults } from '../faults';
import { describeWholeRelease } from './tree';

/** Where table rows, message fields and enum values are defined. */
const files = { rows: 'content/tables', fields: 'proto', values: 'proto' } as const;

type Kind = keyof typeof files;
const kindNames = Object.keys(files) as Kind[];

const withoutLimit = () => 'set its limitNum to 0';
const withOwnUnlock = (id: string) =>
  `move it to the end of its table and set unlockId: ['${id}']. An order that waits for itself never appears`;
const withoutGroup = () => 'set its taskgroup to 0';

/** How to stop offering a row without deleting it, for tables that have a column for this. */
const waysToStop: Readonly<Record<string, (id: string) => string>> = {
  gifts: withoutLimit,
  shops: withoutLimit,
  mainTasks: withOwnUnlock,
  chefTasks: withOwnUnlock,
  mainCardBoxTasks: withoutGroup,
  chiefCardBoxTasks: withoutGroup,
};

const removeReferences = () =>
  'remove it from orders, producers and rewards. An order can remove a whole chain from the boards (recyleLines)';

/** Returns what to do about a row, field or value that was released and then deleted. */
function adviceForDeleted(kind: Kind, set: string, id: string): string {
  if (kind !== 'rows') return 'Put it back, even if nothing uses it any more';
  const isOfChain = /(items|lines)$/i.test(set);
  const stop = waysToStop[set] ?? (isOfChain ? removeReferences : null);
  const advice = 'Put its row back, because players may still have it';
  return stop ? `${advice}. To stop offering it, ${stop(id)}` : advice;
}

const changedAdvice =
  'Restore the old one. Put the new one at the end of the list, or give it a new id';
/**
 * Only shown if no other released entry already had this meaning. Otherwise, the entries have
 * changed places, and players would own something else than before.
 */
const rewordedAdvice =
  'If it is still the same thing and only its wording has changed, change it in content/releases.json, too';

/**
 * Reports released ids that are missing or have changed their meaning. Players' records, unfinished
 * purchases and clients of earlier releases contain these ids. With another meaning, a button would
 * sell another pack than it shows, or orders would count as finished that were never delivered.
 *
 * Also reports new content if no release is open that could add it.
 */
export function checkReleases(
  faults: Faults,
  tree = describeWholeRelease(gameConfig),
  ledger = releases,
): void {
  for (const kind of kindNames) {
    const released = ledger.flatMap((one) => entriesOf(one[kind]));
    for (const [set, id, meaning] of released) {
      const present = tree[kind][set]?.[id];
      if (present === meaning) continue;
      const place = `${set} "${id}"`;
      if (present === undefined) {
        const reason = `"${meaning}" was released, but is missing now`;
        faults.add(files[kind], place, reason, adviceForDeleted(kind, set, id));
        continue;
      }
      const reason = `it was released as "${meaning}" and is now "${present}"`;
      const isAnother = released.some(([home, , other]) => home === set && other === present);
      const advice =
        kind === 'rows' && !isAnother ? `${changedAdvice}. ${rewordedAdvice}` : changedAdvice;
      faults.add(files[kind], place, reason, advice);
    }
  }
  const [news] = describeAdditions(tree, ledger);
  if (news && release <= ledger.length) {
    const advice = `Raise "release" to ${ledger.length + 1}, so that the next release adds it`;
    faults.add(
      'src/protocol/release.ts',
      '',
      `release ${release} is closed already, and lacks ${news}`,
      advice,
    );
  }
}

/**
 * Returns a text for each entry that is new, which means that no release in the ledger
 * (content/releases.json) contains it.
 */
export function describeAdditions(tree: Release, ledger = releases): string[] {
  const added = findAdditions(tree, ledger);
  const news = kindNames.flatMap((kind) =>
    entriesOf(added[kind]).map(([set, id, meaning]) => `${set} "${id}" (${meaning})`),
  );
  const isNew = ledger.at(-1)?.components !== tree.components;
  return isNew ? [...news, 'the current component classes'] : news;
}

/**
 * Returns the ledger's entry for the release that is made now: everything that earlier releases
 * lack.
 */
export function findAdditions(tree: Release, ledger = releases): Release {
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
