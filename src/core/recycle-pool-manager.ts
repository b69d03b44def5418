import { Asset, type Node, type Prefab, registered } from '../engine';
import { BaseManager } from './base-manager';

interface Pool {
  prefab: Prefab | null;
  readonly nodes: Node[];
}

/**
 * Reuses nodes that appear and disappear all the time, such as bursts and flying numbers. Each kind
 * of node has its own key.
 */
@registered('RecyclePoolManager')
export class RecyclePoolManager extends BaseManager {
  private readonly pools = new Map<string, Pool>();

  setRecyclePrefab(key: string, prefab: Prefab): void {
    this.getOrCreatePool(key).prefab = prefab;
  }

  /**
   * Returns a node without a parent: a used one, or a new one if none is left. Returns null only if
   * the key has no prefab.
   */
  syncDequeueReuseNode(key: string): Node | null {
    const nodes = this.pools.get(key)?.nodes ?? [];
    for (let node = nodes.pop(); node; node = nodes.pop()) if (node.isValid) return node;
    return this.prefabOf(key)?.instantiate() ?? null;
  }

  /** Removes a node from the screen, and keeps it for its next use. */
  enqueueReuseNode(key: string, node: Node): void {
    if (!node.isValid) return;
    node.removeFromParent();
    const { nodes } = this.getOrCreatePool(key);
    if (!nodes.includes(node)) nodes.push(node);
  }

  /** Destroys the nodes that are waiting for their next use. */
  clearPool(key: string): void {
    for (const node of this.pools.get(key)?.nodes.splice(0) ?? []) node.destroy();
  }

  removeRecyclePrefab(key: string): void {
    this.clearPool(key);
    this.pools.delete(key);
  }

  override onDestroy(): void {
    for (const key of [...this.pools.keys()]) this.removeRecyclePrefab(key);
  }

  /** Ignores a prefab whose asset was released, because its nodes would have no pictures. */
  private prefabOf(key: string): Prefab | null {
    const prefab = this.pools.get(key)?.prefab;
    return prefab && Asset.ofValue(prefab)?.isValid !== false ? prefab : null;
  }

  private getOrCreatePool(key: string): Pool {
    let pool = this.pools.get(key);
    if (!pool) {
      pool = { prefab: null, nodes: [] };
      this.pools.set(key, pool);
    }
    return pool;
  }
}
