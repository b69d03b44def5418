import { clock } from '../../src/engine';

const HOUR = 3_600_000;

/** The time outside the phone. The server lives by it, and so do players who have to sleep. */
export class World {
  /** Milliseconds since 1970: a Monday at ten in the morning, by the lane's clock. */
  now = Date.UTC(2026, 0, 5, 2);
  /** Milliseconds by which the phone's own clock is wrong. */
  phoneError = 0;

  constructor() {
    clock.wallTime = () => this.now + this.phoneError;
    clock.on('input', this.follow, this);
  }

  /** Lets time pass before the player's eyes. */
  pass(seconds: number, frame = seconds): void {
    for (let left = seconds; left > 0; left -= frame) clock.step(Math.min(left, frame));
  }

  /** Lets time pass while the app sleeps. */
  skip(seconds: number): void {
    this.now += seconds * 1000;
  }

  end(): void {
    clock.offOwner(this);
  }

  /** Of the day, in the lane. */
  get hour(): number {
    return new Date(this.now + 8 * HOUR).getUTCHours();
  }

  private follow(): void {
    this.now += clock.delta * 1000;
  }
}
