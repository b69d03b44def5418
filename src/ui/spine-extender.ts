import { Component, registered, Skeleton, timers } from '../engine';

export interface PlayOptions {
  readonly animationName: string;
  /** Stands still at this event of the animation. */
  readonly eventName?: string;
  /** Loops afterwards. */
  readonly idleAnimation?: string;
  /** From the beginning, also when it plays already. */
  readonly force?: boolean;
  readonly loop?: boolean;
  /** At the event, or at each end of the animation, until something else is played. */
  readonly completeFn?: () => void;
}

/** Plays the skeleton beside it up to a state: an event, an end, a still pose. */
@registered('SpineExtender')
export class SpineExtender extends Component {
  get spine(): Skeleton {
    return this.node.component(Skeleton);
  }

  isPlayingAnimation(name: string): boolean {
    return this.spine.animation === name;
  }

  playAnimationToState(options: PlayOptions): void {
    const { animationName, eventName, idleAnimation, completeFn } = options;
    const { spine } = this;
    spine.events.offOwner(this);
    if (options.force || !this.isPlayingAnimation(animationName)) {
      spine.play(0, animationName, options.loop);
    }
    spine.paused = false;
    if (eventName) {
      const stop = (name: string) => {
        if (name !== eventName) return;
        spine.events.offOwner(this);
        spine.paused = true;
        completeFn?.();
      };
      spine.events.on('event', stop, this);
      return;
    }
    const complete = (name: string) => {
      if (name === animationName) completeFn?.();
    };
    spine.events.on('complete', complete, this);
    if (idleAnimation) spine.queue(0, idleAnimation, true);
  }

  /** The still pose of the animation at one of its events; nothing when it has no such event. */
  setToState(animationName: string, eventName: string): void {
    const time = this.timeOf(animationName, eventName);
    if (time !== null) this.stand(animationName, time);
  }

  setToAnimationStartPose(animationName: string): void {
    this.stand(animationName, 0);
  }

  /** From the beginning when it has no such event. */
  playAnimationFromEvent(animationName: string, eventName: string): void {
    this.stand(animationName, this.timeOf(animationName, eventName) ?? 0);
    this.spine.paused = false;
  }

  pause(): void {
    this.spine.paused = true;
  }

  resume(delay = 0): void {
    if (delay <= 0) this.spine.paused = false;
    else timers.delay(delay, () => this.isValid && this.resume());
  }

  override onDestroy(): void {
    this.node.getComponent(Skeleton)?.events.offOwner(this);
  }

  private stand(animationName: string, time: number): void {
    const { spine } = this;
    spine.toSetupPose();
    spine.play(0, animationName);
    spine.applyAt(time);
    spine.paused = true;
  }

  private timeOf(animationName: string, eventName: string): number | null {
    const events = this.spine.data?.animations.get(animationName)?.events ?? [];
    return events.find(({ name }) => name === eventName)?.time ?? null;
  }
}
