import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { NodeData } from '../../src/engine/assets/format';
import { cacheFolder } from './paths';
import { sourceHash } from './source-hash';

/** The properties that can be set, by the registered name of the component. */
export type Components = ReadonlyMap<string, readonly string[]>;

const memory = `${cacheFolder}/components.json`;

/** Tells of the components that these prefabs name, as far as there are such. */
export async function readComponents(prefabs: readonly unknown[]): Promise<Components> {
  const names = new Set<string>();
  const collect = (node: NodeData): void => {
    for (const [type] of node.components ?? []) names.add(type);
    for (const child of node.children ?? []) collect(child);
  };
  for (const prefab of prefabs) collect(prefab as NodeData);

  const hash = sourceHash(fileURLToPath(new URL('component-classes.ts', import.meta.url)));
  const known = existsSync(memory) ? JSON.parse(readFileSync(memory, 'utf8')) : {};
  const present: Record<string, string[] | null> = known.hash === hash ? known.present : {};
  const unknown = [...names].filter((name) => !(name in present));
  if (unknown.length > 0) {
    // The game's classes take a while to load, so they are asked only when they changed.
    const { describeComponent } = await import('./component-classes');
    for (const name of unknown) present[name] = describeComponent(name);
    mkdirSync(cacheFolder, { recursive: true });
    writeFileSync(memory, JSON.stringify({ hash, present }));
  }
  return new Map(Object.entries(present).flatMap(([name, list]) => (list ? [[name, list]] : [])));
}
