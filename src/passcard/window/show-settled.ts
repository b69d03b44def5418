import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { FunctionsUtils } from '../../player/functions-utils';
import type { pbMsg } from '../../protocol/messages';

/** What each game has yet to show. */
const waiting = new WeakMap<Entry, pbMsg.RewardItem[]>();

const takeAll = (game = Entry.instance): readonly pbMsg.RewardItem[] => {
  const rewards = (game && waiting.get(game)) ?? [];
  if (game) waiting.delete(game);
  return rewards;
};

/** Shows what runs that are over have paid. Those of one day share a window. */
export function showSettled(rewards: readonly pbMsg.RewardItem[]): void {
  const game = Entry.instance;
  if (!game) return;
  waiting.set(game, [...(waiting.get(game) ?? []), ...rewards]);
  PopupJudge.request('SettledRewardsTask');
}

export const settledRewardsTask: PopupTask = {
  urgency: 'owed',
  skipsGuideGates: true,
  predicate: () => !!Entry.instance && waiting.has(Entry.instance),
  execute: (onSeen) =>
    new Promise<void>((resolve) => {
      onSeen();
      FunctionsUtils.showFullScreenRewardViewWithPbData(takeAll(), resolve, 'pass_settled');
    }),
};
