import { WeightRandom } from '../../board/model/weight-random';
import { MergeItemModel } from '../../config/models';
import type { TunableName } from '../../config/tunable-ids';
import { tunables } from '../../config/tunables';
import { random } from '../../engine';
import { BASE_ITEM_ID } from './user-mini-board-data-model';

interface Earnable {
  /** Of the item. */
  readonly id: string;
  /** For the pass. */
  readonly points: number;
  /** The tunables of its weight, before the first completion reward and after it. */
  readonly weights: readonly [first: TunableName, later: TunableName];
  /** The fewest merges that it takes, from the base count. */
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

/** So many merges more it may take. */
const MAX_EXTRA_MERGES = 8;

/** Whether making this item counts: it is of the main board, and took some merging. */
export const isItemIdSatisfy = (itemId: string): boolean =>
  (MergeItemModel.getModelById(itemId)?.butterflynum ?? 0) > 0;

export const getItemScore = (itemId: string | undefined): number =>
  earnables.find(({ id }) => id === itemId)?.points ?? 0;

/** The next item to earn, and the merges that it takes; nothing while all weights are 0. */
export function drawNextItem(hasCompleted: boolean): [itemId: string, merges: number] | undefined {
  const weighted = earnables
    .map(({ id, weights }) => ({ id, weight: tunables[weights[hasCompleted ? 1 : 0]] }))
    .filter(({ weight }) => weight > 0);
  const drawn = new WeightRandom().addItems(...weighted).next();
  const next = earnables.find(({ id }) => id === drawn?.id);
  return (
    next && [next.id, next.leastMerges(tunables.moonMerges) + random.between(0, MAX_EXTRA_MERGES)]
  );
}
