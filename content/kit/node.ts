import type { ComponentData, NodeData, PropValue } from '../../src/engine/assets/format';
import { withDeliberateTapIfCostly } from './deliberate';

/**
 * Position and look of a node. `x` and `y` are in design units from the parent's anchor point, and
 * y points up.
 */
export interface Place extends Partial<Omit<NodeData, 'name' | 'children'>> {
  /** Sets `scaleX` and `scaleY` to the same value. */
  readonly scale?: number;
  /** Distances from the parent's edges. Two opposite ones stretch the node. */
  readonly pin?: Pins;
}

interface Pins {
  readonly top?: number | string;
  readonly right?: number | string;
  readonly bottom?: number | string;
  readonly left?: number | string;
  readonly centerX?: number;
  readonly centerY?: number;
  /**
   * Whether the distances are measured from the safe area, which excludes cameras, round corners
   * and system bars. With "top", `bottom` is still measured from the screen's lower edge.
   */
  readonly safeArea?: boolean | 'top';
}

export function node(name: string, place: Place = {}, ...children: NodeData[]): NodeData {
  const { scale, pin, components = [], ...rest } = place;
  const all: ComponentData[] = [...components];
  if (pin) all.push(['Widget', { ...pin }]);
  return withDeliberateTapIfCostly({
    name,
    ...rest,
    ...(scale !== undefined && { scaleX: scale, scaleY: scale }),
    ...(all.length > 0 && { components: all }),
    ...(children.length > 0 && { children }),
  });
}

/** Adds a component to a place, in front of the components that the place already has. */
export const withComponent = (
  place: Place,
  type: string,
  props: Readonly<Record<string, PropValue | undefined>> = {},
): Place => ({
  ...place,
  components: [[type, withoutUndefined(props)], ...(place.components ?? [])],
});

/** Stretches a node to the size of its parent. */
export const full = { top: 0, right: 0, bottom: 0, left: 0 } as const;

/**
 * Refers to another node of the prefab by its name. Where names repeat, give the end of its path,
 * such as "row/icon". With `type` it refers to that component of the node.
 */
export const ref = (name: string, type?: string): PropValue =>
  type ? { $to: name, type } : { $to: name };

/** Refers to another prefab, for example the row of a list. */
export const prefab = (path: string): PropValue => ({ $asset: path, type: 'prefab' });

export function withoutUndefined(
  props: Readonly<Record<string, PropValue | undefined>>,
): Record<string, PropValue> {
  return Object.fromEntries(
    Object.entries(props).filter((entry): entry is [string, PropValue] => entry[1] !== undefined),
  );
}

/**
 * Adds assets to the root node of a view. The view's code gets them through `needs`, by the same
 * names.
 */
export const withAssets = (assets: Record<string, PropValue>, root: NodeData): NodeData => ({
  ...root,
  components: [...(root.components ?? []), ['AssetHolder', { assets }]],
});
