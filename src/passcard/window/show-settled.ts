import { PopupJudge } from '../../activities/popups/popup-judge';
import type { PopupTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import type { pbMsg } from '../../protocol/messages';
import { Winnings } from '../../ui/reward/winnings';

interface Settlement {
  readonly won: Winnings;
  /**
   * The names of the live events that paid the rewards. An event without a name adds an empty
   * string; refunds add nothing.
   */
  readonly events: Set<string>;
  hasRefund: boolean;
}

/** How many names of live events fit into the note above the rewards. */
const MAX_NAMES = 2;

/** Rewards that were paid but not shown yet, by game instance. */
const pendingSettlements = new WeakMap<Entry, Settlement>();

/**
 * Shows rewards that were paid out at the end of a run, as soon as the player can be interrupted.
 * Rewards from several runs share a window.
 */
export const queueSettledRewardsWindow = (
  rewards: readonly pbMsg.RewardItem[],
  eventName = '',
): void => queueRewards(rewards, eventName);

/** Shows diamonds that were refunded for a purchase, as soon as the player can be interrupted. */
export const queueRefundWindow = (rewards: readonly pbMsg.RewardItem[]): void =>
  queueRewards(rewards);

function queueRewards(rewards: readonly pbMsg.RewardItem[], event?: string): void {
  if (!Entry.instance) return;
  const settlement = pendingSettlements.get(Entry.instance) ?? {
    won: new Winnings(),
    events: new Set(),
    hasRefund: false,
  };
  pendingSettlements.set(Entry.instance, settlement);
  settlement.won.hideUntilShown(rewards);
  if (event === undefined) settlement.hasRefund = true;
  else settlement.events.add(event);
  PopupJudge.request('SettledRewardsTask');
}

export const settledRewardsTask: PopupTask = {
  urgency: 'owed',
  opensForBeginners: true,
  predicate: () => !!Entry.instance && pendingSettlements.has(Entry.instance),
  execute(onSeen): Promise<void> {
    onSeen();
    return showSettledRewards();
  },
};

/**
 * Shows the queued rewards at once, without waiting for a moment at which the player can be
 * interrupted.
 */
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
