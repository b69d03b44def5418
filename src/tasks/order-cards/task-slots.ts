import { Atlas, Prefab } from '../../engine';
import { ChildView } from '../../ui';
import type { TaskItem } from '../base-task';
import { TaskSlot } from './task-slot';

/** A slot of the prefab's size with the gap beside it. */
const STEP = 90;

/** One item is shown large, and from three on they close ranks. */
const scaleFor = (count: number): number => [1.08, 1][count - 1] ?? 0.8;

/** The row of wanted items on a card: as many as the order has. */
export class TaskSlots extends ChildView {
  /** Those in use, in the order of the items. */
  shown: readonly TaskSlot[] = [];
  /** The room that they take. */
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
