import { Atlas, Prefab } from '../../engine';
import { ChildView } from '../../ui';
import type { TaskItem } from '../base-task';
import { TaskSlot } from './task-slot';

/** Width of a slot and of the gap next to it. */
const STEP = 90;

/**
 * Returns the scale of the items on an order card. A single item is shown larger, and three or more
 * are shown smaller.
 */
const scaleFor = (count: number): number => [1.08, 1][count - 1] ?? 0.8;

/** The row of wanted items on an order card. */
export class TaskSlots extends ChildView {
  /** The slots in use, in the sequence of the wanted items. */
  shown: readonly TaskSlot[] = [];
  /** Width of the whole row. */
  width = 0;

  private readonly pool: TaskSlot[] = [];
  private readonly parts = this.needs({ task_slot: Prefab, common: Atlas });

  setItems(items: readonly TaskItem[]): void {
    const scale = scaleFor(items.length);
    this.width = items.length * STEP * scale;
    for (const slot of this.shown) slot.hide();
    this.shown = items.map((item, index) => {
      const slot = this.pool[index] ?? this.addSlot();
      slot.node.setScale(scale).x = (index + 0.5) * STEP * scale - this.width / 2;
      slot.setItem(item);
      slot.show();
      return slot;
    });
  }

  private addSlot(): TaskSlot {
    const slot = this.addChildView(new TaskSlot(this.parts.common));
    const node = this.parts.task_slot.instantiate();
    this.node.addChild(node);
    slot.bindNode(node);
    this.pool.push(slot);
    return slot;
  }
}
