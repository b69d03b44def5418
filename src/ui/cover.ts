import type { ViewLayer } from '../core/framework-enum';
import { Node } from '../engine';
import { MainUI } from './main-ui';

const covers = new Set<Cover>();

/**
 * Takes what lies below a full-screen view off the screen, so that it costs nothing. Covers may end
 * in any order, and what is covered may be shown, hidden or moved meanwhile: its own `active` is
 * never touched.
 */
export class Cover {
  private readonly group = new Node('covered');

  /** `lowest` is the node of the view's layer from which on everything stays on the screen. */
  constructor(
    lowest: Node,
    readonly layer: ViewLayer,
  ) {
    const container = lowest.parent;
    this.group.active = false;
    if (container) {
      const below = container.children.slice(0, lowest.siblingIndex);
      container.addChild(this.group, 0);
      for (const node of below) this.group.addChild(node);
    }
    covers.add(this);
    Cover.refreshLayers();
  }

  uncover(): void {
    if (!covers.delete(this)) return;
    Cover.refreshLayers();
    const { parent, siblingIndex } = this.group;
    for (const [index, node] of [...this.group.children].entries()) {
      parent?.addChild(node, siblingIndex + index);
    }
    this.group.destroy();
  }

  /** The container that a view stands in, covered or not. */
  static layerContainerOf(node: Node): Node | null {
    let { parent } = node;
    while (parent && [...covers].some(({ group }) => group === parent)) parent = parent.parent;
    return parent;
  }

  private static refreshLayers(): void {
    let highest = Number.NEGATIVE_INFINITY;
    for (const { group, layer } of covers) if (group.isValid) highest = Math.max(highest, layer);
    MainUI.forEach((container, layer) => {
      container.active = layer >= highest;
    });
  }
}
