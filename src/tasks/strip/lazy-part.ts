import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { loadCode, type Node, type Prefab } from '../../engine';
import type { StripPart } from './strip-part';

/** Names the code and the prefab of a part, which are loaded when the strip first needs it. */
export interface LazyPart<T> {
  /** The asset path of its prefab. */
  readonly prefab: string;
  load(): Promise<new () => T>;
}

export interface LoadedPart<T> {
  readonly type: new () => T;
  readonly prefab: Prefab;
  /** Gives the prefab back. */
  release(): void;
}

/** Seconds until files that did not come are asked for again. */
export const RETRY_DELAY = 10;

/** Loads both at once. Returns null, and holds nothing, when either fails. */
export async function loadPart<T>(part: LazyPart<T>): Promise<LoadedPart<T> | null> {
  const assets = AssetsManager.instance;
  const release = () => void assets.releaseAsset(part.prefab, 'prefab');
  const [type, prefab] = await Promise.allSettled([
    loadCode(part.load()),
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

/** Makes one below `parent`, not yet shown. When it throws, nothing of it stays. */
export function mount<T extends StripPart>(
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
