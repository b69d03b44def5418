import { faults, messageOf } from '../base/errors';
import type { Component } from '../scene/component';
import { Node } from '../scene/node';
import { registeredClass } from '../scene/registry';
import type { AssetType, NodeData, PropValue } from './format';

/** Finds the pictures and assets that a prefab names. Returns null for those that don't exist. */
export interface AssetLookup {
  frame(reference: string): unknown;
  asset(type: AssetType, path: string): unknown;
}

interface NodePlan {
  readonly data: NodeData;
  /** Names of the nodes from the root to this one, for error messages. */
  readonly place: string;
  /**
   * Index of the parent in the prefab's list of nodes, where parents come before their children. −1
   * for the root.
   */
  readonly parent: number;
  readonly children: readonly number[];
}

interface ComponentPlan {
  readonly type: ComponentClass;
  /** Index of the component's node in the prefab's list of nodes. */
  readonly node: number;
  readonly settings: Setting[];
}

type ComponentClass = new () => Component;

/**
 * A property of a component: either a value that all instances share, or a function that creates a
 * new value for each instance.
 */
interface Setting {
  readonly key: string;
  readonly value: unknown;
  readonly make: Make | null;
}

type Make = (nodes: readonly Node[], components: readonly Component[]) => unknown;

/**
 * A tree of nodes that can be created any number of times. The constructor looks up the classes,
 * the pictures and the targets of references once for all copies. It also refuses damaged data, so
 * that `instantiate` needn't check anything.
 */
export class Prefab {
  /** Name of the root node. */
  readonly name: string;
  private readonly nodes: NodePlan[] = [];
  private readonly components: ComponentPlan[] = [];

  constructor(
    data: NodeData,
    /** Path of the asset, for error messages. */
    readonly path = data.name,
    private readonly assets: AssetLookup = nothing,
  ) {
    this.name = data?.name;
    this.planNode(data, -1, '');
    // Properties may refer to any node or component of the prefab, so they are read after all of
    // these are known.
    const properties = this.nodes.flatMap(({ data: { components = [] } }) =>
      components.map(([, props = {}]) => props),
    );
    for (const [index, { node, settings }] of this.components.entries()) {
      const place = this.nodes[node]?.place ?? '';
      for (const [key, value] of Object.entries(properties[index] ?? {})) {
        settings.push({ key, value, make: this.createMakerUnlessShared(value, place) });
      }
    }
  }

  instantiate(): Node {
    const nodes: Node[] = [];
    const components: Component[] = [];
    let at = 0;
    try {
      for (const { data, parent } of this.nodes) {
        const node = makeNode(data);
        nodes.push(node);
        nodes[parent]?.addChild(node);
      }
      for (const { type, node } of this.components) {
        at = node;
        components.push(new type());
      }
      // Components are attached after all their properties are set, so that the order of the
      // properties makes no difference.
      for (const [index, { node, settings }] of this.components.entries()) {
        at = node;
        const component = components[index] as Component;
        for (const { key, value, make } of settings) {
          (component as unknown as Record<string, unknown>)[key] = make
            ? make(nodes, components)
            : value;
        }
        nodes[node]?.attach(component);
      }
    } catch (error) {
      nodes[0]?.destroy();
      throw this.createError(this.nodes[at]?.place ?? '', messageOf(error), error);
    }
    return nodes[0] as Node;
  }

  private planNode(data: NodeData, parentIndex: number, parentPlace: string): number {
    if (typeof data?.name !== 'string') throw this.createError(parentPlace, 'a node has no name');
    const place = parentPlace ? `${parentPlace}/${data.name}` : data.name;
    for (const key of numbers) {
      const value = data[key];
      if (value !== undefined && !Number.isFinite(value)) {
        throw this.createError(place, `${key} is ${JSON.stringify(value)}, not a number`);
      }
    }
    const index = this.nodes.length;
    const children: number[] = [];
    this.nodes.push({ data, place, parent: parentIndex, children });
    for (const [name] of data.components ?? []) {
      this.components.push({ type: this.requireClass(name, place), node: index, settings: [] });
    }
    for (const child of data.children ?? []) children.push(this.planNode(child, index, place));
    return index;
  }

  private requireClass(name: string, place: string): ComponentClass {
    const type = registeredClass(name) as ComponentClass | undefined;
    if (!type) throw this.createError(place, `there is no component "${name}"`);
    return type;
  }

  /**
   * Returns the function that creates this value for each instance, or null if all instances share
   * it.
   */
  private createMakerUnlessShared(value: PropValue, place: string): Make | null {
    if (typeof value !== 'object' || value === null) return null;
    if ('$frame' in value) {
      const reference = value.$frame as string;
      return always(
        this.reportIfMissing(this.assets.frame(reference), `picture "${reference}"`, place),
      );
    }
    if ('$asset' in value) {
      const { $asset: path, type } = value as { $asset: string; type: AssetType };
      return always(
        this.reportIfMissing(this.assets.asset(type, path), `${type} "${path}"`, place),
      );
    }
    if ('$node' in value) {
      const index = this.requireNodeIndex(value.$node as number[], place);
      return (nodes) => nodes[index];
    }
    if ('$component' in value) {
      const { $component: way, type: name } = value as { $component: number[]; type: string };
      const target = this.requireNodeIndex(way, place);
      const wanted = this.requireClass(name, place);
      const index = this.components.findIndex(
        ({ node, type }) =>
          node === target && (type === wanted || type.prototype instanceof wanted),
      );
      if (index >= 0) return (_, components) => components[index];
      throw this.createError(place, `"${this.nodes[target]?.place}" has no component "${name}"`);
    }
    // Every instance gets its own list or object, because a component may change it.
    if (Array.isArray(value)) {
      const items = (value as PropValue[]).map((item) => this.createMaker(item, place));
      return (nodes, components) => items.map((make) => make(nodes, components));
    }
    const entries = Object.entries(value as Record<string, PropValue>).map(
      ([key, item]) => [key, this.createMaker(item, place)] as const,
    );
    return (nodes, components) =>
      Object.fromEntries(entries.map(([key, make]) => [key, make(nodes, components)]));
  }

  private createMaker(value: PropValue, place: string): Make {
    return this.createMakerUnlessShared(value, place) ?? always(value);
  }

  private requireNodeIndex(childPath: readonly number[], errorPlace: string): number {
    let index = 0;
    for (const step of childPath) {
      const next = this.nodes[index]?.children[step];
      if (next === undefined)
        throw this.createError(errorPlace, `there is no node at [${childPath.join(', ')}]`);
      index = next;
    }
    return index;
  }

  /**
   * Reports a missing picture or sound, and returns null for it, because a missing asset must not
   * stop the game.
   */
  private reportIfMissing(asset: unknown, what: string, place: string): unknown {
    if (asset) return asset;
    faults.report(this.createError(place, `there is no ${what}`), 'prefab');
    return null;
  }

  private createError(place: string, reason: string, cause?: unknown): Error {
    return new Error(`Prefab "${this.path}", node "${place}": ${reason}.`, { cause });
  }
}

const nothing: AssetLookup = { frame: () => null, asset: () => null };

const always =
  (value: unknown): Make =>
  () =>
    value;

const numbers = [
  'x',
  'y',
  'width',
  'height',
  'anchorX',
  'anchorY',
  'scaleX',
  'scaleY',
  'angle',
  'opacity',
] as const;

function makeNode(data: NodeData): Node {
  const node = new Node(data.name);
  node.setPosition(data.x ?? 0, data.y ?? 0);
  node.setSize(data.width ?? 0, data.height ?? 0);
  node.setAnchor(data.anchorX ?? 0.5, data.anchorY ?? 0.5);
  node.setScale(data.scaleX ?? 1, data.scaleY ?? 1);
  node.angle = data.angle ?? 0;
  node.opacity = data.opacity ?? 255;
  node.active = data.active ?? true;
  return node;
}
