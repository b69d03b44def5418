import { Component, type Node, registered } from '../engine';

/**
 * Finds the nodes below it by their names. Where a node further down has a holder of its own, that
 * node belongs to this one, and what lies below it to the other: list cells may repeat names.
 */
@registered('NodeHolder')
export class NodeHolder extends Component {
  private names: Map<string, Node[]> | null = null;

  /** That of the node; one is made where the prefab has none. */
  static getOrAddTo(node: Node): NodeHolder {
    return node.getComponent(NodeHolder) ?? node.addComponent(NodeHolder);
  }

  /** The last one where several have the name; null when there is none. */
  getNodeWithName(name: string): Node | null {
    return this.nodesWithName(name).at(-1) ?? null;
  }

  nodesWithName(name: string): readonly Node[] {
    return (
      this.collectNodes()
        .get(name)
        ?.filter((node) => node.isValid) ?? []
    );
  }

  get nodeNames(): string[] {
    return [...this.collectNodes().keys()];
  }

  /** Once: what a view adds while it runs is no part of its prefab. */
  private collectNodes(): Map<string, Node[]> {
    if (this.names) return this.names;
    this.names = new Map();
    for (const node of ownNodesBelow(this.node)) {
      const present = this.names.get(node.name);
      if (present) present.push(node);
      else this.names.set(node.name, [node]);
    }
    return this.names;
  }
}

function* ownNodesBelow(node: Node): Generator<Node> {
  for (const child of node.children) {
    yield child;
    if (!child.getComponent(NodeHolder)) yield* ownNodesBelow(child);
  }
}
