import { Label, Node } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ChildView } from '../child-view';

/** The energy in the bar: lets it recover, and tells when the next point comes. */
export class PowerEntrance extends ChildView {
  private readonly parts = this.needs({ count_time: Node, time_label: Label });

  upTime(): void {
    const { userResData } = PlayerManager.instance;
    const left = userResData.countPower();
    userResData.refreshMaxPowerAndReOnePowerMinute(left);
    const { count_time, time_label } = this.parts;
    count_time.active = left > 0 && !userResData.isPowerFull;
    time_label.string = minutes(left);
  }
}

const minutes = (seconds: number): string =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
