import { TickManager } from '../core/tick-manager';
import type { TimerHandle } from '../core/timer-manager';
import { Label, Node, registered } from '../engine';
import { ChildView } from './child-view';

/** Counts down on a label, and shows another node when the time is over. */
@registered('Clock')
export class Clock extends ChildView {
  private readonly parts = this.needs({ time_label: Label, over_label: Node });
  private end = 0;
  private loop: TimerHandle = 0;

  get secondsLeft(): number {
    return Math.max(this.end - TickManager.timestamp, 0);
  }

  /** Counts down to `endTime`, a timestamp of the game's clock in seconds. */
  setTimeOutByWhatTime(endTime: number): void {
    this.hideTimeOut();
    this.end = endTime;
    if (this.secondsLeft <= 0) {
      this.setOver();
      return;
    }
    this.parts.over_label.active = false;
    this.parts.time_label.node.active = true;
    this.tick();
    // Checks the time five times a second, so that all numbers are visible for about the same time.
    this.loop = this.loopCall(0.2, 0.2, this.tick);
  }

  /** Stops the countdown. The last text stays visible. */
  hideTimeOut(): void {
    this.timerManager.cancel(this.loop);
    this.loop = 0;
  }

  setOver(): void {
    this.hideTimeOut();
    this.parts.over_label.active = true;
    this.parts.time_label.node.active = false;
  }

  /** Ends the countdown and, unlike other child views, also destroys the node. */
  destroy(): void {
    this.vm_destroy();
    this.node.destroy();
  }

  private readonly tick = (): void => {
    const { secondsLeft } = this;
    if (secondsLeft <= 0) this.setOver();
    else this.parts.time_label.string = TickManager.formatActivityButtonTime(secondsLeft);
  };
}
