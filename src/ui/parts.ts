import { Component, Node, registeredName } from '../engine';
import { AssetHolder, isA } from './asset-holder';
import { NodeHolder } from './node-holder';

/**
 * The parts that a view needs from its prefab, by name. The value `Node` means the node itself, and
 * the class of a component means that component of the node. `Prefab`, `Atlas`, `Frame` and the
 * like mean an asset of the prefab's `AssetHolder`.
 */
export type Needs = Readonly<Record<string, { readonly prototype: object; readonly name: string }>>;

export type Parts<N extends Needs> = { readonly [K in keyof N]: N[K]['prototype'] };

/**
 * Finds all needed parts, or throws an error that lists everything that is missing. The error
 * calls the prefab `nameInErrors`.
 */
export function findParts<N extends Needs>(root: Node, needs: N, nameInErrors: string): Parts<N> {
  const holder = NodeHolder.getOrAddTo(root);
  const assets = root.getComponent(AssetHolder);
  const parts: Record<string, object> = {};
  const faults: string[] = [];
  for (const [name, type] of Object.entries(needs)) {
    const kind = registeredName(type) ?? type.name;
    const isNode = type === Node;
    if (!isNode && !(type.prototype instanceof Component)) {
      const asset = assets?.getAssetWithName(name, type);
      if (asset) parts[name] = asset;
      else faults.push(`its AssetHolder has no ${kind} "${name}"`);
      continue;
    }
    const nodes = holder.nodesWithName(name);
    const [node] = nodes;
    const part = isNode ? node : node?.components.find((component) => isA(component, type));
    if (!node) faults.push(`there is no node "${name}"`);
    else if (nodes.length > 1) faults.push(`${nodes.length} nodes are called "${name}"`);
    else if (!part) faults.push(`the node "${name}" has no ${kind}`);
    else parts[name] = part;
  }
  if (faults.length > 0) {
    const names = holder.availableNames.join(', ') || 'none';
    throw new Error(
      `${nameInErrors} lacks what its view needs: ${faults.join('; ')}. Its nodes: ${names}.`,
    );
  }
  return parts as Parts<N>;
}
