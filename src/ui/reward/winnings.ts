import { showRewards } from '../../player/show-rewards';
import type { Reward } from './reward-define';
import { keepFromCounters } from './reward-view-controller';

/** What the player has got, and is to see later, in one chest. Until then no counter tells of it. */
export class Winnings {
  private readonly rewards: Reward[] = [];
  private readonly releases: (() => void)[] = [];

  /** In the step that grants them. */
  add(rewards: readonly Reward[]): void {
    this.rewards.push(...rewards);
    this.releases.push(keepFromCounters(rewards));
  }

  /** As `showRewards`. */
  show(note?: string): Promise<void> {
    for (const release of this.releases.splice(0)) release();
    return showRewards(this.rewards.splice(0), note);
  }
}
