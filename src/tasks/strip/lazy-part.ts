import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { type Node, type Prefab, trackImport } from '../../engine';
import type { StripPart } from './strip-part';

/**
 * The code and the prefab of a part of the strip. Both are loaded when the strip first needs them.
 */
export interface LazyPart<T> {
  /** Asset path of the prefab. */
  readonly prefab: string;
  load(): Promise<new () => T>;
}

export interface LoadedPart<T> {
  readonly type: new () => T;
  readonly prefab: Prefab;
  release(): void;
}

/** Seconds until the strip tries again to load something that has failed. */
export const RETRY_DELAY = 10;

/**
 * Loads the code and the prefab at the same time. Returns null if one of them fails, and releases
 * the other.
 */
export async function loadPart<T>(part: LazyPart<T>): Promise<LoadedPart<T> | null> {
  const assets = AssetsManager.instance;
  const release = () => void assets.releaseAsset(part.prefab, 'prefab');
  const [type, prefab] = await Promise.allSettled([
    trackImport(part.load()),
    assets.loadPrefabAsync(part.prefab),
  ]);
  if (type.status === 'fulfilled' && prefab.status === 'fulfilled') {
    return { type: type.value, prefab: prefab.value, release };
  }
  if (prefab.status === 'fulfilled') release();
  for (const result of [type, prefab]) {
    if (result.status === 'rejected') Logger.warn(`Can't load ${part.prefab}: ${result.reason}`);
  }
  return null;
}

/** Creates a part below `parent`, hidden at first. If that throws, nothing of the part remains. */
export function createHiddenPart<T extends StripPart>(
  { type, prefab }: LoadedPart<T>,
  parent: Node,
  strip: T['strip'],
): T {
  const view = new type();
  view.strip = strip;
  const node = prefab.instantiate();
  node.active = false;
  parent.addChild(node);
  try {
    view.bindNode(node);
    return view;
  } catch (error) {
    view.vm_destroy();
    node.destroy();
    throw error;
  }
}
