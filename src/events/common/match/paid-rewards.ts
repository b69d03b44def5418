import { PropType } from '../../../core/game-enum';
import { rewardOfResource } from '../../../player/reward-kinds';
import { mergeRewards } from '../../../player/reward-tables';
import { pbMsg } from '../../../protocol/messages';

/** The reply to a claim. */
export interface PayingReply {
  readonly change: pbMsg.UserDataChange | null;
}

/** What the reply to a claim has paid. The game's own idea of the place may be out of date. */
export function paidRewards(reply: PayingReply | null): pbMsg.RewardItem[] {
  const rewards = reply?.change?.changes.map(({ itemType, itemId, changeAmount: amount }) =>
    pbMsg.RewardItem.create(
      itemType === PropType.RESOURCE
        ? { type: rewardOfResource(Number(itemId)), amount }
        : { type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, amount },
    ),
  );
  return mergeRewards(rewards ?? []);
}
