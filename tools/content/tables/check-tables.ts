/*
 * Runs the table checks one after the other on the same set of tables and collects what they find
 * in `faults`. Callers can pass their own content; otherwise, it is put together from the game's
 * tables, texts and item pictures.
 */
import { chefChains } from '../../../content/tables/chef-board';
import { cupChains } from '../../../content/tables/cup-board';
import { tableFiles } from '../../../content/tables/game-config';
import { itemArtByFrame } from '../../../content/tables/item-art';
import * as mainChains from '../../../content/tables/main-chains';
import { miniChains } from '../../../content/tables/mid-autumn-board';
import { zh } from '../../../content/texts/zh';
import type { Faults } from '../faults';
import { checkItems } from './check-items';
import { checkMerges } from './check-merges';
import { checkOrders } from './check-orders';
import { checkPrices } from './check-prices';
import { checkRooms } from './check-rooms';
import { checkRows } from './check-rows';
import { checkReferences } from './references';
import { type Content, TableSet } from './table-set';

/**
 * Finds mistakes in the tables that would otherwise only show during play, such as references to
 * missing rows, or orders that nobody can deliver.
 */
export function checkTables(faults: Faults, content: Content = gameContent()): void {
  const set = new TableSet(content, faults);
  // `checkOrders` passes over items that don't exist, and relies on `checkReferences` to report
  // them.
  checkRows(set);
  checkReferences(set);
  checkItems(set);
  checkMerges(set);
  checkOrders(set);
  checkRooms(set);
  checkPrices(set);
}

/**
 * Runs only if the caller passes no content, as it is the default of a parameter.
 */
function gameContent(): Content {
  // The keys are the item tables to which the pictures belong. The main chains are separate
  // exports of their module, so they are gathered into a list first.
  const pictures = {
    mergeItems: Object.values(mainChains),
    summerItems: cupChains,
    chefMergeItems: chefChains,
    midAtumMergeItems: miniChains,
  };
  return {
    files: tableFiles,
    texts: zh,
    pictures: Object.fromEntries(
      Object.entries(pictures).map(([table, chains]) => [
        table,
        new Set(Object.keys(itemArtByFrame(chains))),
      ]),
    ),
  };
}
