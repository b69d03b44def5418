import { Label, Node, Prefab, registered, type Tween, tween, uiSound } from '../../engine';
import type { LevelUp } from '../../player/levels';
import { BaseView } from '../base-view';
import { PLButton } from '../pl-button';
import { INK } from '../reward/reward-define';
import { layTiles, type RewardTile } from '../reward/reward-tile';
import type { UpLevelViewController } from './up-level-view-controller';

/** Where the gifts come from: the badge above them. */
const BADGE = { x: 0, y: 380 };

@registered('UpLevelView')
export class UpLevelView extends BaseView<LevelUp> {
  declare viewController: UpLevelViewController;

  private readonly parts = this.needs({
    rays: Node,
    badge: Node,
    level_label: Label,
    reward_layout: Node,
    take_btn: PLButton,
    reward_item: Prefab,
  });
  private tiles: readonly RewardTile[] = [];
  private light: Tween | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/uplevel';
  }

  protected override onInit(): void {
    this.parts.take_btn.onTouchEnd = () => {
      this.viewController.take(this.tiles);
      // A second tap takes nothing.
      this.tiles = [];
    };
  }

  protected override onOpen({ level, rewards }: LevelUp): void {
    const { rays, badge, level_label, reward_layout, reward_item } = this.parts;
    uiSound.play('SFX_LEVELUP');
    level_label.string = String(level);
    this.light = tween(rays).by(60, { angle: -360 }).repeatForever().start();
    badge.scale = 0;
    tween(badge).delay(0.15).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
    this.tiles = layTiles(reward_layout, reward_item, rewards, INK);
    this.tiles.forEach((tile, index) => {
      tile.leave(BADGE, 0.3 + index * 0.06);
    });
  }

  protected override onClose(): void {
    this.light?.stop();
  }
}
