import { fade, Label, Node, tween, tweens } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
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

  /** Updates the time until the next point of energy, and the mark of the weekly pass. */
  upTime(): void {
    const { userResData } = PlayerManager.instance;
    const left = userResData.remainingTime();
    const { count_time, time_label, week_up } = this.parts;
    fade(count_time, left > 0 && !userResData.isPowerFull);
    time_label.string = minutesAndSeconds(left);
    // The weekly pass makes energy recover faster. This mark shows that it does.
    fade(week_up, playerPorts.isWeeklyPassValid());
  }

  /**
   * Lets an arrow rise next to the mark of the weekly pass, because a point of energy has recovered.
   * Does nothing while the mark is hidden, or if the energy is full now.
   */
  playWeeklyPassArrow(): void {
    const { week_up, week_arrow: arrow } = this.parts;
    if (!week_up.active || PlayerManager.instance.userResData.isPowerFull) return;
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
