import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { Skeleton } from '../../engine';
import type { TabBarItem } from './tab-bar-item';

const EFFECT = 'gameassets/-views/main/func_unlock_animation';

/** The lock shakes and bursts. The item is open afterwards, also when there was nothing to see. */
export async function playUnlock(item: TabBarItem): Promise<void> {
  const assets = AssetsManager.instance;
  try {
    const effect = (await assets.loadPrefabAsync(EFFECT)).instantiate();
    if (item.isValid) item.node.addChild(effect);
    const skeleton = effect.component(Skeleton);
    skeleton.events.on('event', (name) => {
      if (name === 'CardNew' && item.isValid) item.unlock();
    });
    if (item.node.activeInHierarchy) await skeleton.playOnce('Hit3');
    effect.destroy();
    assets.releaseAsset(EFFECT, 'prefab');
  } catch (error) {
    Logger.warn(error);
  }
  if (item.isValid) item.unlock();
}
