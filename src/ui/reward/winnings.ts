import { type Point, stage } from '../../engine';
import { showRewards } from '../../player/show-rewards';
import type { Reward } from './reward-define';
import { flyHome, keepFromCounters, type Release } from './reward-view-controller';

/** What the player has got, and is to see later. Until then no counter tells of it. */
export class Winnings {
  private readonly rewards: Reward[] = [];
  private readonly releases: Release[] = [];

  /** In the step that grants them. */
  add(rewards: readonly Reward[]): void {
    this.rewards.push(...rewards);
    this.releases.push(keepFromCounters(rewards));
  }

  /** In one chest, as `showRewards`. */
  show(note?: string): Promise<void> {
    this.release();
    return showRewards(this.rewards.splice(0), note);
  }

  /** They were seen in a window, and fly from there to where they belong. */
  fly(from: Readonly<Point> = stage.middle): void {
    const won = this.rewards.splice(0).map((reward) => ({ reward, from }));
    flyHome(won, (arrival) => this.release(arrival));
  }

  private release(arrival?: Promise<void>): void {
    for (const release of this.releases.splice(0)) release(arrival);
  }
}
