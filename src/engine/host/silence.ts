/** Those that wait for something to arrive, the oldest first. */
const waiting = new Set<SilenceTimeout>();

/**
 * Ends a request for which nothing has come in so many seconds. What arrives for an older one counts as
 * well: browsers open only a few connections to one address, and the others wait behind those.
 */
export class SilenceTimeout {
  private end = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly seconds: number,
    private readonly onOver: () => void,
  ) {
    waiting.add(this);
    this.extend();
    this.checkLater();
  }

  /** Something has arrived for this request. */
  noteArrival(): void {
    let isBehind = false;
    for (const one of waiting) {
      isBehind ||= one === this;
      if (isBehind) one.extend();
    }
  }

  stop(): void {
    waiting.delete(this);
    clearTimeout(this.timer);
  }

  private extend(): void {
    this.end = performance.now() + this.seconds * 1000;
  }

  private checkLater(): void {
    const left = this.end - performance.now();
    if (left <= 0) this.onOver();
    else this.timer = setTimeout(() => this.checkLater(), left);
  }
}
