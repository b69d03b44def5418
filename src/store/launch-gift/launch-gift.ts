import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

export const launchGiftRewards = (): pbMsg.RewardItem[] => rewardsOfProps('230903');

export const hasLaunchGift = (): boolean => PlayerManager.instance.userData.playerData.newYearGift;

/** Once for each player, on whichever device. */
export function takeLaunchGift(): void {
  if (hasLaunchGift()) return;
  const rewards = launchGiftRewards();
  PlayerManager.instance.userData.playerData.newYearGift = true;
  FunctionsUtils.takeAndShowReward(rewards, GetType.NewYearGift);
}
