import { Container } from 'pixi.js';
import { Emitter } from '../base/emitter';
import { faults } from '../base/errors';
import { Renderer } from '../draw/renderer';
import { registered } from '../scene/registry';
import { framePace } from '../time/frame-pace';
import { lifetime } from '../time/lifetime';
import { timers } from '../time/timers';
import { Animator } from './animator';
import { Figure } from './figure';
import { Rig, type RigAnimation } from './rig';

interface SkeletonEvents {
  /** Emitted when an animation reaches one of the events in its data. */
  event: [name: string, animation: string];
  /** Emitted at the end of an animation, and after each round of a loop. */
  complete: [animation: string];
}

/**
 * Shows a skeleton and plays its animations while its node is active. An animation that doesn't
 * exist, and any animation while `data` is null, ends in the next frame and also sends `complete`,
 * so that nobody waits for that event in vain.
 */
@registered('Skeleton')
export class Skeleton extends Renderer {
  readonly events = new Emitter<SkeletonEvents>();

  protected readonly display = new Container();
  private animator = this.createAnimator(nothing);
  private figure = new Figure(nothing, this.display);
  private clothes = 'default';
  private looped = '';

  get data(): Rig | null {
    return this.animator.rig === nothing ? null : this.animator.rig;
  }
  /**
   * Setting new data ends all animations. If it isn't null, the animation that was set with
   * `animation` starts again.
   */
  set data(rig: Rig | null) {
    if (rig === this.data || !this.isValid) return;
    this.animator.clearTracks();
    this.animator = this.createAnimator(rig ?? nothing);
    this.figure.destroy();
    this.figure = new Figure(this.animator.rig, this.display);
    if (rig && this.looped) this.play(0, this.looped, true);
    this.refresh();
  }

  /** Name of the skin. Pictures that it lacks come from the skin "default". */
  get skin(): string {
    return this.clothes;
  }
  set skin(name: string) {
    if (name === this.clothes) return;
    this.clothes = name;
    this.refresh();
  }

  /**
   * Name of the animation on the lowest track. A newly set animation plays in a loop, and starts
   * again whenever `data` changes.
   */
  get animation(): string {
    return this.animator.track(0).animation?.name ?? '';
  }
  set animation(name: string) {
    this.looped = name;
    if (name && this.data) this.play(0, name, true);
  }

  // ---- playing ----

  /** Replaces the track's current animation and everything in its queue. */
  play(track: number, name: string, loop = false): void {
    this.startAnimation(track, name, loop);
  }

  /**
   * Plays an animation after the track's current one. If the current one is a loop, its round is
   * completed first. The new animation starts after `delay` seconds at the earliest.
   */
  queue(track: number, name: string, loop = false, delay = 0): void {
    if (!this.isValid) return;
    this.animator.track(track).enqueue({ animation: this.findAnimationOrEmpty(name), loop, delay });
  }

  /**
   * Plays an animation once on the lowest track, then loops `idle` if a name is given. The promise
   * always resolves: to false if the animation was replaced or the skeleton destroyed before the
   * end.
   */
  playOnce(name: string, idle = ''): Promise<boolean> {
    return new Promise((resolve) => {
      if (!this.isValid) return resolve(false);
      this.startAnimation(0, name, false, lifetime.bind(resolve));
      if (idle) this.queue(0, idle, true);
    });
  }

  /**
   * Ends the animations of one track. If other tracks still play animations, these alone determine
   * the pose. Otherwise, the pose stays as it is.
   */
  clearTrack(track: number): void {
    this.animator.clearTrack(track);
  }

  /** Shows the skeleton as it is without any animation, until an animation moves it again. */
  resetPose(): void {
    this.animator.resetPose();
    this.refresh();
  }

  /** Whether a visible picture of the skeleton is at this point of the node's space. */
  containsPoint(x: number, y: number): boolean {
    return this.isValid && this.figure.containsPoint(x, -y);
  }

  // ---- life ----

  override update(delta: number): void {
    this.animator.advance(delta);
  }

  override lateUpdate(): void {
    if (!this.animator.updatePose()) return;
    // In most frames, an idle movement such as breathing changes less than a pixel. A resting
    // screen isn't drawn again for that.
    if (this.showPoseAndCheckChange() || !framePace.isResting) this.node.markChanged();
  }

  override dispose(): void {
    if (!this.isValid) return;
    this.figure.destroy();
    super.dispose();
    this.animator.clearTracks();
    this.events.removeAllListeners();
  }

  protected override redraw(): void {
    this.showPoseAndCheckChange();
  }

  private showPoseAndCheckChange(): boolean {
    const { pose, pictures } = this.animator;
    return this.figure.showPoseAndCheckChange(pose, pictures, this.clothes, this.grey);
  }

  private startAnimation(
    track: number,
    name: string,
    loop: boolean,
    settle?: (finished: boolean) => void,
  ): void {
    if (!this.isValid) return;
    this.animator
      .track(track)
      .play({ animation: this.findAnimationOrEmpty(name), loop, delay: 0, settle });
  }

  private findAnimationOrEmpty(name: string): RigAnimation {
    const { animator } = this;
    const found = animator.rig.animations.get(name);
    if (found) return found;
    const lack = this.data ? `Skeleton "${this.data.name}" has no` : 'There is no skeleton for';
    faults.report(new Error(`${lack} animation "${name}".`), `"${this.node?.name}"`);
    // The end must be reported even while the node is inactive, because other code may wait for it.
    timers.nextFrame(() => animator.advance(0));
    return { name, duration: 0, mix: 0, timelines: [], pictures: [], events: [] };
  }

  private createAnimator(rig: Rig): Animator {
    return new Animator(rig, {
      event: (name, animation) => this.events.emit('event', name, animation),
      complete: (animation) => this.events.emit('complete', animation),
    });
  }
}

/** Used in place of a rig while a skeleton has no data. */
const nothing = new Rig('', { bones: [], skins: {}, animations: {} }, () => null);
