import { tip } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import type { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';

/**
 * "paidBefore" means that the server has already paid for an earlier claim, whose reply was lost.
 * The prize has since reached the player with a later save.
 */
export type ClaimResult = 'paid' | 'paidBefore' | 'failed';

/**
 * Claims the prize of a settled ranking. The server adds the prize to the player's record. After
 * "paid", the caller shows the prize. After "failed", the server may still pay it later, and then
 * this function shows it. `onDone` is called as soon as the server has nothing more to pay.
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
