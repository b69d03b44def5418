import { tunables as shipped } from '../../content/tables/tunable-rows';
import { PackArrayModel, PackModel } from '../../src/config/models';
import { type TunableName, tunableIds } from '../../src/config/tunable-ids';
import { updateTunables } from '../../src/config/tunables';

/** Sets all tunables to the values that ship with the game, except for `changes`. */
export function useTunables(changes: Readonly<Partial<Record<TunableName, number>>> = {}): void {
  const names = Object.keys(changes) as TunableName[];
  const changed = names.map((name) => ({ id: tunableIds[name], unlockprice: changes[name] }));
  PackModel.replaceModels([...shipped.packs, ...changed]);
  PackArrayModel.replaceModels(shipped.packArrays);
  updateTunables();
}
