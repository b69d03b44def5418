import { type Point, stage } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { showRewards } from '../../player/show-rewards';
import type { Reward } from './reward-define';
import { holdBackFromCounters } from './reward-view-controller';

/**
 * Collects rewards that the player already owns but will only see later. Until then, the counters
 * don't include them.
 */
export class Winnings {
  private readonly rewards: Reward[] = [];
  private readonly releases: (() => void)[] = [];

  /**
   * Adds rewards that the player has just got, and hides them from the counters until they are
   * shown. Call this right after the player got them, without an `await` in between, because the
   * counters would otherwise show them already.
   */
  hideUntilShown(ownedRewards: readonly Reward[]): void {
    this.rewards.push(...ownedRewards);
    this.releases.push(holdBackFromCounters(ownedRewards));
  }

  /** Shows all collected rewards in one chest, like `showRewards`. */
  show(note?: string): Promise<void> {
    this.showInCounters();
    return showRewards(this.rewards.splice(0), note);
  }

  /**
   * Lets the rewards fly from `from` to the places where they belong. Use this if the player has
   * already seen the rewards in a window.
   */
  flyRewards(from: Readonly<Point> = stage.middle): void {
    this.showInCounters();
    for (const reward of this.rewards.splice(0)) {
      FunctionsUtils.playGetRewardAnimation(reward, from);
    }
  }

  private showInCounters(): void {
    for (const release of this.releases.splice(0)) release();
  }
}
