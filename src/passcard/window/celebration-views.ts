import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Label, Node, registered, type Tween, tween, uiSound } from '../../engine';
import { BaseView } from '../../ui';
import { throwConfetti, turnRaysTween } from '../../ui/reward/celebration';
import { vibration } from '../../ui/settings/vibration';
import { PASS_WINDOW_FOLDER } from '../model/pass-define';

/** Seconds until the display of a new level closes. A tap closes it sooner. */
const LEVEL_SECONDS = 1.5;

abstract class CelebrationView<Param> extends BaseView<Param> {
  private readonly scene = this.needs({ rays: Node, prize: Node, confetti: Node });

  override viewPrefabDirectory(): string {
    return PASS_WINDOW_FOLDER;
  }

  protected celebrate(...more: Tween[]): void {
    const { rays, prize, confetti } = this.scene;
    const entry = tween(prize.setScale(0)).delay(0.1).to(0.36, { scale: 1 }, { easing: 'backOut' });
    this.stopMotions();
    this.play(turnRaysTween(rays), entry, ...more);
    throwConfetti(confetti);
    uiSound.play(AudioPath.PB_LEVEL_SHOW);
    vibration.play('medium');
  }
}

@registered('ButterFlyUpgradeView')
export class ButterFlyUpgradeView extends CelebrationView<number> {
  private readonly parts = this.needs({ level: Label });

  protected override onOpen(level: number): void {
    this.parts.level.string = String(level);
    this.celebrate(
      tween(this.node)
        .delay(LEVEL_SECONDS)
        .call(() => this.close()),
    );
  }
}

/**
 * Congratulates the player on the top level of a pass. The parameter is true if the player can go
 * on earning points for endless levels.
 */
@registered('CongratsView')
export class CongratsView extends CelebrationView<boolean> {
  private readonly parts = this.needs({ message: Label });

  protected override onOpen(canEarnPoints: boolean): void {
    this.parts.message.string = i18nManager.getLabel(canEarnPoints ? 'pass_top' : 'pass_top_last');
    this.celebrate();
  }
}
