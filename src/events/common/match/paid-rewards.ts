import { PropType } from '../../../core/game-enum';
import { rewardTypeOfResource } from '../../../player/reward-kinds';
import { mergeRewardsForDisplay } from '../../../player/reward-tables';
import { pbMsg } from '../../../protocol/messages';

/** The server's reply to a claim. */
export interface PayingReply {
  readonly change: pbMsg.UserDataChange | null;
}

/**
 * Returns the rewards that the server has paid. They can differ from what the game expected,
 * because its standings may be out of date.
 */
export function paidRewards(reply: PayingReply | null): pbMsg.RewardItem[] {
  const rewards = reply?.change?.changes.map(({ itemType, itemId, changeAmount: amount }) =>
    pbMsg.RewardItem.create(
      itemType === PropType.RESOURCE
        ? { type: rewardTypeOfResource(Number(itemId)), amount }
        : { type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, amount },
    ),
  );
  return mergeRewardsForDisplay(rewards ?? []);
}
