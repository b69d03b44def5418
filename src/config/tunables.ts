import { PackArrayModel, PackModel } from './models';
import { type TunableListName, type TunableName, tunableIds, tunableListIds } from './tunable-ids';

const numbers = {} as Record<TunableName, number>;
const lists = {} as Record<TunableListName, readonly string[]>;

export const tunables: Readonly<typeof numbers> = numbers;
export const tunableLists: Readonly<typeof lists> = lists;

/**
 * Tunables by which the rules divide. A 0 from the server is ignored, because it would give endless
 * points.
 */
const divisors: ReadonlySet<string> = new Set<TunableName>([
  'minutesSkippedPerDiamond',
  'starsPerWorkshopPoint',
  'cardStarsPerWorkshopPoint',
  'fireflyEnergyForPoint',
  'butterflyPoolScoreFactor',
  'butterflyEnergyFactor',
  'balloonPoolScoreFactor',
  'balloonEnergyFactor',
]);

/**
 * Copies the tunables from the tables. A tunable keeps its value if a table from the server lacks
 * its row.
 */
export function updateTunables(): void {
  copyValues(numbers, tunableIds, PackModel);
  copyValues(lists, tunableListIds, PackArrayModel);
}

function copyValues<Name extends string, Value>(
  values: Record<Name, Value>,
  ids: Readonly<Record<Name, string>>,
  table: { getModelById(id: string): { readonly unlockprice: Value } | undefined },
): void {
  for (const name of Object.keys(ids) as Name[]) {
    const row = table.getModelById(ids[name]);
    if (row && (row.unlockprice || !divisors.has(name))) values[name] = row.unlockprice;
  }
}
