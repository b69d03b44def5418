/*
 * Turns a prefab's node tree into a linked copy and reports references that lead nowhere. The walk
 * goes from the root down: component properties are checked against the known components, then
 * their values are searched recursively for objects marked by a key such as `$to` or `$asset`.
 * Assets and texts are looked up in the registry, which also fills `uses`, while node names are
 * searched in the prefab itself. A fault doesn't stop the walk, so one run can report several.
 */
import type { NodeData, PropValue } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import type { Components } from './components';
import { suggestSimilar } from './faults';
import type { AssetRegistry } from './link';

/**
 * Checks that everything to which a prefab refers exists: components, properties, assets, texts and
 * nodes. Returns the prefab as the game reads it, with texts in place of their keys, and child
 * indexes in place of node names.
 */
export function linkPrefab(
  asset: Asset,
  registry: AssetRegistry,
  components: Components,
  uses: Set<string>,
): NodeData {
  const root = asset.data as NodeData;
  const fault = (place: string, reason: string, advice: string): void =>
    registry.reportFault(asset, place, reason, advice);

  // Copies the node, so the tree in `asset.data` keeps its node names and text keys. `place` is
  // the path of names shown in messages, such as "view/row/star".
  const linkNode = (node: NodeData, above: string): NodeData => {
    const place = `${above}${node.name}`;
    return {
      ...node,
      ...(node.components && {
        components: node.components.map(
          ([type, props = {}]) => [type, linkProps(type, props, place)] as const,
        ),
      }),
      ...(node.children && {
        children: node.children.map((child) => linkNode(child, `${place}/`)),
      }),
    };
  };

  const linkProps = (type: string, props: Props, place: string): Props => {
    const known = components.get(type);
    if (!known) {
      const advice = suggestSimilar(type, components.keys(), 'Register the class with @registered');
      fault(place, `there is no component "${type}"`, advice);
    }
    const linked: Record<string, PropValue> = {};
    for (const [name, value] of Object.entries(props)) {
      // An unknown component has no list to check against, so its properties aren't reported as
      // well, but their values are still linked.
      if (known && !known.includes(name)) {
        const advice = suggestSimilar(name, known, `Its properties are ${known.join(', ')}`);
        fault(place, `${type} has no property "${name}"`, advice);
      }
      const where = `${place}: ${type}.${name}`;
      // `i18nLabel` looks up its text in the game, so the prefab keeps the text's key.
      if (type === 'i18nLabel' && name === 'string' && value) {
        // Called only to report a missing key. The returned text is dropped.
        registry.resolveText(String(value), asset, where);
      }
      linked[name] = linkValue(value, where);
    }
    return linked;
  };

  const linkValue = (value: PropValue, where: string): PropValue => {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) return value.map((item: PropValue) => linkValue(item, where));
    if ('$text' in value) return registry.resolveText(value.$text as string, asset, where);
    if ('$to' in value) return linkNodeName(value as { $to: string; type?: string }, where);
    // References to pictures and assets stay as they are. The registry only checks them and
    // records them in `uses`.
    if ('$frame' in value) registry.resolveFrame(value.$frame as string, asset, where, uses);
    else if ('$asset' in value)
      registry.resolveAsset(`${value.type}:${value.$asset}`, asset, where, uses);
    else if (!('$node' in value) && !('$component' in value)) {
      // A plain object can hold references at any depth, so its values are linked in turn.
      return Object.fromEntries(
        Object.entries(value).map(([key, item]) => [key, linkValue(item, where)]),
      );
    }
    return value;
  };

  const linkNodeName = ({ $to: name, type }: { $to: string; type?: string }, where: string) => {
    const ways = findNodePaths(root, name);
    // Without a match the empty position stands in, which is that of the root. It doesn't reach a
    // bundle, because the reported fault makes `linkAssets` leave the prefab out.
    const [way = []] = ways;
    if (ways.length === 0) {
      const advice = suggestSimilar(name, nodeNames(root), 'Use the name of a node in this prefab');
      fault(where, `there is no node "${name}"`, advice);
    } else if (ways.length > 1) {
      const advice = `Give the node a unique name, or write its parent, too: "parent/${name}"`;
      fault(where, `${ways.length} nodes are called "${name}"`, advice);
    }
    return type ? { $component: way, type } : { $node: way };
  };

  return linkNode(root, '');
}

type Props = Readonly<Record<string, PropValue>>;

/**
 * Returns the positions of all nodes whose path of names ends with `ending`. A position consists of
 * the child indexes from the root down.
 */
function findNodePaths(root: NodeData, ending: string): number[][] {
  const found: number[][] = [];
  const walk = (node: NodeData, above: string, way: number[]): void => {
    const path = `${above}/${node.name}`;
    // The slash makes whole names match: "star" finds "/view/row/star" but not "/view/superstar".
    // The path starts with a slash, too, so the root can be found by its name.
    if (path.endsWith(`/${ending}`)) found.push(way);
    for (const [index, child] of (node.children ?? []).entries()) {
      // Each child gets an array of its own, because `found` keeps these arrays.
      walk(child, path, [...way, index]);
    }
  };
  walk(root, '', []);
  return found;
}

function* nodeNames(node: NodeData): Generator<string> {
  yield node.name;
  for (const child of node.children ?? []) yield* nodeNames(child);
}
