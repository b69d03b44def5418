/*
 * Shows one stage's fixed data and switches its look between reached and not reached. The texts
 * and the picture are set once in `onInit`, from the stage given to the constructor. After that,
 * `showReached` can be called at every animation step, because it acts only on a change.
 */
import { AudioPath } from '../../../core/audio-path';
import { Label, Node, Sprite, uiSound } from '../../../engine';
import { rewardsOfProps } from '../../../player/reward-tables';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView, pulseOnce } from '../../../ui';
import { setRewardPicture } from '../../../ui/reward/reward-manager';

/**
 * One stage on the bar that shows the result of a shift: the number of orders that the stage
 * requires, and its reward.
 */
export class WorkshopSettleProgressNode extends ChildView {
  private readonly parts = this.needs({
    level: Label,
    icon_power: Sprite,
    power_reward: Label,
    level_bg_enough: Node,
    done: Node,
  });

  constructor(private readonly stage: Readonly<pbMsg.Stagereward>) {
    super();
  }

  protected override onInit(): void {
    const { level, icon_power, power_reward } = this.parts;
    // Only the first reward is shown; without one, the amount stays empty.
    const [reward] = rewardsOfProps(this.stage.reward);
    level.string = String(this.stage.order);
    power_reward.string = reward ? `×${reward.amount}` : '';
    if (reward) void setRewardPicture(icon_power, reward);
  }

  showReached(isReached: boolean): void {
    const { level_bg_enough, done } = this.parts;
    // `done.active` serves as the memory of the last state. Without this check, the pulse and the
    // sound would repeat at each step.
    if (done.active === isReached) return;
    level_bg_enough.active = isReached;
    done.active = isReached;
    if (!isReached) return;
    pulseOnce(this.node);
    uiSound.play(AudioPath.PB_GET_BLINK);
  }
}
