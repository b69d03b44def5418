/*
 * Draws a pass in the order strip from the data of its `PassCard` and redraws it, or animates a
 * gain, when pass events arrive. A subclass supplies `pass`. The methods share one
 * `LevelUpCelebration`: it is offered new levels at the start and after each rise, a tap goes
 * through it while it is queued, and destroying the card cancels it.
 */
import { type CardContent, EntranceCardView } from '../../activities/entrances/event-strip-card';
import { EventName } from '../../core/event-name';
import { Sprite } from '../../engine';
import type { PassCard, PassGain } from '../model/pass-card';
import { passWindowOf } from '../window/pass-card-view-controller';
import { LevelUpCelebration } from './level-up-celebration';

/**
 * The card of a pass in the order strip. Earned points fly to it, and a new level opens the pass
 * window.
 */
export abstract class PassEntranceView extends EntranceCardView {
  protected abstract readonly pass: PassCard;
  /**
   * Created in `onInit`, not in an initializer: a subclass sets its own `pass` field only after
   * the fields of this class.
   */
  private levelUp!: LevelUpCelebration;

  protected override onInit(): void {
    super.onInit();
    this.levelUp = new LevelUpCelebration(this, this.pass);
    this.addEventListener(EventName.UP_PASSCARD_RES, this.animateOrShowGain);
    this.addEventListener(EventName.GET_SINGLE_REWARD_PASS, this.updateView);
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, this.updateView);
    this.levelUp.queueIfLevelUnseen();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    this.levelUp.cancel();
  }

  protected readContent(): CardContent {
    const { pass } = this;
    const { level, currentExp: current, needExp: need } = pass.passCardDisplayData;
    return {
      level,
      current,
      need,
      isAtTop: pass.getFinishAll(),
      hasDot: pass.isHasUnGeted(),
    };
  }

  protected secondsLeft(): number {
    return this.pass.activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    if (this.levelUp.isQueued) this.levelUp.openPassWindowToCelebrate();
    else passWindowOf(this.pass.name).showView();
  }

  protected override onLevelRisen(): void {
    this.levelUp.queueIfLevelUnseen();
  }

  private animateOrShowGain(gain: PassGain): void {
    // The gain may belong to another run. Then, or if it asks for no animation, the card only
    // redraws.
    if (gain.passCardId !== this.pass.runId || gain.isNotShowAnimation) {
      this.updateView();
      return;
    }
    const rare = gain.butterFlyType ? this.getComponentWithName('rareToken', Sprite) : null;
    this.animateGain(gain, rare?.frame);
  }
}
