/*
 * Checks that a pool makes nodes from its prefab and hands returned ones out again, without
 * duplicates or destroyed nodes.
 */
import { expect, it } from 'vitest';
import { Node, Prefab } from '../engine';
import { RecyclePoolManager } from './recycle-pool-manager';

it('creates nodes from the prefab, and reuses those that were returned undestroyed', () => {
  const pools = new RecyclePoolManager();
  const nothing = { frame: () => null, asset: () => null };
  expect(pools.syncDequeueReuseNode('burst')).toBeNull();
  pools.setRecyclePrefab('burst', new Prefab({ name: 'burst' }, 'burst', nothing));
  const [one, other] = [0, 1].map(() => pools.syncDequeueReuseNode('burst') as Node);
  expect(one).not.toBe(other);

  // `one` is returned twice but must be stored once.
  for (const node of [one, one, other] as Node[]) {
    node.parent = new Node('board');
    pools.enqueueReuseNode('burst', node);
    expect(node.parent).toBeNull();
  }
  other?.destroy();
  // `other` was stored last and comes out first, but is dropped as destroyed. The pool is then
  // empty, so the next call makes a new node.
  expect(pools.syncDequeueReuseNode('burst')).toBe(one);
  expect([one, other]).not.toContain(pools.syncDequeueReuseNode('burst'));
});
