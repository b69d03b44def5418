import { BoardFuncHelper } from '../../board/model/board-func-helper';
import type { BornResult } from '../../board/model/born-result';
import { MergeItemModel } from '../../config/models';

/**
 * Whether an item that a producer has made counts as a merge for live events. It does with the
 * double bet: the player pays twice the energy for the next higher item, which saves a merge.
 */
export function countsAsMerge({ byTap, bornItem, source }: BornResult): boolean {
  if (!byTap || !bornItem || !BoardFuncHelper.isDoubleBetEnable) return false;
  return (MergeItemModel.getModelById(source?.itemId ?? '')?.energyUse ?? 0) > 0;
}
