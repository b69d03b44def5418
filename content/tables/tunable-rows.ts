/*
 * Pairs each tunable's id with its value through their shared name, for single numbers and lists
 * alike.
 */
import { tunableIds, tunableListIds } from '../../src/config/tunable-ids';
import type { Tables } from './rows';
import { tuning, tuningLists } from './tunables';

function rows<Name extends string, Value>(
  ids: Readonly<Record<Name, string>>,
  values: Readonly<Record<Name, Value>>,
): { id: string; unlockprice: Value }[] {
  // `Object.keys` returns `string[]`, so the cast restores the names that index both records.
  return (Object.keys(ids) as Name[]).map((name) => ({ id: ids[name], unlockprice: values[name] }));
}

export const tunables = {
  packs: rows(tunableIds, tuning),
  packArrays: rows(tunableListIds, tuningLists),
} satisfies Tables;
