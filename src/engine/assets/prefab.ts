import { faults } from '../base/errors';
import type { Component } from '../scene/component';
import { Node } from '../scene/node';
import { classNamed } from '../scene/registry';
import type { AssetType, ComponentData, NodeData, PropValue } from './format';

/** Where a prefab finds the pictures and assets that it names; null when there is none. */
export interface AssetLookup {
  frame(reference: string): unknown;
  asset(type: AssetType, path: string): unknown;
}

interface NodePlan {
  readonly data: NodeData;
  /** Names from the root down, for messages. */
  readonly place: string;
  /** Indexes in the prefab's list of nodes; parents stand before their children. */
  readonly parent: number;
  readonly children: readonly number[];
  readonly components: readonly ComponentPlan[];
}

interface ComponentPlan {
  readonly type: new () => Component;
  readonly settings: readonly Setting[];
}

/** A value that all instances share, or a way to make it for each. */
interface Setting {
  readonly key: string;
  readonly value: unknown;
  readonly make: Make | null;
}

type Make = (nodes: readonly Node[]) => unknown;

/**
 * A tree of nodes that can be made again and again. Everything that can be found out once is found
 * out here: the classes, the pictures, where references lead. Damaged data fails here as well, so
 * that `instantiate` has nothing left to refuse.
 */
export class Prefab {
  /** That of its root node. */
  readonly name: string;
  private readonly plans: NodePlan[] = [];

  constructor(
    data: NodeData,
    /** Its asset path; messages name it. */
    readonly path = data.name,
    private readonly assets: AssetLookup = nothing,
  ) {
    this.name = data?.name;
    this.plan(data, -1, '');
    for (const plan of this.plans) {
      for (const [index, [, props = {}]] of (plan.data.components ?? []).entries()) {
        const settings = plan.components[index]?.settings as Setting[];
        for (const [key, value] of Object.entries(props)) {
          const make = this.compile(value, plan.place);
          settings.push({ key, value, make });
        }
      }
    }
  }

  instantiate(): Node {
    const nodes: Node[] = [];
    let place = '';
    try {
      for (const plan of this.plans) {
        place = plan.place;
        const node = makeNode(plan.data);
        for (const { type } of plan.components) node.attach(new type());
        nodes.push(node);
        nodes[plan.parent]?.addChild(node);
      }
      // Properties may refer to any node of the tree, so they wait until it stands.
      for (let i = 0; i < nodes.length; i++) {
        const { components, place: here } = this.plans[i] as NodePlan;
        place = here;
        for (let k = 0; k < components.length; k++) {
          const target = nodes[i]?.components[k] as unknown as Record<string, unknown>;
          for (const { key, value, make } of (components[k] as ComponentPlan).settings) {
            target[key] = make ? make(nodes) : value;
          }
        }
      }
    } catch (error) {
      nodes[0]?.destroy();
      throw this.fault(place, error instanceof Error ? error.message : String(error), error);
    }
    return nodes[0] as Node;
  }

  private plan(data: NodeData, parent: number, above: string): number {
    if (typeof data?.name !== 'string') throw this.fault(above, 'a node has no name');
    const place = above ? `${above}/${data.name}` : data.name;
    for (const key of numbers) {
      const value = data[key];
      if (value !== undefined && !Number.isFinite(value)) {
        throw this.fault(place, `${key} is ${JSON.stringify(value)}, not a number`);
      }
    }
    const index = this.plans.length;
    const children: number[] = [];
    const components = (data.components ?? []).map((entry) => this.component(entry, place));
    this.plans.push({ data, place, parent, children, components });
    for (const child of data.children ?? []) children.push(this.plan(child, index, place));
    return index;
  }

  private component([name]: ComponentData, place: string): ComponentPlan {
    const type = classNamed(name) as (new () => Component) | undefined;
    if (!type) throw this.fault(place, `there is no component "${name}"`);
    return { type, settings: [] };
  }

  /** How each instance gets the value; null when all share it. */
  private compile(value: PropValue, place: string): Make | null {
    if (typeof value !== 'object' || value === null) return null;
    if ('$frame' in value) {
      const reference = value.$frame as string;
      return always(this.found(this.assets.frame(reference), `picture "${reference}"`, place));
    }
    if ('$asset' in value) {
      const { $asset: path, type } = value as { $asset: string; type: AssetType };
      return always(this.found(this.assets.asset(type, path), `${type} "${path}"`, place));
    }
    if ('$node' in value) {
      const index = this.follow(value.$node as number[], place);
      return (nodes) => nodes[index];
    }
    if ('$component' in value) {
      const { $component: way, type: name } = value as { $component: number[]; type: string };
      const index = this.follow(way, place);
      const { type } = this.component([name], place);
      const target = this.plans[index] as NodePlan;
      const present = target.components.some(
        (part) => part.type === type || part.type.prototype instanceof type,
      );
      if (!present) throw this.fault(place, `"${target.place}" has no component "${name}"`);
      return (nodes) => nodes[index]?.getComponent(type);
    }
    // Every instance gets its own list or object: a component may change it.
    if (Array.isArray(value)) {
      const items = (value as PropValue[]).map((item) => this.part(item, place));
      return (nodes) => items.map((make) => make(nodes));
    }
    const entries = Object.entries(value as Record<string, PropValue>).map(
      ([key, item]) => [key, this.part(item, place)] as const,
    );
    return (nodes) => Object.fromEntries(entries.map(([key, make]) => [key, make(nodes)]));
  }

  private part(value: PropValue, place: string): Make {
    return this.compile(value, place) ?? always(value);
  }

  private follow(way: readonly number[], place: string): number {
    let index = 0;
    for (const step of way) {
      const next = this.plans[index]?.children[step];
      if (next === undefined) throw this.fault(place, `no node stands at [${way.join(', ')}]`);
      index = next;
    }
    return index;
  }

  /** A missing picture or sound never stops the game: it is reported, and the place stays empty. */
  private found(asset: unknown, what: string, place: string): unknown {
    if (asset) return asset;
    faults.report(this.fault(place, `there is no ${what}`), 'prefab');
    return null;
  }

  private fault(place: string, reason: string, cause?: unknown): Error {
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
