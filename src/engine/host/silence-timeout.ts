/** The timeouts of all pending requests, the oldest first. */
const waiting = new Set<SilenceTimeout>();

/**
 * Calls `onOver` if a request gets no data for a number of seconds. Data for an older request
 * counts as well, because browsers open only a few connections to one address, and newer requests
 * wait behind the older ones.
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
    this.checkTimeout();
  }

  /**
   * Called when data has arrived for this request. Extends its timeout, and also those of all newer
   * requests, because they may be waiting behind this one.
   */
  extendThisAndNewer(): void {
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

  private checkTimeout(): void {
    const left = this.end - performance.now();
    if (left <= 0) this.onOver();
    else this.timer = setTimeout(() => this.checkTimeout(), left);
  }
}
