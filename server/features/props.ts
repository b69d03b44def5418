import { type TunableName, tunableIds } from '../../src/config/tunable-ids';
import { rewardsOfPropsRow } from '../../src/player/reward-kinds';
import type { pbMsg } from '../../src/protocol/messages';

export const findRow = <Row extends { readonly id: string }>(
  rows: readonly Row[],
  id: string,
): Row | undefined => rows.find((row) => row.id === id);

export const tunableValue = (tables: pbMsg.ClientConfig, name: TunableName): number =>
  findRow(tables.packs, tunableIds[name])?.unlockprice ?? 0;

/** Returns the rewards in a row of the props table, parsed in the same way as in the game. */
export function rewardsOfProps(tables: pbMsg.ClientConfig, id: string): pbMsg.RewardItem[] {
  const row = findRow(tables.propss, id);
  return row ? rewardsOfPropsRow(row) : [];
}
