import { tip } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import type { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';

/** "paidBefore": the reply to an earlier claim was lost, and its reward came with a later save. */
export type ClaimResult = 'paid' | 'paidBefore' | 'failed';

/**
 * The server puts the reward into the record; after "paid" the caller shows it. `onDone` is called when
 * the server has nothing more to pay. After "failed" that may happen later, and the reward is shown here.
 */
export async function claimSettlement(
  { recordId, sRecordId, activityType, propsId }: pbMsg.ActivityRankSettleRecord,
  source: GetType,
  onDone: () => void,
): Promise<ClaimResult> {
  let result = 'paid' as ClaimResult;
  await FunctionsUtils.requestServerReward(
    pbMsg.NcReceiveActivityRankReward.create({ recordId, sRecordId, activityType }),
    pbMsg.EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD,
    source,
    (code) => {
      result = code === pbMsg.EnCode.CODE_GOT_REWARD ? 'paidBefore' : 'failed';
      if (result === 'paidBefore') tip('reward_paid_before');
    },
    () => {
      onDone();
      FunctionsUtils.showFullScreenRewardViewWithPbData(rewardsOfProps(propsId));
    },
  );
  if (result !== 'failed') onDone();
  return result;
}
