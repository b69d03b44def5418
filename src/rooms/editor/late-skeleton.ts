import {
  Component,
  type Point,
  type Rig,
  registered,
  Skeleton,
  type Tween,
  tween,
} from '../../engine';

/** Whoever keeps the skeletons of a room while it is shown. */
export interface SkeletonSource {
  loadRoomObjectSkeletonData(path: string): Promise<Rig>;
}

/** A skeleton that comes when the room is there already: no room waits for what stands in it. */
@registered('LateSkeleton')
export class LateSkeleton extends Component {
  spinePath = '';
  loader: SkeletonSource | null = null;

  private loading: Promise<void> | null = null;
  private own: Skeleton | null = null;
  private hopping: Tween | null = null;

  get isLoaded(): boolean {
    return this.skeleton.data !== null;
  }

  /** Fails if the skeleton can't be loaded; the next call retries. */
  loadSpineResource(): Promise<void> {
    this.loading ??= this.load().catch((error: unknown) => {
      this.loading = null;
      throw error;
    });
    return this.loading;
  }

  /** Whether its pictures are at that point of the screen. */
  containsPoint(point: Readonly<Point>): boolean {
    const { x, y } = this.node.toLocal(point);
    return this.node.activeInHierarchy && this.skeleton.holds(x, y);
  }

  /** As a finger touches it. */
  hop(): void {
    if (this.hopping?.running) return;
    this.hopping = tween(this.node)
      .by(0.06, { scaleY: -0.05 }, { easing: 'sineOut' })
      .by(0.1, { scaleY: 0.07, y: 14 }, { easing: 'sineOut' })
      .by(0.1, { scaleY: -0.05, y: -14 }, { easing: 'sineIn' })
      .by(0.1, { scaleY: 0.03 }, { easing: 'sineOut' })
      .start();
  }

  /** It is asked for while the node is taken apart, too. */
  protected get skeleton(): Skeleton {
    this.own ??= this.node.component(Skeleton);
    return this.own;
  }

  protected async load(): Promise<void> {
    if (!this.loader) throw new Error(`"${this.node.name}" has no loader for ${this.spinePath}.`);
    const rig = await this.loader.loadRoomObjectSkeletonData(this.spinePath);
    if (!this.isValid) return;
    this.skeleton.data = rig;
    const { node } = this;
    if (!node.isSeen) return;
    node.opacity = 0;
    tween(node).to(0.2, { opacity: 255 }).start();
  }
}
