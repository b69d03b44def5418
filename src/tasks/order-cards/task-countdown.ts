import { TickManager } from '../../core/tick-manager';
import { fade, Label } from '../../engine';
import { ChildView } from '../../ui';
import type { BaseTaskBottom } from './base-task-bottom';

export interface CountdownOptions {
  /**
   * Returns the time at which the order ends, as a timestamp in seconds. If omitted, it is the time
   * that the order's handler has saved.
   */
  deadline?(): number;
  format?(seconds: number): string;
  /** Called each second while the card is in the strip, and one last time with 0. */
  onTick?(secondsLeft: number): void;
}

/** Shows how much time an order has left, on the kit's `orderClock`. */
export class TaskCountdown extends ChildView {
  private readonly parts = this.needs({ time_label: Label });
  /** Whether `onTick` was already called with 0. */
  private isOver = false;

  constructor(
    private readonly card: BaseTaskBottom,
    private readonly options: CountdownOptions = {},
  ) {
    super();
  }

  protected override onInit(): void {
    this.eachSecond(() => {
      const { card, options } = this;
      if (!card.isPlaced || card.isLeaving) return;
      const left = this.showTimeLeft();
      if (left > 0 || !this.isOver) options.onTick?.(left);
      this.isOver = left === 0;
    });
  }

  /**
   * Call this in the card's `onReadyChange`. The deliver button of a ready order takes the place of
   * the clock.
   */
  showUnlessReady(isReady: boolean): void {
    fade(this.node, !isReady);
    this.showTimeLeft();
  }

  /** Updates the clock, and returns the seconds that are left. */
  private showTimeLeft(): number {
    const { card, options } = this;
    const { format = TickManager.formatActivityButtonTime } = options;
    const end =
      options.deadline?.() ?? card.taskHandler?.getTaskLimitedTimeData(card.task)?.timestamp ?? 0;
    const left = Math.max(0, end - TickManager.timestamp);
    this.parts.time_label.string = format(left);
    return left;
  }
}
