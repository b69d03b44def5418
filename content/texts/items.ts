import type { Chain } from '../tables/chain';
import { chefChains } from '../tables/chef-board';
import { cupChains } from '../tables/cup-board';
import { descriptionKey, itemKey } from '../tables/item-rows';
import * as mainChains from '../tables/main-chains';
import { mainItems } from '../tables/main-items';
import { miniChains } from '../tables/mid-autumn-board';

const chains: readonly Chain[] = [
  ...Object.values(mainChains),
  ...cupChains,
  ...chefChains,
  ...miniChains,
];

/** Names and descriptions of all items on all boards, and the names of their chains. */
export const itemTexts = Object.fromEntries(
  chains.flatMap((chain) => [
    [`chain_${chain.group}`, chain.name],
    ...chain.items.flatMap(({ id, level, name }) => [
      [itemKey(chain, level), name],
      [descriptionKey(chain, level), sentence(chain, level, id)],
    ]),
  ]),
);

function sentence({ about }: Chain, level: number, itemId: string): string {
  if (typeof about === 'string') return about;
  if (!('pays' in about)) return about(level);
  const row = mainItems.mergeItems.find(({ id }) => id === itemId);
  const worth = `${row?.useResnum}${about.pays}`;
  return row?.mergeTarget === '0' ? `点两下，收下${worth}。` : `点两下得${worth}，合成更划算。`;
}
