import type { pbMsg } from '../protocol/messages';
import { FunctionsUtils } from './functions-utils';

/** Resolves when the player has seen the rewards, or at once if there is nothing to show. */
export const showRewards = (rewards: readonly pbMsg.RewardItem[], note?: string): Promise<void> =>
  new Promise((resolve) => {
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, resolve, note);
  });
