import type { NodeData, PropValue } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import type { Components } from './components';
import { suggest } from './faults';
import type { World } from './link';

/**
 * Checks a prefab against the components of the game and the assets it names. Fills in what only
 * the whole content tells: texts, and the size of nodes that are as large as their picture.
 */
export function linkPrefab(
  asset: Asset,
  world: World,
  components: Components,
  uses: Set<string>,
): NodeData {
  const linkNode = (node: NodeData, above: string): NodeData => {
    const place = above ? `${above}/${node.name}` : node.name;
    let size: [number, number] | null = null;

    const linkValue = (value: PropValue, where: string): PropValue => {
      if (typeof value !== 'object' || value === null) return value;
      if (Array.isArray(value)) return value.map((item: PropValue) => linkValue(item, where));
      if ('$text' in value) return world.text(value.$text as string, asset, where);
      if ('$frame' in value) {
        const frame = world.frame(value.$frame as string, asset, where, uses);
        size ??= frame;
        return value;
      }
      if ('$asset' in value) {
        world.asset(`${value.type}:${value.$asset}`, asset, where, uses);
        return value;
      }
      if ('$node' in value || '$component' in value) return value;
      return Object.fromEntries(
        Object.entries(value).map(([key, item]) => [key, linkValue(item, where)]),
      );
    };

    const linked = node.components?.map(([type, props = {}]) => {
      const known = components.get(type);
      if (!known) {
        const advice = suggest(type, components.keys(), 'Register its class with @registered');
        world.fault(asset, place, `there is no component "${type}"`, advice);
      }
      const settings = Object.entries(props).map(([name, value]) => {
        const where = `${place}: ${type}.${name}`;
        if (known && !known.includes(name)) {
          const advice = suggest(name, known, `It has ${known.join(', ')}`);
          world.fault(asset, place, `${type} has no property "${name}"`, advice);
        }
        return [name, linkValue(value, where)] as const;
      });
      return [type, Object.fromEntries(settings)] as const;
    });

    const [width, height] = size ?? [];
    return {
      ...(width !== undefined && { width, height }),
      ...node,
      ...(linked && { components: linked }),
      ...(node.children && { children: node.children.map((child) => linkNode(child, place)) }),
    };
  };
  return linkNode(asset.data as NodeData, '');
}
