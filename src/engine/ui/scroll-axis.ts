/**
 * Moves a list along one axis: under a finger, gliding on by itself, and back from beyond its ends.
 * `offset` goes from 0, the beginning of the content, to `max`. All formulas are exact for any
 * length of time, so a list feels the same at every frame rate.
 */
export class ScrollAxis {
  offset = 0;
  max = 0;
  /** Length of the window through which the content is seen. */
  span = 1;
  /** Whether there are no ends, as in a carousel. */
  endless = false;

  /** Units a second, whether a finger moves the content or it glides by itself. */
  speed = 0;

  private state: 'rest' | 'held' | 'free' | 'travel' = 'rest';
  /**
   * The offset to which the finger has pulled. Beyond the ends, the content only follows a part of
   * the way.
   */
  private pull = 0;
  private from = 0;
  private to = 0;
  private seconds = 0;
  private elapsed = 0;
  /**
   * Whether the content was at rest before `moveTo`. Then it gathers speed first, instead of moving
   * at full speed from one frame to the next.
   */
  private isFromRest = false;

  /** Whether the content neither moves nor is held by a finger. */
  get isAtRest(): boolean {
    return this.state === 'rest';
  }

  /**
   * Whether the content glides so fast that a touch is probably meant to stop it, and not to tap on
   * something.
   */
  get isMovingFast(): boolean {
    return this.state !== 'held' && Math.abs(this.speed) > TAP_SPEED;
  }

  get isHeld(): boolean {
    return this.state === 'held';
  }

  /** Distance of the content beyond its beginning (negative) or its end (positive). */
  get overshoot(): number {
    return this.offset - this.clamp(this.offset);
  }

  hold(): void {
    this.state = 'held';
    this.speed = 0;
    const beyond = this.overshoot;
    this.pull = this.offset - beyond + undoRubberBand(beyond, this.span);
  }

  /** `secondsTaken` is the time that the finger took for this distance. */
  drag(distance: number, secondsTaken: number): void {
    if (this.state !== 'held') this.hold();
    this.updateSpeed(distance, secondsTaken);
    this.pull += distance;
    const nearest = this.clamp(this.pull);
    this.offset = nearest + rubberBand(this.pull - nearest, this.span);
  }

  /**
   * Called when the finger lets go of the list, after it has stood still for `restedSeconds`. After
   * a long enough rest, the list doesn't glide on, because the player wants it to stay there.
   */
  release(restedSeconds: number): void {
    if (this.state !== 'held') return;
    if (restedSeconds > PAUSE || Math.abs(this.speed) < REST_SPEED) this.speed = 0;
    this.state = 'free';
  }

  /** Scrolls to an offset within this many seconds, or at once if `seconds` is 0. */
  moveTo(to: number, seconds = 0): void {
    this.speed = 0;
    if (seconds <= 0) {
      this.offset = to;
      this.state = 'rest';
      return;
    }
    this.isFromRest = this.isAtRest;
    this.from = this.offset;
    this.to = to;
    this.seconds = seconds;
    this.elapsed = 0;
    this.state = 'travel';
  }

  /** The offset to which `moveTo` is still moving, or else the current one. */
  get goal(): number {
    return this.state === 'travel' ? this.to : this.offset;
  }

  stop(): void {
    this.speed = 0;
    this.state = 'rest';
  }

  step(seconds: number): void {
    if (seconds <= 0) return;
    if (this.state === 'travel') this.stepTowardsGoal(seconds);
    else if (this.state === 'free') {
      if (this.overshoot === 0) this.glideAndSlowDown(seconds);
      else this.springBack(seconds);
    }
  }

  clamp(offset: number): number {
    return this.endless ? offset : Math.min(Math.max(offset, 0), this.max);
  }

  /** Calculates the finger's speed over about the last twentieth of a second. */
  private updateSpeed(distance: number, seconds: number): void {
    // `seconds` may include a time in which the finger rested. The movement itself has then taken
    // at most `PAUSE`.
    const way = Math.min(Math.max(seconds, 0.001), PAUSE);
    this.speed *= Math.exp(-seconds * 20);
    this.speed += (distance / way) * (1 - Math.exp(-way * 20));
  }

  private stepTowardsGoal(seconds: number): void {
    // The content may have become shorter during the movement.
    this.to = this.clamp(this.to);
    this.elapsed += seconds;
    const time = Math.min(this.elapsed / this.seconds, 1);
    const left = 1 - (this.isFromRest ? time * time * (2 - time) : time);
    this.offset = this.to + (this.from - this.to) * left ** 3;
    if (left < 1e-6) {
      this.offset = this.to;
      this.stop();
    }
  }

  /**
   * Lets the content glide and slow down. If it reaches an end before the frame is over, it runs
   * beyond the end and springs back during the rest of the frame.
   */
  private glideAndSlowDown(seconds: number): void {
    const end = this.speed > 0 ? this.max : 0;
    const loss = FRICTION * (this.endless ? Infinity : Math.abs(end - this.offset));
    const speed = Math.abs(this.speed);
    const slowed = speed * Math.exp(-FRICTION * seconds);
    if (loss < speed - slowed) {
      const needed = Math.log(speed / (speed - loss)) / FRICTION;
      this.speed = Math.sign(this.speed) * (speed - loss);
      this.offset = end;
      this.springBack(seconds - needed);
      return;
    }
    this.offset += (Math.sign(this.speed) * (speed - slowed)) / FRICTION;
    this.speed = Math.sign(this.speed) * slowed;
    if (slowed < REST_SPEED) this.stop();
  }

  /**
   * Moves the content back to its end like a critically damped spring, which doesn't swing. If the
   * content arrives with some speed left before the frame is over, it glides during the rest of the
   * frame.
   */
  private springBack(seconds: number): void {
    const { overshoot } = this;
    const end = this.clamp(this.offset);
    const pace = this.speed + SPRING * overshoot;
    // Usually, the content slows down and comes to rest at its end. But if it was flicked back, it
    // reaches the end with some speed left, and continues from there.
    const needed = overshoot * pace < 0 ? -overshoot / pace : Infinity;
    const used = Math.min(needed, seconds);
    const fading = Math.exp(-SPRING * used);
    const left = (overshoot + pace * used) * fading;
    this.speed = (this.speed - SPRING * pace * used) * fading;
    const isBack = needed < seconds;
    const isAtRest = Math.abs(left) < 0.5 && Math.abs(this.speed) < REST_SPEED;
    this.offset = isBack || isAtRest ? end : end + left;
    if (isBack) this.glideAndSlowDown(seconds - needed);
    else if (isAtRest) this.stop();
  }
}

/** In each second, the speed is divided by e to the power of this number. */
const FRICTION = 2.4;
const SPRING = 14;
/** Speed in units per second below which a movement ends, because nobody can see it. */
const REST_SPEED = 12;
const TAP_SPEED = 120;
/**
 * Seconds without a movement after which the finger counts as resting. A moving finger is reported
 * more often than this, even between two frames.
 */
const PAUSE = 0.07;

/**
 * Converts the distance that a finger pulls beyond an end to the distance that the content follows.
 * That is always less than a whole window.
 */
const rubberBand = (pull: number, span: number): number =>
  (Math.sign(pull) * span * STIFFNESS * Math.abs(pull)) / (span + STIFFNESS * Math.abs(pull));

const undoRubberBand = (shown: number, span: number): number =>
  (Math.sign(shown) * span * Math.abs(shown)) / (STIFFNESS * Math.max(span - Math.abs(shown), 1));

const STIFFNESS = 0.5;
