import { withItemFrame } from '../board/model/item-sprites';
import { type Node, Sprite, type Tween, tween, tweens } from '../engine';
import { PLButton } from '../ui';
import type { TaskItem } from './base-task';
import type { StallPictures } from './task-bottom';

const SIZE = 66;
/** The room on a counter for all slots together. */
const COUNTER = 212;
/** Whoever stands behind it, seen from its middle. */
const NEIGHBOUR = { x: -42, y: 68 };

/** A place on the counter with one thing that is wanted. */
export class TaskSlot {
  private wanted: TaskItem | null = null;
  private isComplete = false;
  private readonly picture: Sprite;
  private readonly tick: Node;

  constructor(
    private readonly plate: Sprite,
    private readonly pictures: StallPictures,
    explain: (itemId: string) => void,
  ) {
    const { node } = plate;
    this.picture = (node.find('item') as Node).component(Sprite);
    this.tick = node.find('tick') as Node;
    node.component(PLButton).onTouchEnd = () => {
      if (this.wanted) explain(this.wanted.goodId);
    };
  }

  /** Where the thing lies, on the screen. */
  get point() {
    return this.picture.node.worldPosition;
  }

  /** The `index`th of so many; nothing hides the slot. */
  take(wanted: TaskItem | undefined, index: number, count: number): void {
    const { node } = this.plate;
    this.wanted = wanted ?? null;
    node.active = wanted !== undefined;
    if (!wanted) return;
    const gap = (COUNTER - SIZE * count) / (count + 1);
    node.x = -COUNTER / 2 + gap * (index + 1) + SIZE * (index + 0.5);
    tweens.stopAllOf(this.picture.node);
    this.picture.node.setPosition(0, 0).setScale(1);
    this.picture.frame = null;
    withItemFrame(wanted.goodId, (frame) => {
      if (this.wanted === wanted && this.picture.isValid) this.picture.frame = frame;
    });
    this.mark(false);
  }

  /** Shows whether the thing is there. */
  refresh(isLively: boolean): void {
    const { wanted } = this;
    if (!wanted || wanted.isComplete === this.isComplete) return;
    this.mark(wanted.isComplete);
    if (!isLively || !this.isComplete) return;
    tweens.stopAllOf(this.tick);
    tween(this.tick.setScale(0)).to(0.24, { scale: TICK }, { easing: 'backOut' }).start();
    this.bounce().start();
  }

  private bounce(): Tween<Node> {
    const { node } = this.picture;
    tweens.stopAllOf(node);
    return tween(node.setScale(1.3)).to(0.26, { scale: 1 }, { easing: 'backOut' });
  }

  /** The thing has come: the neighbour takes it. */
  handOver(): void {
    const { x, y } = NEIGHBOUR;
    const way = { x: x - this.plate.node.x, y, scale: 0 };
    this.bounce().delay(0.08).to(0.2, way, { easing: 'sineIn' }).start();
  }

  /** A stall that is ready takes the tap as a whole. */
  set canExplain(value: boolean) {
    this.plate.node.component(PLButton).enabled = value;
  }

  private mark(isComplete: boolean): void {
    this.isComplete = isComplete;
    this.plate.frame = this.pictures.common.frame(isComplete ? 'slot/mint' : 'slot/sand');
    this.tick.active = isComplete;
  }
}

const TICK = 0.86;
