import type { BaseManager } from '../core/base-manager';
import type { Prefab } from '../engine';

/** What views need of the manager "AssetsManager". */
export interface ViewAssets extends BaseManager {
  loadPrefabAsync(path: string): Promise<Prefab>;
  releaseAsset(path: string, type: 'prefab'): unknown;
  isRemoteAsset(path: string): boolean;
  /** Whether the files of its bundle are on the device. */
  isAssetBundleLoaded(path: string): boolean;
}

/** What the view framework asks of the floors above it. */
export const viewPorts = {
  /** Counts an event for analytics, and sends it at once. */
  report: (_event: string, _parameters: Readonly<Record<string, string>>): void => {},
  /** Tells the player something in passing. `text` may be a key of the texts. */
  showTip: (_text: string): void => {},
};
