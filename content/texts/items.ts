import type { Chain } from '../tables/chain';
import { chefChains } from '../tables/chef-board';
import { cupChains } from '../tables/cup-board';
import { aboutKey, itemKey } from '../tables/item-rows';
import * as mainChains from '../tables/main-chains';
import { miniChains } from '../tables/mini-board';

const chains: readonly Chain[] = [
  ...Object.values(mainChains),
  ...cupChains,
  ...chefChains,
  ...miniChains,
];

/** Names of all things of the boards and of their chains, and what is said of them. */
export const itemTexts = Object.fromEntries(
  chains.flatMap((chain) => [
    [`chain_${chain.group}`, chain.name],
    ...chain.things.flatMap(({ level, name }) => [
      [itemKey(chain, level), name],
      [aboutKey(chain, level), sentence(chain, level)],
    ]),
  ]),
);

function sentence({ about }: Chain, level: number): string {
  return typeof about === 'string' ? about : about(level);
}
