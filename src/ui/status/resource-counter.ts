/** Shows the amount of a counter on the screen, for example as a number. */
export interface CounterFace {
  /** `before` is the amount that was shown until now. */
  animateTo(amount: number, before: number): void;
}

/**
 * The counter of one resource in the status bar. It shows a new amount only when `refresh` is
 * called.
 */
export class ResourceCounter {
  /** The amount that the player sees now. */
  amount: number;

  /** `due` returns the amount that the counter should show. */
  constructor(
    private readonly due: () => number,
    private readonly face: CounterFace,
  ) {
    this.amount = due();
  }

  refresh(): void {
    const before = this.amount;
    this.amount = this.due();
    this.face.animateTo(this.amount, before);
  }

  /**
   * Amount that the player has gained but the counter doesn't show yet. Amounts whose icons are
   * still flying to the counter are not included.
   */
  get newGain(): number {
    return Math.max(this.due() - this.amount, 0);
  }
}
