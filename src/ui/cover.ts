import type { ViewLayer } from '../core/framework-enum';
import { Node } from '../engine';
import { MainUI } from './main-ui';

const covers = new Set<Cover>();

/**
 * Removes everything below a full-screen view from the screen, so that it costs no drawing time.
 * Covers may end in any order. A covered view may be shown, hidden or moved meanwhile, because its
 * own `active` is never changed.
 */
export class Cover {
  private readonly group = new Node('covered');

  /**
   * Hides all views that lie below the node `lowest`, and all layers below `layer`, which is the
   * layer of that node.
   */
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
    Cover.hideOnlyCoveredLayers();
  }

  uncover(): void {
    if (!covers.delete(this)) return;
    Cover.hideOnlyCoveredLayers();
    const { parent, siblingIndex } = this.group;
    for (const [index, node] of [...this.group.children].entries()) {
      parent?.addChild(node, siblingIndex + index);
    }
    this.group.destroy();
  }

  /**
   * Returns the container of the layer that a view belongs to, even if a cover has moved the view
   * into its group.
   */
  static layerContainerOf(viewNode: Node): Node | null {
    let { parent } = viewNode;
    while (parent && [...covers].some(({ group }) => group === parent)) parent = parent.parent;
    return parent;
  }

  private static hideOnlyCoveredLayers(): void {
    let highest = Number.NEGATIVE_INFINITY;
    for (const { group, layer } of covers) if (group.isValid) highest = Math.max(highest, layer);
    MainUI.forEach((container, layer) => {
      container.active = layer >= highest;
    });
  }
}
