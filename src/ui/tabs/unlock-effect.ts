import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioPath } from '../../core/audio-path';
import { Logger } from '../../core/logger';
import { Skeleton, uiSound } from '../../engine';
import type { TabBarItem } from './tab-bar-item';

const EFFECT = 'gameassets/-views/main/func_unlock_animation';

const running = new WeakMap<TabBarItem, Promise<void>>();

/**
 * Lets the lock of a tab burst, then unlocks the tab. A new level and a guide may both request
 * this. Then the lock bursts only once, and both wait for the same animation.
 */
export function unlockWithAnimation(item: TabBarItem): Promise<void> {
  if (item.isLocked && !running.has(item)) {
    running.set(
      item,
      burstLock(item).finally(() => running.delete(item)),
    );
  }
  return running.get(item) ?? Promise.resolve();
}

/** Afterwards the item is unlocked, even if the animation couldn't be shown. */
async function burstLock(item: TabBarItem): Promise<void> {
  const assets = AssetsManager.instance;
  try {
    const effect = (await assets.loadPrefabAsync(EFFECT)).instantiate();
    if (item.isValid) item.node.addChild(effect);
    const skeleton = effect.component(Skeleton);
    skeleton.events.on('event', (name) => {
      if (name === 'CardNew' && item.isValid) item.unlock();
    });
    if (item.node.activeInHierarchy) {
      uiSound.play(AudioPath.SFX_OPEN);
      await skeleton.playOnce('Hit3');
    }
    effect.destroy();
    assets.releaseAsset(EFFECT, 'prefab');
  } catch (error) {
    Logger.warn('The tab opens without its unlock animation:', error);
  }
  if (item.isValid) item.unlock();
}
