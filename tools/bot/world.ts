import { clock } from '../../src/engine';

const HOUR = 3_600_000;
/** A Monday at ten in the morning, in the game's time zone. */
export const START = Date.UTC(2026, 0, 5, 2);
const START_HOUR = 10;

/** The real time outside the phone. It sets the server's clock, and decides when players sleep. */
export class World {
  /** Milliseconds since 1970. */
  now = START;
  /** Milliseconds by which the phone's own clock is wrong. */
  phoneClockError = 0;

  constructor() {
    clock.wallTime = () => this.now + this.phoneClockError;
    clock.on('input', this.advanceByFrame, this);
  }

  /** Lets time pass while the game is running. */
  stepGame(seconds: number, frame = seconds): void {
    for (let left = seconds; left > 0; left -= frame) clock.runFrame(Math.min(left, frame));
  }

  /** Lets time pass while the app sleeps. */
  skipTime(seconds: number): void {
    this.now += seconds * 1000;
  }

  stopFollowingClock(): void {
    clock.offOwner(this);
  }

  /** Days since the midnight before the start, with their fraction. */
  get days(): number {
    return ((this.now - START) / HOUR + START_HOUR) / 24;
  }

  /** Hour of the day, with its fraction. */
  get hourOfDay(): number {
    return (this.days % 1) * 24;
  }

  private advanceByFrame(): void {
    this.now += clock.delta * 1000;
  }
}
