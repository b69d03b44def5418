import '../../src/engine/host/node/environment';
import '../../src/engine/index';
import { Component } from '../../src/engine/scene/component';
import { createNamed } from '../../src/engine/scene/registry';

/** The properties of a registered component that a prefab can set; null when there is none. */
export function describeComponent(name: string): string[] | null {
  const component = createNamed(name);
  if (!(component instanceof Component)) return null;
  const names = new Set(Object.keys(component));
  for (
    let type = component as object;
    type !== Object.prototype;
    type = Object.getPrototypeOf(type)
  ) {
    for (const [key, { set }] of Object.entries(Object.getOwnPropertyDescriptors(type))) {
      if (set) names.add(key);
    }
  }
  return [...names].sort();
}
