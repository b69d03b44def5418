import { fade, Label, Node, tween, tweens } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import type { UpResModel } from '../../player/resource-change';
import { ChildView } from '../child-view';
import { statusPorts } from './ports';

/** The energy counter in the status bar, with the time until the next point of energy. */
export class PowerEntrance extends ChildView {
  private readonly parts = this.needs({
    count_time: Node,
    time_label: Label,
    week_up: Node,
    week_arrow: Node,
    double_bet: Node,
  });

  protected override onInit(): void {
    const doubleBet = statusPorts.createDoubleBetSwitch();
    if (doubleBet) this.addChildView(doubleBet).bindNode(this.parts.double_bet);
  }

  /** Updates the time until the next point of energy. */
  upTime(): void {
    const { userResData } = PlayerManager.instance;
    const left = userResData.remainingTime();
    const { count_time, time_label, week_up } = this.parts;
    fade(count_time, left > 0 && !userResData.isPowerFull);
    time_label.string = minutesAndSeconds(left);
    // The weekly pass makes energy recover faster. This mark shows that it does.
    fade(week_up, playerPorts.isWeeklyPassValid());
  }

  updateTimeAndShowPassBonus({ addValue, isNotShowAnimation }: UpResModel): void {
    this.upTime();
    if (this.parts.week_up.active && addValue > 0 && isNotShowAnimation) this.playArrow();
  }

  private playArrow(): void {
    const { week_arrow: arrow } = this.parts;
    tweens.stopAllOf(arrow);
    arrow.active = true;
    arrow.opacity = 255;
    arrow.y = 0;
    tween(arrow.setScale(0))
      .to(0.4, { scale: 1, y: 20 }, { easing: 'backOut' })
      .to(0.3, { opacity: 0, y: 32 }, { easing: 'sineIn' })
      .call(() => {
        arrow.active = false;
      })
      .start();
  }
}

const minutesAndSeconds = (seconds: number): string =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
