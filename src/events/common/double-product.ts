import { BoardFuncHelper } from '../../board/model/board-func-helper';
import type { BornResult } from '../../board/model/born-result';
import { MergeItemModel } from '../../config/models';

/** The double bet has paid for this product of the main board: it saves a merge, and counts as one. */
export function countsAsMerge({ byTap, bornItem, source }: BornResult): boolean {
  if (!byTap || !bornItem || !BoardFuncHelper.isDoubleBetEnable) return false;
  return (MergeItemModel.getModelById(source?.itemId ?? '')?.energyUse ?? 0) > 0;
}
