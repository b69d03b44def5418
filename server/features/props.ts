import { rewardsOfPropsRow } from '../../src/player/reward-kinds';
import type { pbMsg } from '../../src/protocol/messages';

export const rowOf = <Row extends { readonly id: string }>(
  rows: readonly Row[],
  id: string,
): Row | undefined => rows.find((row) => row.id === id);

/** The rewards of a row of the props table, as the game reads them. */
export function rewardsOfProps(tables: pbMsg.ClientConfig, id: string): pbMsg.RewardItem[] {
  const row = rowOf(tables.propss, id);
  return row ? rewardsOfPropsRow(row) : [];
}
