/**
 * How a list moves along one axis: under the finger, on by itself, and back from beyond its ends.
 * `offset` runs from 0, the beginning of the content, to `max`. All laws are exact in time, so a
 * list feels the same at any frame rate.
 */
export class ScrollAxis {
  offset = 0;
  max = 0;
  /** Length of the window that the content is seen through. */
  span = 1;
  /** It has no ends, as the pages of a carousel. */
  endless = false;

  /** Units a second, by the finger or by itself. */
  speed = 0;

  private state: 'rest' | 'held' | 'free' | 'travel' = 'rest';
  /** Where the finger would have the content; beyond the ends the content lags behind it. */
  private pull = 0;
  private from = 0;
  private to = 0;
  private seconds = 0;
  private elapsed = 0;
  /** It gathers speed first, instead of being on its way at full speed from one frame to the next. */
  private isFromRest = false;

  get isMoving(): boolean {
    return this.state !== 'rest';
  }

  /** Whether it glides so fast that a finger means to stop it, not to tap on something. */
  get isMovingFast(): boolean {
    return this.state !== 'held' && Math.abs(this.speed) > TAP_SPEED;
  }

  get isHeld(): boolean {
    return this.state === 'held';
  }

  /** How far it stands beyond its beginning (negative) or its end (positive). */
  get overshoot(): number {
    return this.offset - this.clamp(this.offset);
  }

  hold(): void {
    this.state = 'held';
    this.speed = 0;
    const beyond = this.overshoot;
    this.pull = this.offset - beyond + undoRubberBand(beyond, this.span);
  }

  /** `seconds`: what the finger took for it. */
  drag(distance: number, seconds: number): void {
    if (this.state !== 'held') this.hold();
    this.updateSpeed(distance, seconds);
    this.pull += distance;
    const nearest = this.clamp(this.pull);
    this.offset = nearest + rubberBand(this.pull - nearest, this.span);
  }

  /** `rested`: for how many seconds the finger had stood still. Who holds a list still wants it to stay there. */
  release(restedSeconds: number): void {
    if (this.state !== 'held') return;
    if (restedSeconds > PAUSE || Math.abs(this.speed) < REST_SPEED) this.speed = 0;
    this.state = 'free';
  }

  /** Goes to an offset in that time, at once without one. */
  moveTo(to: number, seconds = 0): void {
    this.speed = 0;
    if (seconds <= 0) {
      this.offset = to;
      this.state = 'rest';
      return;
    }
    this.isFromRest = !this.isMoving;
    this.from = this.offset;
    this.to = to;
    this.seconds = seconds;
    this.elapsed = 0;
    this.state = 'travel';
  }

  /** Where it is on its way to by `travel`, else where it stands. */
  get goal(): number {
    return this.state === 'travel' ? this.to : this.offset;
  }

  stop(): void {
    this.speed = 0;
    this.state = 'rest';
  }

  step(delta: number): void {
    if (delta <= 0) return;
    if (this.state === 'travel') this.stepTowardsGoal(delta);
    else if (this.state === 'free') this.glide(delta);
  }

  clamp(offset: number): number {
    return this.endless ? offset : Math.min(Math.max(offset, 0), this.max);
  }

  /** The finger's speed over about the last twentieth of a second. */
  private updateSpeed(distance: number, seconds: number): void {
    // After a rest it set off again only now.
    const way = Math.min(Math.max(seconds, 0.001), PAUSE);
    this.speed *= Math.exp(-seconds * 20);
    this.speed += (distance / way) * (1 - Math.exp(-way * 20));
  }

  private stepTowardsGoal(delta: number): void {
    // The content may have got shorter on the way.
    this.to = this.clamp(this.to);
    this.elapsed += delta;
    const time = Math.min(this.elapsed / this.seconds, 1);
    const left = 1 - (this.isFromRest ? time * time * (2 - time) : time);
    this.offset = this.to + (this.from - this.to) * left ** 3;
    if (left < 1e-6) {
      this.offset = this.to;
      this.stop();
    }
  }

  /** A frame can begin on the content and end beyond it, or the other way round. */
  private glide(delta: number): void {
    let left = delta;
    while (left > 0 && this.state === 'free') {
      left = this.overshoot === 0 ? this.slide(left) : this.springBack(left);
    }
  }

  /** Gives back the time that is left at an end. */
  private slide(delta: number): number {
    const end = this.speed > 0 ? this.max : 0;
    const loss = FRICTION * (this.endless ? Infinity : Math.abs(end - this.offset));
    const speed = Math.abs(this.speed);
    const slowed = speed * Math.exp(-FRICTION * delta);
    if (loss < speed - slowed) {
      const needed = Math.log(speed / (speed - loss)) / FRICTION;
      this.speed = Math.sign(this.speed) * (speed - loss);
      this.offset = end;
      return this.springBack(delta - needed);
    }
    this.offset += (Math.sign(this.speed) * (speed - slowed)) / FRICTION;
    this.speed = Math.sign(this.speed) * slowed;
    if (slowed < REST_SPEED) this.stop();
    return 0;
  }

  /** A critically damped spring, without a swing. Gives back the time that is left back at the end. */
  private springBack(delta: number): number {
    const { overshoot: beyond } = this;
    const end = this.clamp(this.offset);
    const pace = this.speed + SPRING * beyond;
    // Only a flick towards the content gets there, and goes on.
    const needed = beyond * pace < 0 ? -beyond / pace : Infinity;
    const seconds = Math.min(needed, delta);
    const fading = Math.exp(-SPRING * seconds);
    const left = (beyond + pace * seconds) * fading;
    this.speed = (this.speed - SPRING * pace * seconds) * fading;
    const isBack = needed < delta;
    const isAtRest = Math.abs(left) < 0.5 && Math.abs(this.speed) < REST_SPEED;
    this.offset = isBack || isAtRest ? end : end + left;
    if (isBack) return delta - needed;
    if (isAtRest) this.stop();
    return 0;
  }
}

/** Share of the speed that is lost in a second, as a power of e. */
const FRICTION = 2.4;
const SPRING = 14;
/** Units a second below which nobody sees it move. */
const REST_SPEED = 12;
const TAP_SPEED = 120;
/** Seconds without a touch after which the finger has rested; between two frames it is heard of sooner. */
const PAUSE = 0.07;

/** What the finger pulls beyond an end, and what the content gives in: never a whole window. */
const rubberBand = (pull: number, span: number): number =>
  (Math.sign(pull) * span * STIFFNESS * Math.abs(pull)) / (span + STIFFNESS * Math.abs(pull));

const undoRubberBand = (shown: number, span: number): number =>
  (Math.sign(shown) * span * Math.abs(shown)) / (STIFFNESS * Math.max(span - Math.abs(shown), 1));

const STIFFNESS = 0.5;
