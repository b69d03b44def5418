/*
 * Draws one day of the calendar and passes taps on to the callbacks from its constructor. It
 * decides nothing about rewards: the owner calls `refresh` with the day's state, which sets what
 * is visible, whether the page can be tapped and which callback a tap reaches. The last state is
 * remembered, so that repeated refreshes animate only real changes.
 */
import { fade, Node, type Prefab, tween, tweens } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import type { Reward } from '../../ui/reward/reward-define';
import { lineUpRewards } from '../../ui/reward/reward-line';
import type { DayState } from './sign-in-controller';

/** One day of the sign-in calendar, with its rewards and the button for a missed day. */
export class ActivitySignInItem extends ChildView {
  private readonly parts = this.needs({
    bg: Node,
    purple_label: Node,
    green_label: Node,
    light: Node,
    rewards: Node,
    cover: Node,
    stamp: Node,
    re_signin_btn: PLButton,
  });
  private state: DayState | null = null;
  /**
   * Null until the first `refresh`, which therefore puts the rewards in place whatever the state
   * is.
   */
  private isRaised: boolean | null = null;

  constructor(
    private readonly day: number,
    private readonly onSign: () => void,
    private readonly onClaimMissedDay: () => void,
  ) {
    super();
  }

  protected override onInit(): void {
    // The whole page acts as a button. `refresh` enables it only for a due or missed day, so the
    // second branch means a missed one.
    this.node.component(PLButton).onTouchEnd = () =>
      this.state === 'due' ? this.onSign() : this.onClaimMissedDay();
    this.parts.re_signin_btn.onTouchEnd = this.onClaimMissedDay;
    tween(this.parts.light).by(12, { angle: -360 }).repeatForever().start();
  }

  showRewards(icon: Prefab, rewards: readonly Reward[]): void {
    lineUpRewards(this.parts.rewards, icon, rewards);
  }

  refresh(state: DayState, isToday: boolean, isOpen: boolean): void {
    const { bg, purple_label, green_label, light, rewards } = this.parts;
    const { cover, stamp, re_signin_btn } = this.parts;
    // The rewards move up to make room for the button.
    const isRaised = isOpen && state === 'missed';
    for (const part of [bg, purple_label]) fade(part, !isToday);
    fade(green_label, isToday);
    fade(light, state === 'due');
    const page = this.node.component(PLButton);
    page.enabled = isOpen && (state === 'due' || state === 'missed');
    // A missed day costs a video, so taps that may be accidental don't count.
    page.deliberate = state === 'missed';
    fade(cover, state === 'signed');
    fade(re_signin_btn.node, isRaised);
    if (isRaised !== this.isRaised) {
      // If the rewards weren't visible in the last frame, they jump to their place instead of
      // sliding.
      tween(rewards)
        .to(rewards.wasVisibleLastFrame ? 0.15 : 0, {
          scale: isRaised ? 0.86 : 1,
          y: isRaised ? 6 : -14,
        })
        .start();
    }
    this.isRaised = isRaised;
    // The stamp drops only when the day becomes signed while the item exists, not when the first
    // refresh finds it signed already.
    if (state === 'signed' && this.state && this.state !== state) {
      tween(stamp.setScale(2.4)).to(0.25, { scale: 1 }, { easing: 'backOut' }).start();
    }
    this.state = state;
  }

  popIn(): void {
    // Stops a pop-in that is still running, which would otherwise compete for the scale. The days
    // follow each other by 0.04 seconds, so day 6 starts after 0.24.
    tweens.stopAllOf(this.node);
    tween(this.node.setScale(0))
      .delay(0.04 * this.day)
      .to(0.22, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
