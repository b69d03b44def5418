import { AssetsManager } from '../core/assets/assets-manager';
import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { fade, fadeAway, type Node } from '../engine';

/** Its pictures are those of the loading screen: the device has them. */
const PREFAB = 'gameassets/room/late_room';

/**
 * Shows the neighbours at work in place of a room that is still on its way. Returns what takes them
 * away again.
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
  void loadWhileWanted('What stands for a late room', load, () => isWanted);
  return () => {
    isWanted = false;
    if (scene?.isValid) fadeAway(scene, 0.3);
  };
}
