/** Those that wait for something to arrive, the oldest first. */
const waiting = new Set<Silence>();

/**
 * Ends a request for which nothing has come in so many seconds. What arrives for an older one counts as
 * well: browsers open only a few connections to one address, and the others wait behind those.
 */
export class Silence {
  private end = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly seconds: number,
    private readonly onOver: () => void,
  ) {
    waiting.add(this);
    this.restart();
    this.wait();
  }

  /** Something has arrived for this request. */
  break(): void {
    let isBehind = false;
    for (const one of waiting) {
      isBehind ||= one === this;
      if (isBehind) one.restart();
    }
  }

  stop(): void {
    waiting.delete(this);
    clearTimeout(this.timer);
  }

  private restart(): void {
    this.end = performance.now() + this.seconds * 1000;
  }

  private wait(): void {
    const left = this.end - performance.now();
    if (left <= 0) this.onOver();
    else this.timer = setTimeout(() => this.wait(), left);
  }
}
