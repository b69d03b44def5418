import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import type { Frame } from '../../engine';

/**
 * Returns a function that loads the icon of a reward, for the reward's `picture`. It is for rewards
 * that only an event's orders pay: their icons are in the event's own files, which may load late.
 */
export const tokenIconLoader =
  (atlasPath: string, name: string, isWanted: () => boolean) => async (): Promise<Frame | null> => {
    const load = () => AssetsManager.instance.loadAtlasAsync(atlasPath);
    const atlas = await retryLoadWhileWanted(`The icon "${name}"`, load, isWanted);
    return atlas?.frame(name) ?? null;
  };
