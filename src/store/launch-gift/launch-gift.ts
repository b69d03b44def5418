/*
 * Keeps the gift's progress in two flags of the player's data: `launchGiftDue` is set when the
 * link is followed, and `newYearGift` when the gift is taken. Neither is cleared here, so a taken
 * gift stays taken even if the link is followed again.
 */
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

const player = () => PlayerManager.instance.userData.playerData;

/** Once for each player, on whichever device. */
export const launchGift = {
  get rewards(): pbMsg.RewardItem[] {
    return rewardsOfProps('230903');
  },
  get isTaken(): boolean {
    return player().newYearGift;
  },
  /** The player has followed its link. */
  get isClaimable(): boolean {
    return player().launchGiftDue && !launchGift.isTaken;
  },

  markLinkFollowed(): void {
    if (player().launchGiftDue) return;
    player().launchGiftDue = true;
    PlayerManager.sync();
  },

  grantAndShow(): void {
    if (launchGift.isTaken) return;
    // Set before the reward is handed out, so that a second call returns above.
    player().newYearGift = true;
    FunctionsUtils.takeAndShowReward(launchGift.rewards, GetType.NewYearGift);
  },
};
