import { registered } from '../../engine';
import { rewardViews } from '../../player/ports';
import { QueuedViewController } from '../queued-view-controller';
import type { RewardTile } from '../reward/reward-tile';
import type { LevelUp } from './level-up';
import type { UpLevelView } from './up-level-view';
import './up-level-view';

/** Congratulates on each new level. */
@registered('UpLevelViewController')
export class UpLevelViewController extends QueuedViewController<UpLevelView> {
  /** `callback` gets true once the window is closed. */
  showViewBySelf(risen: LevelUp, callback?: (hasRisen: true) => void): void {
    this.enqueue(risen, () => callback?.(true));
  }

  /** The things fly to where they wait for a free cell. */
  take(tiles: readonly RewardTile[]): void {
    for (const { node, reward } of tiles) rewardViews.flyItem(reward.itemId, node.worldPosition);
    this.hideView();
  }
}
