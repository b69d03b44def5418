/*
 * Shows luck as a number, a note and a bar, and pulses once luck has reached FULL_LUCK.
 */
import { i18nLabel } from '../../../core/i18n-label';
import { Label, ProgressBar, tween, tweens } from '../../../engine';
import { ChildView } from '../../../ui';
import { FULL_LUCK } from '../wish-odds';
import { Pulse } from './pulse';

/** Shows the player's luck. When the meter is full, the next wish is sure to come true. */
export class LuckMeter extends ChildView {
  private readonly parts = this.needs({
    real_progress: ProgressBar,
    luck_num: Label,
    luck_note: i18nLabel,
  });
  private pulse!: Pulse;

  protected override onInit(): void {
    this.pulse = new Pulse(this.node);
  }

  protected override onDestroy(): void {
    tweens.stopAllOf(this.parts.real_progress);
  }

  showLuck(luck: number, isMoving = false): void {
    const { real_progress: bar, luck_num, luck_note } = this.parts;
    const isFull = luck >= FULL_LUCK;
    luck_num.string = `${luck}/${FULL_LUCK}`;
    luck_note.string = isFull ? 'wish_luck_full' : 'wish_luck_note';
    this.pulse.isOn = isFull;
    // A tween that is still running would overwrite the new progress.
    tweens.stopAllOf(bar);
    const progress = luck / FULL_LUCK;
    // Luck of 45 out of 100 gives a progress of 0.45. A fall to 0 is shown at once even if
    // isMoving is true, so the bar doesn't slide back.
    if (isMoving && luck > 0) tween(bar).to(0.4, { progress }, { easing: 'quartInOut' }).start();
    else bar.progress = progress;
  }
}
