import { type Point, random, registered, timers } from '../../engine';
import { LateSkeleton } from './late-skeleton';

/** Seconds between two turns of what lives in a room; in between the room is still. */
const idlePause = { shortest: 3, longest: 8 } as const;

/**
 * A group of the room where objects are built one after the other. It shows what stands there, lets
 * the next object arrive, and now and then wakes what lives there.
 */
@registered('RoomObjectParent')
export class RoomObjectParent extends LateSkeleton {
  /** In the order in which they are built. */
  objectIds: readonly string[] = [];

  /** How many of them stand; what the idle animation is named after. */
  private level = 0;
  /** Whether it shows something that ends by itself. */
  private busy = false;
  private timer = 0;

  get anchorWorldPosition(): Point {
    return (this.node.find('anchor') ?? this.node).worldPosition;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }

  playIdleAnimation(builtIds: readonly string[]): void {
    this.level = this.objectIds.reduce(
      (level, id, index) => (builtIds.includes(id) ? index + 1 : level),
      0,
    );
    this.busy = false;
    this.loopIdleAnimation();
  }

  /** Settles when it stands, or at once if nobody can see it. */
  async playUpgradeAnimation(objectId: string): Promise<void> {
    const index = this.objectIds.indexOf(objectId);
    if (index < 0) return;
    this.level = index + 1;
    await this.playOnce(`Upgrade${this.level}`);
  }

  /** The group cheers because the room is ready. `settle`: then it goes on as before. */
  async playCompleteAnimation(settle = true): Promise<void> {
    await this.playOnce('Complete', settle);
  }

  override onEnable(): void {
    this.loopIdleAnimation();
  }

  /** A skeleton that nobody sees stands still: whoever waits for its end would wait for ever. */
  override onDisable(): void {
    this.busy = false;
    timers.cancel(this.timer);
    this.skeleton.clearTrack(0);
  }

  protected override async load(): Promise<void> {
    await super.load();
    if (this.isValid) this.loopIdleAnimation();
  }

  private async playOnce(name: string, settle = true): Promise<void> {
    if (!this.acting || !this.skeleton.data) return;
    this.busy = true;
    timers.cancel(this.timer);
    const finished = await this.skeleton.playOnce(name);
    if (!finished || !this.isValid) return;
    this.busy = !settle;
    this.loopIdleAnimation();
  }

  /** Plays the idle animation once; if it moves, again after a while. */
  private loopIdleAnimation(): void {
    timers.cancel(this.timer);
    const { data } = this.skeleton;
    if (!data || !this.acting || this.busy) return;
    const name = this.level ? `NormalIdle${this.level}` : 'UnbuildIdle';
    this.skeleton.play(0, name);
    const duration = data.animations.get(name)?.duration ?? 0;
    if (duration === 0) return;
    const pause = idlePause.shortest + random.next() * (idlePause.longest - idlePause.shortest);
    this.timer = timers.delay(duration + pause, () => this.loopIdleAnimation());
  }
}
