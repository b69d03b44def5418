/*
 * Builds small releases by hand and checks which faults they cause against a ledger of earlier
 * ones. The helpers pass rows through the real `describeRows`, so the tests also cover how a row
 * gets its meaning: gifts by name, items by their displayed text, orders by type and chain. All
 * trees share the same component hash, so a change of component classes never adds to the news.
 */
import { expect, test } from 'vitest';
import type { Release } from '../../../content/releases';
import { defineChain } from '../../../content/tables/chain';
import { baseRow, itemKey } from '../../../content/tables/item-rows';
import { release } from '../../../src/protocol/release';
import { Faults } from '../faults';
import { checkReleases, findAdditions } from './check-releases';
import { describeRows } from './tree';

/**
 * Ids count up from 1 by position, so a name put in front shifts the ids of those behind it.
 */
const gifts = (...names: string[]) =>
  describeRows({ gifts: names.map((giftname, index) => ({ id: String(index + 1), giftname })) });
const tree = (rows: Release['rows']): Release => ({
  rows,
  fields: {},
  values: {},
  components: 'a',
});
const first = tree(gifts('starter', 'energy'));

/**
 * With one entry in the ledger, the current release counts as open if its number is above 1. Added
 * rows alone then cause no fault.
 */
function faultsOf(now: Release, ledger = [first]): string[] {
  const faults = new Faults();
  checkReleases(faults, now, ledger);
  return faults.lines;
}

test('rows may be added after the released ones, but a released row must keep its id and must not disappear', () => {
  expect(faultsOf(tree(gifts('starter', 'energy', 'party')))).toEqual([]);
  // "energy" now has the new id 3, which isn't a fault. Only the two released ids are reported.
  expect(faultsOf(tree(gifts('party', 'starter', 'energy')))).toEqual([
    expect.stringContaining('gifts "1": it was released as "starter" and is now "party"'),
    expect.stringContaining('gifts "2": it was released as "energy" and is now "starter"'),
  ]);
  expect(faultsOf(tree(gifts('starter')))).toEqual([
    expect.stringMatching(
      /gifts "2": "energy" was released, but is missing now\. .* limitNum to 0/,
    ),
  ]);
});

/**
 * Returns the tables with a chain of drinks. The ids of the items count up from the first, unless
 * they are listed.
 */
function drinks(items: string, ids: number | readonly number[] = 1) {
  const tea = defineChain([90, ids], ['tea', '茶', ''], items);
  // These names serve as the texts for `describeRows`, so it compares what players read instead of
  // keys.
  const names = tea.items.map(({ level, name }) => [itemKey(tea, level), name]);
  const mergeItems = tea.items.map((item) => baseRow(tea, item));
  return tree(describeRows({ mergeItems }, Object.fromEntries(names)));
}

test('a row whose id depends on its position is recognised by the name that players read', () => {
  const ledger = [drinks('水 · 茶 · 奶茶')];
  expect(faultsOf(drinks('水 · 茶 · 奶茶 · 果茶'), ledger)).toEqual([]);
  // The inserted drink gets the unused id 9, and the others keep 1, 2 and 3.
  expect(faultsOf(drinks('水 · 牛奶 · 茶 · 奶茶', [1, 9, 2, 3]), ledger)).toEqual([]);
  const wayOut = 'content/releases.json';
  // Ids 2 and 3 have swapped names that were both released, so this can't be a mere change of
  // wording and the advice must not offer that way out.
  expect(faultsOf(drinks('水 · 奶茶 · 茶'), ledger)).toEqual([
    expect.not.stringContaining(wayOut),
    expect.not.stringContaining(wayOut),
  ]);
  // Without listed ids, the inserted drink takes id 2 and pushes the next one to 3. Id 4 is simply
  // new.
  expect(faultsOf(drinks('水 · 牛奶 · 茶 · 奶茶'), ledger)).toHaveLength(2);
  // The new name of id 2 was never released, so it may be the same drink reworded.
  expect(faultsOf(drinks('水 · 清茶 · 奶茶'), ledger)).toEqual([expect.stringContaining(wayOut)]);
});

test('a released order may change the levels of its items, but not their chains', () => {
  const item = (id: string, ownchain: string) => ({ id, name: `item_${id}`, ownchain });
  const order = (...taskItems: string[]) =>
    tree(
      describeRows({
        mergeItems: [item('1', '90'), item('2', '90'), item('3', '91')],
        mainTasks: [{ id: '7', taskType: 1, taskItems }],
      }),
    );
  // Items 1 and 2 both belong to chain 90, so the order means "1 90" either way. Item 3 turns it
  // into "1 91".
  expect(faultsOf(order('2'), [order('1')])).toEqual([]);
  expect(faultsOf(order('3'), [order('1')])).toHaveLength(1);
  // A deleted order has to stay in its table for players who still have it.
  expect(faultsOf(tree({}), [order('1')])).toContainEqual(
    expect.stringMatching(/mainTasks "7": .* Put its row back.*.*unlockId: \['7'\]/),
  );
});

test('new content needs a release that is still open', () => {
  // The ledger gets exactly `release` entries, which closes the current release whatever its
  // number is.
  const closed = [...Array(release - 1).fill(first), { ...first, components: 'a' }];
  expect(faultsOf(first, closed)).toEqual([]);
  const grown = tree(gifts('starter', 'energy', 'party'));
  expect(faultsOf(grown, closed)).toEqual([
    expect.stringMatching(
      /release.ts: .*is closed already, and lacks gifts "3" \(party\)\. Raise "release"/,
    ),
  ]);
  expect(findAdditions(grown, closed).rows).toEqual({ gifts: { 3: 'party' } });
});
