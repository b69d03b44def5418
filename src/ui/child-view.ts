import type { Node } from '../engine';
import { ViewPart } from './view-part';

/**
 * A reusable part inside a view. Its node belongs to the view's prefab, or comes from a prefab of
 * its own:
 *
 *     const clock = this.addChildView(new Clock()).bindNode(this.parts.clock);
 *
 * The part ends together with the view that it was added to. Its node isn't destroyed then, so that
 * it can return to a pool.
 */
export abstract class ChildView extends ViewPart {
  private ended = true;

  bindNode(node: Node): this {
    this.ended = false;
    this.bind(node, `The node "${pathOf(node)}"`);
    return this;
  }

  show(): void {
    if (this.isValid()) this.node.active = true;
  }

  hide(): void {
    if (this.isValid()) this.node.active = false;
  }

  /** Ends this part, but leaves its node as it is. */
  vm_destroy(): void {
    if (this.ended) return;
    this.ended = true;
    this.release();
  }
}

function pathOf(node: Node): string {
  const { parent } = node;
  return parent?.name ? `${pathOf(parent)}/${node.name}` : node.name;
}
