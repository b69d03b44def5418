import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { showRewards } from '../../player/show-rewards';
import type { pbMsg } from '../../protocol/messages';

interface Settlement {
  readonly rewards: readonly pbMsg.RewardItem[];
  /** Empty for one that has no name. */
  readonly events: readonly string[];
}

/** So many names fit on the line. */
const MOST_NAMES = 2;

/** What each game has yet to show. */
const waiting = new WeakMap<Entry, Settlement>();
const settlement = () => (Entry.instance ? waiting.get(Entry.instance) : undefined);

/** Shows what a run that is over has paid. Those of one day share a window. */
export function showSettled(rewards: readonly pbMsg.RewardItem[], event = ''): void {
  if (!Entry.instance) return;
  const { rewards: earlier = [], events = [] } = settlement() ?? {};
  waiting.set(Entry.instance, {
    rewards: [...earlier, ...rewards],
    events: [...new Set([...events, event])],
  });
  PopupJudge.request('SettledRewardsTask');
}

export const settledRewardsTask: PopupTask = {
  urgency: 'owed',
  skipsGuideGates: true,
  predicate: () => settlement() !== undefined,
  async execute(onSeen) {
    const { rewards = [], events = [] } = settlement() ?? {};
    if (Entry.instance) waiting.delete(Entry.instance);
    onSeen();
    await showRewards(rewards, noteFor(events));
  },
};

function noteFor(events: readonly string[]): string {
  if (events.includes('') || events.length > MOST_NAMES) return 'pass_settled';
  const names = events.map((name) => i18nManager.getLabel('event_quoted', [name])).join('');
  return i18nManager.getLabel('event_settled', [names]);
}
