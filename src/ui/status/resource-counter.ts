/** How a number is seen. */
export interface CounterFace {
  /** `before` is what it showed until now. */
  show(amount: number, before: number): void;
}

/** A number in the bar. */
export class ResourceCounter {
  /** What it shows. */
  amount: number;

  /** `due` is what it is to show now. */
  constructor(
    private readonly due: () => number,
    private readonly face: CounterFace,
  ) {
    this.amount = due();
  }

  refresh(): void {
    const before = this.amount;
    this.amount = this.due();
    this.face.show(this.amount, before);
  }

  /** Gained in this step: not shown, and not on its way. */
  get unshownGain(): number {
    return Math.max(this.due() - this.amount, 0);
  }
}
