import { ItemHelper } from '../../../src/board/model/item-helper';
import { boardHooks } from '../../../src/board/model/ports';
import { starOrEnergyItemReplacing } from '../../../src/board/model/retire-chains';
import { PlayerManager } from '../../../src/player/player-manager';
import { defineBotFeature } from '../feature';
import type { Ledger } from '../ledger';

const retiredChains = (): readonly string[] =>
  PlayerManager.instance.userData.taskData.recycleMergeLines;

/** When a chain leaves the game, its items are replaced by others. Explains that change. */
export function explainRetiredItems(open: Ledger, chain: string): void {
  for (const { id } of ItemHelper.itemConfigsWithLineId(chain)) {
    const gone = -open.amount(id);
    if (gone > 0) open.add(id, gone).add(starOrEnergyItemReplacing(id), -gone);
  }
}

/**
 * Explains the changes that happen without a move: some producers make items without a tap, and
 * items are replaced when their chain leaves the game.
 */
export const feature = defineBotFeature(({ scope }) => {
  /** Items that were produced without a tap since the session began. */
  const made: string[] = [];
  scope.add(boardHooks.produced, (_, { byTap, bornItem }) => {
    if (!byTap && bornItem) made.push(bornItem.itemId);
  });
  return {
    explainChangesFromNow() {
      const seen = made.length;
      const before = retiredChains();
      return (open) => {
        for (const itemId of made.slice(seen)) open.explainGains([itemId], 1);
        for (const chain of retiredChains().filter((one) => !before.includes(one))) {
          explainRetiredItems(open, chain);
        }
      };
    },
  };
});
