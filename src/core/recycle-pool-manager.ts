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

  setRecyclePrefab(prefabKey: string, prefab: Prefab): void {
    this.getOrCreatePool(prefabKey).prefab = prefab;
  }

  /**
   * Returns a node without a parent: a used one, or a new one if none is left. Returns null only if
   * the key has no prefab.
   */
  syncDequeueReuseNode(prefabKey: string): Node | null {
    const nodes = this.pools.get(prefabKey)?.nodes ?? [];
    for (let node = nodes.pop(); node; node = nodes.pop()) if (node.isValid) return node;
    return this.prefabOf(prefabKey)?.instantiate() ?? null;
  }

  /** Removes a node from the screen, and keeps it for its next use. */
  enqueueReuseNode(prefabKey: string, node: Node): void {
    if (!node.isValid) return;
    node.removeFromParent();
    const { nodes } = this.getOrCreatePool(prefabKey);
    if (!nodes.includes(node)) nodes.push(node);
  }

  /** Destroys the nodes that are waiting for their next use. */
  clearPool(prefabKey: string): void {
    for (const node of this.pools.get(prefabKey)?.nodes.splice(0) ?? []) node.destroy();
  }

  removeRecyclePrefab(prefabKey: string): void {
    this.clearPool(prefabKey);
    this.pools.delete(prefabKey);
  }

  override onDestroy(): void {
    for (const key of [...this.pools.keys()]) this.removeRecyclePrefab(key);
  }

  /**
   * Returns the prefab of a pool. Null if the prefab's asset was released, because its nodes would
   * have no pictures.
   */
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
