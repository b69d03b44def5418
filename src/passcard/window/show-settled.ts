import { isScreenFree } from '../../activities/popups/screen-state';
import { until } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import type { pbMsg } from '../../protocol/messages';

/** Shows what a run that is over has paid, once the screen is free. */
export async function showSettled(rewards: readonly pbMsg.RewardItem[]): Promise<void> {
  await until(isScreenFree);
  FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
  Entry.require(TipsManager).show('pass_settled');
}
