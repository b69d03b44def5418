import { type Node, Sprite, type Tween, tween } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { ItemHelper } from '../model/item-helper';
import { showItem } from '../model/item-sprites';
import { atRest, type ItemMotion, itemMotions, type MotionStep, type Pose } from './item-motions';

const GOODS_SIZE = 82;
const PRODUCER_SIZE = 88;
/** From the middle of an item down to the ground it stands on, and to the middle of its shadow. */
const GROUND_DISTANCE = 38;
const SHADOW_DISTANCE = 35;

/** An item as it is seen: on its cell, being dragged, or on its way. */
export class ItemView {
  readonly pose: Pose = { ...atRest };
  private readonly body: Node;
  private readonly shade: Node;
  private item: BaseItem | null = null;
  private motion: Tween<Pose> | null = null;

  /** `node` is a "game_board_item". */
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

  // ---- motion: each takes over from the pose that the last one left ----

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

  /** At once, for what follows the finger. */
  setPose(pose: Partial<Pose>): void {
    this.motion?.stop();
    Object.assign(this.pose, pose);
    this.applyPose();
  }

  /** Goes a share of the way to a place beside its own; called each frame. */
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
    // The higher it hangs, the wider and paler its shadow.
    const height = Math.max(0, y / 40);
    shade.setPosition(x, -SHADOW_DISTANCE - 10 * lift);
    shade.setScale(Math.min(scale, 1) * (1 + 0.22 * lift - 0.3 * height));
    shade.opacity = 255 * (1 - 0.35 * lift);
  }
}
