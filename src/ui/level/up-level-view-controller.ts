import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { type LevelUp, rewardsOfLevel } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { rewardViews } from '../../player/ports';
import { QueuedViewController } from '../queued-view-controller';
import type { RewardTile } from '../reward/reward-tile';
import { levelAnnounced } from './ports';
import type { UpLevelView } from './up-level-view';

/** Congratulates on each new level. A room that is finished waits for it with its celebration. */
@registered('UpLevelViewController')
export class UpLevelViewController extends QueuedViewController<UpLevelView> {
  override readonly sounds = [AudioPath.SFX_LEVELUP];
  protected override readonly isPrompt = true;

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /** `callback` gets true once the window is closed. */
  showViewBySelf(callback?: (hasRisen: true) => void, gained = currentLevelUp()): void {
    this.enqueue(gained, () => {
      const player = PlayerManager.instance;
      if (gained.level === player.userData.level) {
        player.markLevelsAnnounced();
        levelAnnounced.emit();
      }
      callback?.(true);
    });
  }

  /** The items fly to where they wait for a free cell. */
  flyRewardsAndClose(tiles: readonly RewardTile[]): void {
    for (const { node, reward } of tiles) rewardViews.flyItem(reward, node.worldPosition);
    this.hideView();
  }
}

function currentLevelUp(): LevelUp {
  const { level } = PlayerManager.instance.userData;
  return { level, rewards: rewardsOfLevel(level - 1) };
}
