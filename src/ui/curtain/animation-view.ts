import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { RecyclePoolManager } from '../../core/recycle-pool-manager';
import {
  Node,
  type Point,
  Prefab,
  registered,
  Skeleton,
  stage,
  type Tween,
  tween,
  uiSound,
} from '../../engine';
import { BaseView } from '../base-view';
import type { AnimationViewController } from './animation-view-controller';

export interface HitOptions {
  readonly completeFn?: () => void;
}

/** Identifies a burst of light while it plays. */
export type HitId = number;

const HIT_POOL = 'tabview.res_hit_animation';
/**
 * Seconds in which the curtain falls and rises. The quick pace is for changes between boards,
 * because players make many of them in one session.
 */
const paces = { calm: { fall: 0.4, rise: 0.3 }, quick: { fall: 0.08, rise: 0.1 } } as const;

export type CurtainPace = keyof typeof paces;

/**
 * A view above all pages. It contains the curtain and the bursts that play where resources arrive.
 */
@registered('AnimationView')
export class AnimationView extends BaseView {
  declare viewController: AnimationViewController;

  private readonly parts = this.needs({
    curtain: Node,
    mask: Node,
    res_hit_anims: Node,
    res_hit_animation: Prefab,
  });
  private motion: Tween<Node> | null = null;
  private lastHit: HitId = 0;
  private readonly hits = new Map<HitId, Node>();

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  protected override onInit(): void {
    this.pool?.setRecyclePrefab(HIT_POOL, this.parts.res_hit_animation);
  }

  // ---- the curtain ----

  get isCurtainVisible(): boolean {
    return this.parts.curtain.active;
  }

  /**
   * Lowers the curtain. From now on it blocks new touches, but a finger that is already down keeps
   * its target.
   */
  async dropCurtain(delay: number, pace: CurtainPace): Promise<boolean> {
    const { curtain, mask } = this.parts;
    if (!curtain.active) curtain.y = this.hiddenCurtainY;
    curtain.active = true;
    mask.active = true;
    const isDown = await this.moveCurtain(delay, paces[pace].fall, 0);
    this.viewController.viewManager.isCurtainDown = isDown;
    return isDown;
  }

  /** Raises the curtain. Views that were still closing behind it are gone by then. */
  async raiseCurtain(delay: number, pace: CurtainPace): Promise<boolean> {
    const { viewManager } = this.viewController;
    viewManager.isCurtainDown = false;
    viewManager.finishClosingViews();
    const { curtain, mask } = this.parts;
    const isUp = await this.moveCurtain(delay, paces[pace].rise, this.hiddenCurtainY);
    // `isUp` is false if the curtain was lowered again before it was up.
    if (isUp && this.isValid()) {
      curtain.active = false;
      mask.active = false;
    }
    return isUp;
  }

  private moveCurtain(delay: number, seconds: number, y: number): Promise<boolean> {
    this.motion?.stop();
    const motion = tween(this.parts.curtain)
      .delay(delay)
      .to(seconds, { y }, { easing: 'sineInOut' });
    this.motion = motion;
    return motion.start().done;
  }

  private get hiddenCurtainY(): number {
    const { height, scaleY } = this.parts.curtain;
    return stage.size.height / 2 + (height * scaleY) / 2 + HEM;
  }

  // ---- bursts ----

  playHitAnimationAt(worldPoint: Point, { completeFn }: HitOptions): HitId {
    const id = ++this.lastHit;
    const node = this.pool?.syncDequeueReuseNode(HIT_POOL);
    if (!node) return id;
    const { x, y } = this.parts.res_hit_anims.toLocal(worldPoint);
    this.hits.set(id, node);
    this.parts.res_hit_anims.addChild(node.setPosition(x, y));
    void node
      .getComponentInChildren(Skeleton)
      ?.playOnce('animation')
      .then(() => {
        this.recycleHitAnimation(id);
        completeFn?.();
      });
    uiSound.play(AudioPath.COLLECT_COIN);
    return id;
  }

  recycleHitAnimation(id: HitId): void {
    const node = this.hits.get(id);
    this.hits.delete(id);
    if (node) this.pool?.enqueueReuseNode(HIT_POOL, node);
  }

  protected override onDestroy(): void {
    this.pool?.removeRecyclePrefab(HIT_POOL);
  }

  private get pool(): RecyclePoolManager | null {
    return Entry.getManager(RecyclePoolManager);
  }
}

/** Height of the fringe that hangs below the curtain's lower edge, in design units. */
const HEM = 60;
