import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import type { Frame } from '../../engine';

/**
 * Returns a loader for the icon of a reward that only an event's orders pay. The icon is in the
 * event's own files, which may load late.
 */
export const tokenIconLoader =
  (atlasPath: string, name: string, isWanted: () => boolean) => async (): Promise<Frame | null> => {
    const load = () => AssetsManager.instance.loadAtlasAsync(atlasPath);
    const atlas = await retryLoadWhileWanted(`The icon "${name}"`, load, isWanted);
    return atlas?.frame(name) ?? null;
  };
