import { AssetsManager } from '../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { fade, fadeOutAndDestroy, type Node } from '../engine';

/**
 * Prefab of the scene that is shown while a room is loading. Its pictures are those of the loading
 * screen, so they are already on the device.
 */
const PREFAB = 'gameassets/room/late_room';

/**
 * Shows a scene with the neighbours at work while a room is still loading. Returns a function that
 * removes the scene.
 */
export function showPlaceholderRoom(parent: Node): () => void {
  let isWanted = true;
  let scene: Node | null = null;
  const load = async () => {
    const prefab = await AssetsManager.instance.loadPrefabAsync(PREFAB);
    scene = prefab.instantiate();
    scene.on('destroyed', () => AssetsManager.release(PREFAB, 'prefab'));
    if (!isWanted) {
      scene.destroy();
      return;
    }
    scene.active = false;
    parent.addChild(scene);
    fade(scene, true);
  };
  void retryLoadWhileWanted('The placeholder for a late room', load, () => isWanted);
  return () => {
    isWanted = false;
    if (scene?.isValid) fadeOutAndDestroy(scene, 0.3);
  };
}
