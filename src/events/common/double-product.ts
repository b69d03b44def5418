import { BoardFuncHelper } from '../../board/model/board-func-helper';
import type { BornResult } from '../../board/model/born-result';
import { MergeItemModel } from '../../config/models';

/**
 * Whether the player has paid for this product with the double bet: twice the energy for the next
 * higher item. That saves a merge, so live events count the product as a merge.
 */
export function isDoubleBetProduct({ byTap, bornItem, source }: BornResult): boolean {
  if (!byTap || !bornItem || !BoardFuncHelper.isDoubleBetEnable) return false;
  return (MergeItemModel.getModelById(source?.itemId ?? '')?.energyUse ?? 0) > 0;
}
