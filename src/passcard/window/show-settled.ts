import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import type { pbMsg } from '../../protocol/messages';
import { Winnings } from '../../ui/reward/winnings';

interface Settlement {
  readonly won: Winnings;
  /** Empty for one that has no name. There is none when all of it is a refund. */
  readonly events: Set<string>;
  hasRefund: boolean;
}

/** So many names fit on the line. */
const MAX_NAMES = 2;

/** What each game has yet to show. */
const pendingSettlements = new WeakMap<Entry, Settlement>();

/** Shows what a run that is over has just paid. Those of one day share a window. */
export const queueSettledRewards = (rewards: readonly pbMsg.RewardItem[], event = ''): void =>
  queueRewards(rewards, event);

/** Shows what of a payment has come back. */
export const queueRefund = (rewards: readonly pbMsg.RewardItem[]): void => queueRewards(rewards);

function queueRewards(rewards: readonly pbMsg.RewardItem[], event?: string): void {
  if (!Entry.instance) return;
  const settlement = pendingSettlements.get(Entry.instance) ?? {
    won: new Winnings(),
    events: new Set(),
    hasRefund: false,
  };
  pendingSettlements.set(Entry.instance, settlement);
  settlement.won.add(rewards);
  if (event === undefined) settlement.hasRefund = true;
  else settlement.events.add(event);
  PopupJudge.request('SettledRewardsTask');
}

export const settledRewardsTask: PopupTask = {
  urgency: 'owed',
  skipsGuideGates: true,
  predicate: () => !!Entry.instance && pendingSettlements.has(Entry.instance),
  execute(onSeen) {
    onSeen();
    return showSettledRewards();
  },
};

/** Shows what waits without asking whether the player can be addressed. */
export async function showSettledRewards(): Promise<void> {
  const settlement = Entry.instance && pendingSettlements.get(Entry.instance);
  if (Entry.instance) pendingSettlements.delete(Entry.instance);
  await settlement?.won.show(noteFor(settlement));
}

function noteFor({ events: ended, hasRefund }: Settlement): string {
  const events = [...ended];
  if (events.length === 0) return 'pay_refunded';
  if (hasRefund) return 'pass_settled_refunded';
  if (events.includes('') || events.length > MAX_NAMES) return 'pass_settled';
  const names = events.map((name) => i18nManager.getLabel('event_quoted', [name])).join('');
  return i18nManager.getLabel('event_settled', [names]);
}
