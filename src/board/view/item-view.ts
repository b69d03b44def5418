import { type Node, Sprite, type Tween, tween } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { ItemHelper } from '../model/item-helper';
import { showItem } from '../model/item-sprites';
import { atRest, type ItemMotion, itemMotions, type MotionStep, type Pose } from './item-motions';

const GOODS_SIZE = 82;
const PRODUCER_SIZE = 88;
/**
 * Distance from the centre of an item down to the ground. `SHADOW_DISTANCE` is the distance to the
 * centre of its shadow.
 */
const GROUND_DISTANCE = 38;
const SHADOW_DISTANCE = 35;

/** The picture of an item with its shadow: in a cell, while it is dragged, or while it flies. */
export class ItemView {
  readonly pose: Pose = { ...atRest };
  private readonly body: Node;
  private readonly shade: Node;
  private item: BaseItem | null = null;
  private motion: Tween<Pose> | null = null;

  /** `node` is an instance of the prefab "game_board_item". */
  constructor(readonly node: Node) {
    this.body = node.child('sprite');
    this.shade = node.child('shade');
  }

  get shownItem(): BaseItem | null {
    return this.item;
  }

  show(item: BaseItem | null): void {
    this.node.active = item !== null && !item.isInvisible;
    if (item === this.item) return;
    this.item = item;
    if (!item) return;
    const size = ItemHelper.isProduceItemType(item.itemConfig.isCreator)
      ? PRODUCER_SIZE
      : GOODS_SIZE;
    this.body.setSize(size, size);
    showItem(this.body.component(Sprite), item.itemId);
  }

  // ---- motions: each one starts from the current pose ----

  play(name: ItemMotion): Tween<Pose> {
    return this.playSteps(itemMotions[name]);
  }

  playSteps(steps: readonly MotionStep[]): Tween<Pose> {
    this.motion?.stop();
    const motion = tween(this.pose);
    for (const [seconds, goals, easing = 'linear'] of steps) {
      motion.to(seconds, goals, { easing, onUpdate: () => this.applyPose() });
    }
    this.motion = motion;
    return motion.start();
  }

  /** Sets the pose without an animation. */
  setPose(pose: Partial<Pose>): void {
    this.motion?.stop();
    Object.assign(this.pose, pose);
    this.applyPose();
  }

  /**
   * Moves the item a part of the way towards a point next to its place, and enlarges it a little.
   * Called in each frame.
   */
  leanTowards(x: number, y: number, share: number): void {
    const { pose } = this;
    this.motion?.stop();
    const stillX = Math.abs(x - pose.x) < 0.1;
    const stillY = Math.abs(y - pose.y) < 0.1;
    if (stillX && stillY && pose.scale > 1.079) return;
    pose.x += (x - pose.x) * share;
    pose.y += (y - pose.y) * share;
    pose.scale += (1.08 - pose.scale) * share;
    pose.squash = 0;
    this.applyPose();
  }

  private applyPose(): void {
    const { scale, squash, x, y, angle, lift } = this.pose;
    const { body, shade } = this;
    const size = scale * (1 + 0.1 * lift);
    body.setScale(size * (1 + squash), size * (1 - squash));
    body.setPosition(x, y - GROUND_DISTANCE * size * squash);
    body.angle = angle;
    // A jump makes the shadow smaller. Lifting the item for a drag makes the shadow wider and
    // paler.
    const height = Math.max(0, y / 40);
    shade.setPosition(x, -SHADOW_DISTANCE - 10 * lift);
    shade.setScale(Math.min(scale, 1) * (1 + 0.22 * lift - 0.3 * height));
    shade.opacity = 255 * (1 - 0.35 * lift);
  }
}
