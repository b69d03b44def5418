import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioPath } from '../../core/audio-path';
import { Logger } from '../../core/logger';
import { Skeleton, uiSound } from '../../engine';
import type { TabBarItem } from './tab-bar-item';

const EFFECT = 'gameassets/-views/main/func_unlock_animation';

const running = new WeakMap<TabBarItem, Promise<void>>();

/**
 * Shows how the tab's lock bursts, and unlocks the tab. If a new level and a guide both request
 * this, the animation plays only once, and both wait for it.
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

/** Shows how the item's lock bursts, and unlocks the item, even if the animation can't be shown. */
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
