import { AudioPath } from '../../../core/audio-path';
import { Node, tween, tweens, uiSound } from '../../../engine';
import { ChildView } from '../../../ui';
import { throwConfetti } from '../../../ui/reward/celebration';

/**
 * Seconds for which the screen stays dark after the animation. The reward chest follows, and
 * darkens the screen itself.
 */
const UNTIL_CHEST = 1;

/**
 * Celebrates the big prize: the screen darkens, and a mirror ball comes to the card and goes back
 * up.
 */
export class PrizeBall extends ChildView {
  private readonly parts = this.needs({ mask: Node, shine: Node, rays: Node, confetti: Node });

  /**
   * Lets the ball come from the node `origin` and return there. Resolves as soon as it is back,
   * while the screen is still dark.
   */
  async playFrom(origin: Node): Promise<void> {
    const { mask, shine, rays, confetti } = this.parts;
    const home = { ...this.node.toLocal(origin.worldPosition), scale: 0.3 };
    this.show();
    uiSound.play(AudioPath.SCRATCH_PRIZE_BALL);
    tweens.stopAllOf(mask);
    mask.opacity = 0;
    shine.opacity = 0;
    tween(mask).to(0.15, { opacity: 170 }).start();
    tween(shine).to(0.1, { opacity: 255 }).start();
    tween(rays).by(1.5, { angle: -70 }).start();
    await tween(Object.assign(shine, home))
      .to(0.35, { x: 0, y: 0, scale: 1 }, { easing: 'backOut' })
      .call(() => throwConfetti(confetti))
      .delay(0.7)
      .to(13 / 30, home, { easing: 'sineIn' })
      .start().done;
    tween(shine).to(0.12, { opacity: 0 }).start();
    tween(mask)
      .delay(UNTIL_CHEST)
      .to(0.2, { opacity: 0 })
      .call(() => this.hide())
      .start();
  }
}
