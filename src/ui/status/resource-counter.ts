/** How a number is seen. */
export interface CounterFace {
  /** `before` is what it showed until now. */
  show(amount: number, before: number): void;
}

/** Says which share, 0 to 1, has arrived; it is shown with the next refresh. */
export type Arrival = (share: number) => void;

/**
 * A number in the bar. It always shows what the record says, but for what is still on its way to it;
 * so whatever happens to a flight, the number is right as soon as nothing flies.
 */
export class ResourceCounter {
  private shown: number;
  /** Owned already, and still to be seen arriving. */
  private awaited = 0;

  /** `unseen` is what was gained before there was a counter, and is still to arrive. */
  constructor(
    private readonly owned: () => number,
    private readonly face: CounterFace,
    unseen = 0,
  ) {
    this.shown = Math.max(owned() - unseen, 0);
  }

  /** What it shows. */
  get amount(): number {
    return this.shown;
  }

  refresh(): void {
    const before = this.shown;
    this.shown = Math.max(this.owned() - this.awaited, 0);
    this.face.show(this.shown, before);
  }

  get isAwaiting(): boolean {
    return this.awaited > 0;
  }

  /** Gained in this step: neither shown nor awaited. */
  get unseen(): number {
    return Math.max(this.owned() - this.awaited - this.shown, 0);
  }

  /** Keeps back what is unseen, `most` of it, until it arrives. */
  expect(most = Number.POSITIVE_INFINITY): Arrival {
    const whole = Math.min(this.unseen, most);
    let left = whole;
    this.awaited += left;
    return (share) => {
      const rest = Math.min(Math.round(whole * (1 - share)), left);
      this.awaited -= left - rest;
      left = rest;
    };
  }
}
