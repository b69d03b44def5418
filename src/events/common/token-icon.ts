import { AssetsManager } from '../../core/assets/assets-manager';
import { loadWhileWanted } from '../../core/assets/load-while-wanted';
import type { Frame } from '../../engine';

/**
 * For the `picture` of a reward that only an event's orders pay. The icon is in the event's own
 * files, so it may arrive late.
 */
export const tokenIconLoader =
  (atlasPath: string, name: string, isWanted: () => boolean) => async (): Promise<Frame | null> => {
    const load = () => AssetsManager.instance.loadAtlasAsync(atlasPath);
    const atlas = await loadWhileWanted(`The icon "${name}"`, load, isWanted);
    return atlas?.frame(name) ?? null;
  };
