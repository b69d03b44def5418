import { Component, type Rig, registered, Skeleton, tween } from '../../engine';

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
