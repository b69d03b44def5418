import {
  Component,
  type Point,
  type Rig,
  random,
  registered,
  Skeleton,
  timers,
} from '../../engine';

/** Whoever keeps the skeletons of a room while it is shown. */
export interface SkeletonSource {
  loadRoomObjectSkeletonData(path: string): Promise<Rig>;
}

/** Seconds between two turns of what lives in a room; in between the room is still. */
const rest = { shortest: 3, longest: 8 } as const;

/**
 * A group of the room where objects are built one after the other. It shows what stands there, lets
 * the next object arrive, and now and then wakes what lives there.
 */
@registered('RoomObjectParent')
export class RoomObjectParent extends Component {
  /** In the order in which they are built. */
  objectIds: readonly string[] = [];
  spinePath = '';
  loader: SkeletonSource | null = null;

  /** How many of them stand; what the idle animation is named after. */
  private level = 0;
  private loading: Promise<void> | null = null;
  /** Whether it shows something that ends by itself. */
  private busy = false;
  private timer = 0;
  private own: Skeleton | null = null;

  get anchorWorldPosition(): Point {
    return (this.node.find('anchor') ?? this.node).worldPosition;
  }

  get isLoaded(): boolean {
    return this.skeleton.data !== null;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }

  /** Fails if the skeleton can't be loaded; the next call retries. */
  loadSpineResource(): Promise<void> {
    this.loading ??= this.load().catch((error: unknown) => {
      this.loading = null;
      throw error;
    });
    return this.loading;
  }

  playIdleAnimation(builtIds: readonly string[]): void {
    this.level = this.objectIds.reduce(
      (level, id, index) => (builtIds.includes(id) ? index + 1 : level),
      0,
    );
    this.busy = false;
    this.live();
  }

  /** Settles when it stands, or at once if nobody can see it. */
  async playUpgradeAnimation(objectId: string): Promise<void> {
    const index = this.objectIds.indexOf(objectId);
    if (index < 0) return;
    this.level = index + 1;
    await this.show(`Upgrade${this.level}`);
  }

  /** The group cheers because the room is ready. `settle`: then it goes on as before. */
  async playCompleteAnimation(settle = true): Promise<void> {
    await this.show('Complete', settle);
  }

  override onEnable(): void {
    this.live();
  }

  /** A skeleton that nobody sees stands still: whoever waits for its end would wait for ever. */
  override onDisable(): void {
    this.busy = false;
    timers.cancel(this.timer);
    this.skeleton.clearTrack(0);
  }

  /** It is asked for while the node is taken apart, too. */
  private get skeleton(): Skeleton {
    this.own ??= this.node.component(Skeleton);
    return this.own;
  }

  private async load(): Promise<void> {
    if (!this.loader) throw new Error(`"${this.node.name}" has no loader for ${this.spinePath}.`);
    const rig = await this.loader.loadRoomObjectSkeletonData(this.spinePath);
    if (!this.isValid) return;
    this.skeleton.data = rig;
    this.live();
  }

  private async show(name: string, settle = true): Promise<void> {
    if (!this.acting || !this.skeleton.data) return;
    this.busy = true;
    timers.cancel(this.timer);
    const finished = await this.skeleton.playOnce(name);
    if (!finished || !this.isValid) return;
    this.busy = !settle;
    this.live();
  }

  /** Plays the idle animation once; if it moves, again after a while. */
  private live(): void {
    timers.cancel(this.timer);
    const { data } = this.skeleton;
    if (!data || !this.acting || this.busy) return;
    const name = this.level ? `NormalIdle${this.level}` : 'UnbuildIdle';
    this.skeleton.play(0, name);
    const duration = data.animations.get(name)?.duration ?? 0;
    if (duration === 0) return;
    const pause = rest.shortest + random.next() * (rest.longest - rest.shortest);
    this.timer = timers.delay(duration + pause, () => this.live());
  }
}
