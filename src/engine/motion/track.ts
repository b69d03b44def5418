import { TOLERANCE } from '../time/tolerance';
import type { RigAnimation } from './rig';

interface Entry {
  readonly animation: RigAnimation;
  readonly loop: boolean;
  /** Seconds that must pass before the animation can start. */
  delay: number;
  /**
   * Called once: with true when the animation or its first round ends, or with false if the
   * animation is dropped before that.
   */
  settle?: ((finished: boolean) => void) | null;
}

export interface TrackListener {
  begin(animation: RigAnimation): void;
  event(name: string, animation: string): void;
  /** Called at the end of an animation, and after each round of a loop. */
  complete(animation: string): void;
}

/**
 * Plays animations one after the other. All events and ends are reported in order, however long a
 * frame is. The listener may start another animation during any of them.
 */
export class Track {
  time = 0;

  private entry: Entry | null = null;
  private readonly queue: Entry[] = [];
  private nextEvent = 0;
  private ended = false;

  constructor(private readonly listener: TrackListener) {}

  get animation(): RigAnimation | null {
    return this.entry?.animation ?? null;
  }

  /** Whether an animation is playing or waiting in the queue. */
  get isRunning(): boolean {
    return this.queue.length > 0 || (this.entry !== null && !this.ended);
  }

  play(entry: Entry): void {
    this.dropAnimations();
    this.begin(entry);
  }

  /**
   * Adds an animation to the queue. It starts when the current animation has ended and its `delay`
   * is over. A loop continues until the delay is over, and then completes its round.
   */
  enqueue(entry: Entry): void {
    this.queue.push(entry);
  }

  dropAnimations(): void {
    const dropped = [this.entry, ...this.queue.splice(0)];
    this.entry = null;
    for (const entry of dropped) if (entry) settleEntry(entry, false);
  }

  advance(delta: number): void {
    let left: number | null = delta;
    while (left !== null && this.isRunning) {
      left =
        this.entry && !this.ended ? this.advanceEntry(this.entry, left) : this.startNextIfDue(left);
    }
  }

  /**
   * Plays the current animation for at most `left` seconds. If the animation, or one round of a
   * loop, ends within this time, returns the seconds that weren't used. Returns null if it
   * continues, or if another animation has replaced it.
   */
  private advanceEntry(entry: Entry, left: number): number | null {
    const { animation, loop } = entry;
    const step = Math.max(Math.min(left, animation.duration - this.time), 0);
    this.time += step;
    const next = this.queue[0];
    if (next) next.delay -= step;

    while (this.nextEvent < animation.events.length) {
      const event = animation.events[this.nextEvent];
      if (!event || event.time > this.time + TOLERANCE) break;
      this.nextEvent++;
      this.listener.event(event.name, animation.name);
      if (this.entry !== entry) return null;
    }
    if (this.time < animation.duration - TOLERANCE) return null;

    const nextIsDue = this.queue[0] && this.queue[0].delay <= TOLERANCE;
    if (loop && animation.duration > TOLERANCE && !nextIsDue) this.rewind();
    else this.ended = true;
    settleEntry(entry, true);
    this.listener.complete(animation.name);
    return this.entry === entry ? left - step : null;
  }

  /**
   * Starts the next animation if it is due. Returns how many seconds of this frame remain for it,
   * or null if it isn't due yet.
   */
  private startNextIfDue(left: number): number | null {
    const next = this.queue[0] as Entry;
    const rest = left - Math.max(next.delay, 0);
    next.delay -= left;
    if (next.delay > TOLERANCE) return null;
    this.queue.shift();
    this.begin(next);
    return Math.max(rest, 0);
  }

  private begin(entry: Entry): void {
    this.entry = entry;
    this.ended = false;
    this.rewind();
    this.listener.begin(entry.animation);
  }

  private rewind(): void {
    this.time = 0;
    this.nextEvent = 0;
  }
}

function settleEntry(entry: Entry, finished: boolean): void {
  entry.settle?.(finished);
  entry.settle = null;
}
