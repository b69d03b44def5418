import { TipsManager } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import type { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';

/** "paidBefore": the reply to an earlier claim was lost, and its reward came with a later save. */
export type ClaimResult = 'paid' | 'paidBefore' | 'failed';

/** The server puts the reward into the record: the caller only shows it, if it was "paid". */
export async function claimSettlement(
  { recordId, sRecordId, activityType }: pbMsg.ActivityRankSettleRecord,
  source: GetType,
): Promise<ClaimResult> {
  let result: ClaimResult = 'paid';
  await FunctionsUtils.requestServerReward(
    pbMsg.NcReceiveActivityRankReward.create({ recordId, sRecordId, activityType }),
    pbMsg.EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD,
    source,
    (code) => {
      result = code === pbMsg.EnCode.CODE_GOT_REWARD ? 'paidBefore' : 'failed';
      if (result === 'paidBefore') TipsManager.instance.show('rank_paid_before');
    },
  );
  return result;
}
