import {
  Component,
  type Point,
  type Rig,
  registered,
  Skeleton,
  type Tween,
  tween,
} from '../../engine';

/** Loads the skeletons of a room, and keeps them for as long as the room is shown. */
export interface SkeletonSource {
  loadRoomObjectSkeletonData(path: string): Promise<Rig>;
}

/**
 * A skeleton (an animated figure) that loads after its room is already on the screen, so that no
 * room has to wait for its furniture.
 */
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

  /** Rejects if the skeleton can't be loaded; the next call tries again. */
  loadSpineResource(): Promise<void> {
    this.loading ??= this.load().catch((error: unknown) => {
      this.loading = null;
      throw error;
    });
    return this.loading;
  }

  /** Whether the picture of the skeleton is visible at this point of the screen. */
  containsPoint(point: Readonly<Point>): boolean {
    const { x, y } = this.node.toLocal(point);
    return this.node.activeInHierarchy && this.skeleton.containsPoint(x, y);
  }

  /** A short jump, played when the player touches the furniture. */
  hop(): void {
    if (this.hopping?.isRunning) return;
    this.hopping = tween(this.node)
      .by(0.06, { scaleY: -0.05 }, { easing: 'sineOut' })
      .by(0.1, { scaleY: 0.07, y: 14 }, { easing: 'sineOut' })
      .by(0.1, { scaleY: -0.05, y: -14 }, { easing: 'sineIn' })
      .by(0.1, { scaleY: 0.03 }, { easing: 'sineOut' })
      .start();
  }

  /**
   * The node's skeleton. It is found at the first use and then kept, because `onDisable` also needs
   * it while the node is being destroyed.
   */
  protected get skeleton(): Skeleton {
    this.own ??= this.node.component(Skeleton);
    return this.own;
  }

  protected async load(): Promise<void> {
    if (!this.loader)
      throw new Error(`Set the "loader" of "${this.node.name}" before loading ${this.spinePath}.`);
    const rig = await this.loader.loadRoomObjectSkeletonData(this.spinePath);
    if (!this.isValid) return;
    this.skeleton.data = rig;
    const { node } = this;
    if (!node.wasVisibleLastFrame) return;
    node.opacity = 0;
    tween(node).to(0.2, { opacity: 255 }).start();
  }
}
