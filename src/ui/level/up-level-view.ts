import { AudioPath } from '../../core/audio-path';
import { i18nLabel } from '../../core/i18n-label';
import { Label, Node, Prefab, registered, tween, uiSound } from '../../engine';
import { expNeededAt, type LevelUp } from '../../player/levels';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { BaseView } from '../base-view';
import { PLButton } from '../pl-button';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../reward/celebration';
import { type RewardTile, replaceRewardTiles } from '../reward/reward-tile';
import { vibration } from '../settings/vibration';
import type { UpLevelViewController } from './up-level-view-controller';

/** Position of the level badge, from which the rewards fly out. */
const BADGE = { x: 0, y: 316 };
/** Seconds until the badge bursts and shows the new level. */
const BURST_DELAY = 0.42;

@registered('UpLevelView')
export class UpLevelView extends BaseView<LevelUp> {
  declare viewController: UpLevelViewController;

  private readonly parts = this.needs({
    rays: Node,
    ribbon: Node,
    confetti: Node,
    ring: Node,
    badge: Node,
    note: i18nLabel,
    take: Node,
    level_label: Label,
    reward_layout: Node,
    take_btn: PLButton,
    reward_item: Prefab,
  });
  private tiles: readonly RewardTile[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/uplevel';
  }

  protected override onInit(): void {
    this.parts.take_btn.onTouchEnd = () => {
      this.viewController.flyRewardsAndClose(this.tiles);
      // A second tap must not make the rewards fly again.
      this.tiles = [];
    };
  }

  protected override onOpen({ level, rewards }: LevelUp): void {
    const { rays, ribbon, badge, level_label, note, take, reward_layout, reward_item } = this.parts;
    uiSound.play(AudioPath.SFX_LEVELUP);
    level_label.string = String(level - 1);
    note.string = expNeededAt(level) > 0 ? 'level_up_note' : 'level_up_top';
    this.tiles = replaceRewardTiles(reward_layout, reward_item, mergeRewardsForDisplay(rewards));
    this.tiles.forEach((tile, index) => {
      tile.flyIn(BADGE, BURST_DELAY + 0.08 + index * 0.06);
    });
    const { scale } = ribbon;
    this.play(
      turnRaysTween(rays),
      popUpAndPulseTween(take, BURST_DELAY),
      tween(ribbon.setScale(0.6)).to(0.26, { scale }, { easing: 'backOut' }),
      tween(badge.setScale(0))
        .to(BURST_DELAY - 0.16, { scale: 0.9 }, { easing: 'backOut' })
        .to(0.16, { scale: 0.72 }, { easing: 'sineIn' })
        .call(() => this.celebrateNewLevel(level))
        .to(0.1, { scale: 1.18 }, { easing: 'sineOut' })
        .to(0.22, { scale: 1 }, { easing: 'backOut' }),
    );
  }

  private celebrateNewLevel(level: number): void {
    const { level_label, ring, confetti } = this.parts;
    level_label.string = String(level);
    vibration.play('medium');
    ring.setScale(0.7).opacity = 255;
    this.play(tween(ring).to(0.45, { scale: 2.4, opacity: 0 }, { easing: 'sineOut' }));
    throwConfetti(confetti);
  }
}
