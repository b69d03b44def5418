import { type Point, stage } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { showRewards } from '../../player/show-rewards';
import type { Reward } from './reward-define';
import { holdBackFromCounters } from './reward-view-controller';

/** What the player has got, and is to see later. Until then no counter tells of it. */
export class Winnings {
  private readonly rewards: Reward[] = [];
  private readonly releases: (() => void)[] = [];

  /** In the step that grants them. */
  add(rewards: readonly Reward[]): void {
    this.rewards.push(...rewards);
    this.releases.push(holdBackFromCounters(rewards));
  }

  /** In one chest, as `showRewards`. */
  show(note?: string): Promise<void> {
    this.release();
    return showRewards(this.rewards.splice(0), note);
  }

  /** They were seen in a window, and fly from there to where they belong. */
  fly(from: Readonly<Point> = stage.middle): void {
    this.release();
    for (const reward of this.rewards.splice(0)) {
      FunctionsUtils.playGetRewardAnimation(reward, from);
    }
  }

  private release(): void {
    for (const release of this.releases.splice(0)) release();
  }
}
