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
  /** An animation has come to one of its own events. */
  event: [name: string, animation: string];
  /** An animation has come to its end, or to the end of a round. */
  complete: [animation: string];
}

/**
 * Shows a skeleton and plays its animations while its node is active. Ends are always told: an
 * animation that isn't there, or any without data, ends in the next frame.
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
  /** Ends what plays. */
  set data(rig: Rig | null) {
    if (rig === this.data || !this.isValid) return;
    this.animator.clearTracks();
    this.animator = this.createAnimator(rig ?? nothing);
    this.figure.destroy();
    this.figure = new Figure(this.animator.rig, this.display);
    if (rig && this.looped) this.play(0, this.looped, true);
    this.apply();
  }

  /** What it lacks comes from the skin "default". */
  get skin(): string {
    return this.clothes;
  }
  set skin(name: string) {
    if (name === this.clothes) return;
    this.clothes = name;
    this.apply();
  }

  /** What the lowest track plays. Setting it loops it, now and whenever there is new data. */
  get animation(): string {
    return this.animator.track(0).animation?.name ?? '';
  }
  set animation(name: string) {
    this.looped = name;
    if (name && this.data) this.play(0, name, true);
  }

  // ---- playing ----

  /** Takes the place of all that the track plays and waits to play. */
  play(track: number, name: string, loop = false): void {
    this.startAnimation(track, name, loop);
  }

  /**
   * Plays it after what the track plays now, a loop to the end of its round, and not before `delay`
   * seconds have passed.
   */
  queue(track: number, name: string, loop = false, delay = 0): void {
    if (!this.isValid) return;
    this.animator.track(track).add({ animation: this.findAnimation(name), loop, delay });
  }

  /**
   * Plays it once on the lowest track, then loops `idle` if there is one. Settles in any case: false
   * if something else took its place before its end.
   */
  playOnce(name: string, idle = ''): Promise<boolean> {
    return new Promise((resolve) => {
      if (!this.isValid) return resolve(false);
      this.startAnimation(0, name, false, lifetime.bind(resolve));
      if (idle) this.queue(0, idle, true);
    });
  }

  /** Leaves the pose, but for what other tracks move on. */
  clearTrack(track: number): void {
    this.animator.clearTrack(track);
  }

  /** The pose without any animation, until one goes on. */
  resetPose(): void {
    this.animator.resetPose();
    this.apply();
  }

  /** Whether one of its pictures is at that point of the node's space. */
  containsPoint(x: number, y: number): boolean {
    return this.isValid && this.figure.containsPoint(x, -y);
  }

  // ---- life ----

  override update(delta: number): void {
    this.animator.advance(delta);
  }

  override lateUpdate(): void {
    if (!this.animator.updatePose()) return;
    // A breath moves less than a pixel in most frames, and is no reason to draw a resting screen.
    if (this.showPose() || !framePace.isResting) this.node.markChanged();
  }

  override dispose(): void {
    if (!this.isValid) return;
    this.figure.destroy();
    super.dispose();
    this.animator.clearTracks();
    this.events.removeAllListeners();
  }

  protected override redraw(): void {
    this.showPose();
  }

  private showPose(): boolean {
    const { pose, pictures } = this.animator;
    return this.figure.show(pose, pictures, this.clothes, this.grey);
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
      .play({ animation: this.findAnimation(name), loop, delay: 0, settle });
  }

  private findAnimation(name: string): RigAnimation {
    const { animator } = this;
    const found = animator.rig.animations.get(name);
    if (found) return found;
    const lack = this.data ? `Skeleton "${this.data.name}" has no` : 'There is no skeleton for';
    faults.report(new Error(`${lack} animation "${name}".`), `"${this.node?.name}"`);
    // Whoever waits for its end must hear of it, also while the node is off.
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

/** What a skeleton shows that has no data. */
const nothing = new Rig('', { bones: [], skins: {}, animations: {} }, () => null);
