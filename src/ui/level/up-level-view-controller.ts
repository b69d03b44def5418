import { AudioPath } from '../../core/audio-path';
import { registered } from '../../engine';
import { type LevelUp, rewardsForCompletingLevel } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import { rewardViews } from '../../player/ports';
import { QueuedViewController } from '../queued-view-controller';
import type { RewardTile } from '../reward/reward-tile';
import { levelAnnounced } from './ports';
import type { UpLevelView } from './up-level-view';

/**
 * Congratulates the player on each new level. When a room is finished, its celebration waits until
 * this window has closed.
 */
@registered('UpLevelViewController')
export class UpLevelViewController extends QueuedViewController<UpLevelView> {
  override readonly sounds = [AudioPath.SFX_LEVELUP];
  protected override readonly isPrompt = true;

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }

  /**
   * Opens the window for the levels just reached, or queues it if the window is already open.
   * When it has closed, or when it couldn't open, the levels are marked as announced, unless the
   * player has reached another level in the meantime. Then `onClosed` is called.
   */
  showViewBySelf(onClosed?: (hasRisen: true) => void, gained = currentLevelUp()): void {
    this.enqueue(gained, () => {
      const player = PlayerManager.instance;
      if (gained.level === player.userData.level) {
        player.markLevelsAnnounced();
        levelAnnounced.emit();
      }
      onClosed?.(true);
    });
  }

  /**
   * Closes the window and lets the reward items fly to the place where they wait for a free cell of
   * the board.
   */
  flyRewardsAndClose(tiles: readonly RewardTile[]): void {
    for (const { node, reward } of tiles) rewardViews.flyItem(reward, node.worldPosition);
    this.hideView();
  }
}

function currentLevelUp(): LevelUp {
  const { level } = PlayerManager.instance.userData;
  return { level, rewards: rewardsForCompletingLevel(level - 1) };
}
