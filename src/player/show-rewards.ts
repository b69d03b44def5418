import type { pbMsg } from '../protocol/messages';
import { FunctionsUtils } from './functions-utils';

/** Settles when the player has seen them, or at once when there is nothing to show. */
export const showRewards = (rewards: readonly pbMsg.RewardItem[], note?: string): Promise<void> =>
  new Promise((resolve) => {
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, resolve, note);
  });
