import { WeightRandom } from '../../board/model/weight-random';
import { MergeItemModel } from '../../config/models';
import type { TunableName } from '../../config/tunable-ids';
import { tunables } from '../../config/tunables';
import { random } from '../../engine';
import type { PassPoints } from '../../passcard/model/pass-record';
import { BASE_ITEM_ID } from './user-mini-board-data-model';

interface Earnable {
  /** Id of the item on the mini board. */
  readonly id: string;
  /** Points of the pass that come with the item. */
  readonly points: number;
  /**
   * Names of the tunable numbers with the item's weight in the draw: before the player has handed
   * in the first moon cake, and afterwards.
   */
  readonly weights: readonly [first: TunableName, later: TunableName];
  /** Returns the fewest merges that earn the item. `base` is the usual number. */
  leastMerges(base: number): number;
}

const earnables: readonly Earnable[] = [
  {
    id: BASE_ITEM_ID,
    points: 1,
    weights: ['newMoonWeight', 'laterNewMoonWeight'],
    leastMerges: (base) => base - 4,
  },
  {
    id: '1740011',
    points: 2,
    weights: ['crescentWeight', 'laterCrescentWeight'],
    leastMerges: (base) => 2 * base - 2,
  },
];

/** Maximum number of merges that are randomly added to an item's `leastMerges`. */
const MAX_EXTRA_MERGES = 8;

/**
 * Whether a merge that makes this item counts for the event. Only items of the main board do, from
 * a certain level on.
 */
export const isItemIdSatisfy = (itemId: string): boolean =>
  (MergeItemModel.getModelById(itemId)?.butterflynum ?? 0) > 0;

/** Returns the points of the pass that the player gets together with this item. */
export const getItemScore = (earnedItemId: string | undefined): PassPoints =>
  earnables.find(({ id }) => id === earnedItemId)?.points ?? 0;

/**
 * Randomly chooses the next item that the player earns, and the number of merges that it takes.
 * Returns undefined while all weights are 0.
 */
export function drawNextItem(hasCompleted: boolean): [itemId: string, merges: number] | undefined {
  const weighted = earnables
    .map(({ id, weights }) => ({ id, weight: tunables[weights[hasCompleted ? 1 : 0]] }))
    .filter(({ weight }) => weight > 0);
  const drawn = new WeightRandom().addItems(...weighted).next();
  const next = earnables.find(({ id }) => id === drawn?.id);
  return (
    next && [
      next.id,
      next.leastMerges(tunables.moonMerges) + random.integerBetween(0, MAX_EXTRA_MERGES),
    ]
  );
}
