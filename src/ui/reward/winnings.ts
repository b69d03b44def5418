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
   * Must be called right after the player has got the rewards, without an `await` in between,
   * because the counters show them a moment later.
   */
  addAndHideFromCounters(rewards: readonly Reward[]): void {
    this.rewards.push(...rewards);
    this.releases.push(holdBackFromCounters(rewards));
  }

  /** Shows all collected rewards in one chest, like `showRewards`. */
  show(note?: string): Promise<void> {
    this.releaseToCounters();
    return showRewards(this.rewards.splice(0), note);
  }

  /**
   * For rewards that the player has already seen in a window: lets them fly from `from` to the
   * places where they belong.
   */
  flyRewards(from: Readonly<Point> = stage.middle): void {
    this.releaseToCounters();
    for (const reward of this.rewards.splice(0)) {
      FunctionsUtils.playGetRewardAnimation(reward, from);
    }
  }

  private releaseToCounters(): void {
    for (const release of this.releases.splice(0)) release();
  }
}
