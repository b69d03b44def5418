import { type Point, type Rect, random, registered, timers } from '../../engine';
import { LateSkeleton } from './late-skeleton';

/**
 * Shortest and longest pause in seconds between two idle animations of a group. Meanwhile the group
 * stands still.
 */
const idlePause = { shortest: 3, longest: 8 } as const;

/**
 * A group of a room in which objects are built one after the other. It shows the newest object,
 * plays the animation in which the next one appears, and moves a little from time to time.
 */
@registered('RoomObjectParent')
export class RoomObjectParent extends LateSkeleton {
  /** Ids of the group's objects, in the order in which they are built. */
  objectIds: readonly string[] = [];
  /** Where each of these objects appears, in relation to the group's node. */
  places: readonly Rect[] = [];

  /**
   * Number of the newest built object, from 1; 0 if none is built. The animations have this number
   * in their names.
   */
  private level = 0;
  /** Whether an animation plays that must not be replaced by the idle animation. */
  private busy = false;
  private timer = 0;

  get anchorWorldPosition(): Point {
    return (this.node.find('anchor') ?? this.node).worldPosition;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }

  /** Returns where an object appears, in the space of the group's parent. */
  placeOf(objectId: string): Rect | undefined {
    const place = this.places[this.objectIds.indexOf(objectId)];
    return place && { ...place, x: this.node.x + place.x, y: this.node.y + place.y };
  }

  playIdleAnimation(builtIds: readonly string[]): void {
    this.level = this.objectIds.reduce(
      (level, id, index) => (builtIds.includes(id) ? index + 1 : level),
      0,
    );
    this.busy = false;
    this.loopIdleAnimation();
  }

  /**
   * Plays the animation in which the object appears. Smoke must hide its place until `onLanded` is
   * called. Resolves when the animation ends, or at once if this group of objects isn't visible.
   */
  async playUpgradeAnimation(objectId: string, onLanded = () => {}): Promise<void> {
    const index = this.objectIds.indexOf(objectId);
    if (index < 0) return;
    this.level = index + 1;
    const { events } = this.skeleton;
    events.on('event', onLanded, this);
    await this.playOnce(`Upgrade${this.level}`);
    events.off('event', onLanded, this);
  }

  /** Plays the animation with which the visible object celebrates that the room is finished. */
  async playCompleteAnimation(thenIdle = true): Promise<void> {
    await this.playOnce('Complete', thenIdle);
  }

  override onEnable(): void {
    this.loopIdleAnimation();
  }

  /**
   * A hidden skeleton doesn't move, so its animation would never end. Stopping it lets everybody
   * who waits for the end continue.
   */
  override onDisable(): void {
    this.busy = false;
    timers.cancel(this.timer);
    this.skeleton.clearTrack(0);
  }

  protected override async load(): Promise<void> {
    await super.load();
    if (this.isValid) this.loopIdleAnimation();
  }

  private async playOnce(name: string, thenIdle = true): Promise<void> {
    if (!this.isRunning || !this.skeleton.data) return;
    this.busy = true;
    timers.cancel(this.timer);
    const finished = await this.skeleton.playOnce(name);
    if (!finished || !this.isValid) return;
    this.busy = !thenIdle;
    this.loopIdleAnimation();
  }

  /** Plays the idle animation once. If it moves, plays it again after a random pause. */
  private loopIdleAnimation(): void {
    timers.cancel(this.timer);
    const { data } = this.skeleton;
    if (!data || !this.isRunning || this.busy) return;
    const name = this.level ? `NormalIdle${this.level}` : 'UnbuildIdle';
    this.skeleton.play(0, name);
    const duration = data.animations.get(name)?.duration ?? 0;
    if (duration === 0) return;
    const pause = idlePause.shortest + random.next() * (idlePause.longest - idlePause.shortest);
    this.timer = timers.delay(duration + pause, () => this.loopIdleAnimation());
  }
}
