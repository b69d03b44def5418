import { TickManager } from '../../core/tick-manager';
import { fade, Label } from '../../engine';
import { ChildView } from '../../ui';
import type { BaseTaskBottom } from './base-task-bottom';

export interface CountdownOptions {
  /** In place of the end that the order's handler has saved. */
  deadline?(): number;
  format?(seconds: number): string;
  /** Each second while the card is in the strip, and a last time with 0. */
  onTick?(secondsLeft: number): void;
}

/** The time that an order has left, in the kit's `orderClock`. */
export class TaskCountdown extends ChildView {
  private readonly parts = this.needs({ time_label: Label });
  /** The last tick has told of the end. */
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
      const left = this.showTime();
      if (left > 0 || !this.isOver) options.onTick?.(left);
      this.isOver = left === 0;
    });
  }

  /** For the card's `onReadyChange`: the deliver button takes the clock's place. */
  updateView(isReady: boolean): void {
    fade(this.node, !isReady);
    this.showTime();
  }

  /** Returns the seconds that are left. */
  private showTime(): number {
    const { card, options } = this;
    const { format = TickManager.formatActivityButtonTime } = options;
    const end =
      options.deadline?.() ?? card.taskHandler?.getTaskLimitedTimeData(card.task)?.timestamp ?? 0;
    const left = Math.max(0, end - TickManager.timestamp);
    this.parts.time_label.string = format(left);
    return left;
  }
}
