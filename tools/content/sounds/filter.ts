/** Lets only a band of frequencies through. */
export class Filter {
  /**
   * These hold the last two inputs and outputs, so samples must arrive in order and each sound
   * needs a filter of its own.
   */
  private x1 = 0;
  private x2 = 0;
  private y1 = 0;
  private y2 = 0;

  private constructor(
    private readonly gain: number,
    private readonly back1: number,
    private readonly back2: number,
  ) {}

  static bandPass(pitch: number, narrow: number, rate: number): Filter {
    // Pitches above 45 % of the sample rate are lowered to that limit, for example 12,000 to
    // 10,800 at 24,000 samples.
    const turn = (2 * Math.PI * Math.min(pitch, rate * 0.45)) / rate;
    const width = Math.sin(turn) / (2 * narrow);
    const whole = 1 + width;
    return new Filter(width / whole, (-2 * Math.cos(turn)) / whole, (1 - width) / whole);
  }

  processSample(value: number): number {
    const out = this.gain * (value - this.x2) - this.back1 * this.y1 - this.back2 * this.y2;
    this.x2 = this.x1;
    this.x1 = value;
    this.y2 = this.y1;
    this.y1 = out;
    return out;
  }
}
