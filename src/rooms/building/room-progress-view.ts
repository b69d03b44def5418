import { showItemWithDetailTap } from '../../board/model/item-sprites';
import {
  Label,
  type Node,
  type Point,
  type Prefab,
  ProgressBar,
  Sprite,
  tween,
} from '../../engine';
import { ChildView } from '../../ui';
import type { CurrentRoom } from '../model/current-room';

/** Every second gift is this much higher than the others. */
const RAISED = 16;

/**
 * A bar that shows how much of the room is built, with the gifts that the player will still get on
 * the way.
 */
export class RoomProgressView extends ChildView {
  private readonly parts = this.needs({ label: Label });
  /** The gift boxes on the bar. The key is the number of built objects that earns the gift. */
  private readonly boxes = new Map<number, Node>();

  constructor(
    private readonly boxParent: Node,
    private readonly box: Prefab,
  ) {
    super();
  }

  refresh(room: CurrentRoom): void {
    const { length } = room.objects;
    this.bar.progress = room.builtObjectIds.length / Math.max(length, 1);
    this.parts.label.string = room.roomSpeed;
    this.boxParent.destroyAllChildren();
    this.boxes.clear();
    const { unlockprogress = [], unlockreward = [] } = room.model ?? {};
    for (const [index, text] of unlockprogress.entries()) {
      const count = Number(text);
      if (count <= room.builtObjectIds.length) continue;
      const box = this.box.instantiate();
      const isRaised = index % 2 === 1;
      box.setPosition(this.node.width * (count / length - 0.5), isRaised ? RAISED : 0);
      box.child('honey').active = isRaised;
      box.child('white').active = !isRaised;
      box.scale = 0;
      this.boxParent.addChild(box);
      this.boxes.set(count, box);
      showItemWithDetailTap(box.child('image').component(Sprite), unlockreward[index] ?? null);
    }
  }

  /** Called when the list is open: the gifts pop up one after the other. */
  showBoxes(): void {
    let delay = 0;
    for (const box of this.boxes.values()) {
      tween(box).delay(delay).to(0.25, { scale: 1 }, { easing: 'backOut' }).start();
      delay += 0.06;
    }
  }

  animateProgress(room: CurrentRoom): void {
    const progress = room.builtObjectIds.length / Math.max(room.objects.length, 1);
    this.parts.label.string = room.roomSpeed;
    tween(this.bar).to(0.4, { progress }, { easing: 'sineOut' }).start();
  }

  /**
   * Removes the gift that was just earned from the bar. Returns its screen position, from which the
   * item flies.
   */
  removeEarnedBox(room: CurrentRoom): Point {
    const box = this.boxes.get(room.builtObjectIds.length);
    if (!box?.isValid) return this.node.worldPosition;
    tween(box)
      .to(0.12, { scale: 1.25 }, { easing: 'sineOut' })
      .to(0.12, { scale: 0 }, { easing: 'sineIn' })
      .start();
    return box.worldPosition;
  }

  private get bar(): ProgressBar {
    return this.node.component(ProgressBar);
  }
}
