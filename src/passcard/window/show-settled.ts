import { isScreenFree } from '../../activities/popups/screen-state';
import { until } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { FunctionsUtils } from '../../player/functions-utils';
import type { pbMsg } from '../../protocol/messages';

/** What each game has yet to show. */
const waiting = new WeakMap<Entry, pbMsg.RewardItem[]>();

/** Shows what runs that are over have paid, once the screen is free. Those of one day share a window. */
export async function showSettled(rewards: readonly pbMsg.RewardItem[]): Promise<void> {
  const game = Entry.instance;
  if (!game) return;
  const earlier = waiting.get(game);
  if (earlier) {
    earlier.push(...rewards);
    return;
  }
  const all = [...rewards];
  waiting.set(game, all);
  await until(isScreenFree);
  waiting.delete(game);
  FunctionsUtils.showFullScreenRewardViewWithPbData(all, undefined, 'pass_settled');
}
