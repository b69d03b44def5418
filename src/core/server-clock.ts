import { clock } from '../engine';

/**
 * Milliseconds in the background after which the clock may be late, because the phone may have
 * slept.
 */
const LONG_ABSENCE = 60_000;

/**
 * The server's time. Only replies set it; between them it advances in real time. Many phones stop
 * counting while they sleep, so after a long absence the clock may be late until the next reply.
 */
export class ServerClock {
  /** Milliseconds since 1970 at the current frame. Counts from 0 until the server's first reply. */
  time = 0;

  /** Real seconds that have passed until the current frame. Replies don't change them. */
  private secondsRun = 0;
  /**
   * How many seconds of the current frame had passed when the clock was last set. The next frame
   * must not add them again.
   */
  private secondsBeforeSet = 0;
  /**
   * When the app went into the background, by the device's clock, in milliseconds. Null while it is
   * in the foreground.
   */
  private leftAt: number | null = null;
  private isWaitingForReply = false;
  /** How often the app has come back from the background. */
  private wakeUps = 0;

  /** The server's time in whole seconds since 1970. */
  get timestamp(): number {
    return Math.floor(this.time / 1000);
  }

  /** Whether the phone may have slept since the server's last reply. */
  get mayBeLate(): boolean {
    return this.leftAt !== null || this.isWaitingForReply;
  }

  /**
   * The current time in milliseconds since 1970. Unlike `time`, it also advances between two
   * frames.
   */
  private get preciseTime(): number {
    return this.time + Math.max(clock.secondsSinceFrame - this.secondsBeforeSet, 0) * 1000;
  }

  /**
   * Returns a function that measures the seconds since this call. It returns `Infinity` if the app
   * has been in the background since, because nobody knows how long that was.
   */
  startStopwatch(): () => number {
    const seconds = () => this.secondsRun + clock.secondsSinceFrame;
    const [start, { wakeUps }] = [seconds(), this];
    return () => (wakeUps === this.wakeUps ? seconds() - start : Infinity);
  }

  /**
   * Corrects the clock by the time in a server's reply. A reply can be slow, so its time may be as
   * old as the request. A clock that is ahead by no more than that may be right, and isn't changed.
   * Otherwise, each slow reply would set it back.
   */
  correctByReplyTime(seconds: number, secondsSinceRequest: number): void {
    const ahead = this.preciseTime / 1000 - seconds;
    if (ahead < 0 || ahead >= 1 + secondsSinceRequest) this.setTime(seconds);
    // `Infinity` means that the app was in the background after the request was sent. Such a reply
    // doesn't tell how long the app was away.
    if (secondsSinceRequest < Infinity) this.isWaitingForReply = false;
  }

  setTime(seconds: number): void {
    this.time = seconds * 1000;
    this.secondsBeforeSet = clock.secondsSinceFrame;
  }

  noteAppLeft(): void {
    this.leftAt ??= clock.wallTime();
  }

  noteAppReturned(): void {
    // The device's clock may have been set back meanwhile, so a negative duration counts as long,
    // too.
    const away = Math.abs(clock.wallTime() - (this.leftAt ?? clock.wallTime()));
    if (away >= LONG_ABSENCE) this.isWaitingForReply = true;
    this.leftAt = null;
    this.wakeUps++;
  }

  /** Advances by one frame. Returns the real milliseconds that it took. */
  advanceAndGetElapsed(): number {
    const elapsed = Math.max(clock.realDelta - this.secondsBeforeSet, 0) * 1000;
    this.secondsBeforeSet = 0;
    this.secondsRun += clock.realDelta;
    this.time += elapsed;
    return elapsed;
  }
}
