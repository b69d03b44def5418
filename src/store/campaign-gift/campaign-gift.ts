import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

const player = () => PlayerManager.instance.userData.playerData;

/** The gift for following a campaign's link. Each player gets it once, on whichever device. */
export const campaignGift = {
  get rewards(): pbMsg.RewardItem[] {
    return rewardsOfProps('230903');
  },
  get isTaken(): boolean {
    return player().newYearGift;
  },
  /** Whether the player has followed the link and not yet taken the gift. */
  get isClaimable(): boolean {
    return player().launchGiftDue && !campaignGift.isTaken;
  },

  makeGiftDue(): void {
    if (player().launchGiftDue) return;
    player().launchGiftDue = true;
    PlayerManager.sync();
  },

  grantAndShow(): void {
    if (campaignGift.isTaken) return;
    player().newYearGift = true;
    FunctionsUtils.takeAndShowReward(campaignGift.rewards, GetType.NewYearGift);
    PlayerManager.sync();
  },
};
