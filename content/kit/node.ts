import type { ComponentData, NodeData, PropValue } from '../../src/engine/assets/format';
import { withDeliberateButton } from './deliberate';

/** Where a node stands and how: from its parent's anchor point, y up, in design units. */
export interface Place extends Partial<Omit<NodeData, 'name' | 'children'>> {
  /** Both directions alike. */
  readonly scale?: number;
  /** Distances from the parent's edges; opposite ones stretch the node. */
  readonly pin?: Pins;
}

interface Pins {
  readonly top?: number | string;
  readonly right?: number | string;
  readonly bottom?: number | string;
  readonly left?: number | string;
  readonly centerX?: number;
  readonly centerY?: number;
  /** Keeps clear of cameras, round corners and system bars; "top": not of the bar at the lower edge. */
  readonly safeArea?: boolean | 'top';
}

export function node(name: string, place: Place = {}, ...children: NodeData[]): NodeData {
  const { scale, pin, components = [], ...rest } = place;
  const all: ComponentData[] = [...components];
  if (pin) all.push(['Widget', { ...pin }]);
  return withDeliberateButton({
    name,
    ...rest,
    ...(scale !== undefined && { scaleX: scale, scaleY: scale }),
    ...(all.length > 0 && { components: all }),
    ...(children.length > 0 && { children }),
  });
}

/** The same place with one more component, which comes before the others. */
export const withComponent = (
  place: Place,
  type: string,
  props: Readonly<Record<string, PropValue | undefined>> = {},
): Place => ({
  ...place,
  components: [[type, withoutUndefined(props)], ...(place.components ?? [])],
});

/** As large as its parent, whatever the screen. */
export const full = { top: 0, right: 0, bottom: 0, left: 0 } as const;

/**
 * Another node of the prefab by its name, or by the end of its path where names repeat: "row/icon".
 * With a type it is that component of the node.
 */
export const ref = (name: string, type?: string): PropValue =>
  type ? { $to: name, type } : { $to: name };

/** Another prefab, for example the row of a list. */
export const prefab = (path: string): PropValue => ({ $asset: path, type: 'prefab' });

/** Without the members that were left out. */
export function withoutUndefined(
  props: Readonly<Record<string, PropValue | undefined>>,
): Record<string, PropValue> {
  return Object.fromEntries(
    Object.entries(props).filter((entry): entry is [string, PropValue] => entry[1] !== undefined),
  );
}

/** The same root with assets that its view `needs` by name. */
export const withAssets = (assets: Record<string, PropValue>, root: NodeData): NodeData => ({
  ...root,
  components: [...(root.components ?? []), ['AssetHolder', { assets }]],
});
