import { Component, type Node, registered } from '../engine';

/**
 * Finds the nodes below its own node by name. If one of them has a NodeHolder too, this holder
 * finds that node, but not the nodes below it. So the cells of a list may use the same names.
 */
@registered('NodeHolder')
export class NodeHolder extends Component {
  private names: Map<string, Node[]> | null = null;

  /**
   * Returns the node's holder. Prefabs don't need to contain one, because it is added here if it is
   * missing.
   */
  static getOrAddTo(node: Node): NodeHolder {
    return node.getComponent(NodeHolder) ?? node.addComponent(NodeHolder);
  }

  /** Returns null if no node has the name, or the last node if several do. */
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

  get availableNames(): string[] {
    return [...this.collectNodes().keys()];
  }

  /**
   * Collects the nodes only once, because nodes that a view adds later don't belong to its prefab.
   */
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
