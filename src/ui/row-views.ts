import type { Node } from '../engine';
import type { ChildView } from './child-view';
import type { ViewPart } from './view-part';

/**
 * Keeps one child view for each node that a list reuses. A view is created when it is first
 * requested for its node.
 */
export class RowViews<View extends ChildView> {
  private readonly views = new Map<Node, View>();

  constructor(
    private readonly owner: ViewPart,
    private readonly create: () => View,
  ) {}

  viewFor(node: Node): View {
    let view = this.views.get(node);
    if (!view) {
      view = this.owner.addChildView(this.create()).bindNode(node);
      this.views.set(node, view);
    }
    return view;
  }

  values(): Iterable<View> {
    return this.views.values();
  }
}
