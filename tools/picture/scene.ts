import type { AssetType, AssetValues, Node } from '../../src/engine/index';
import type { PictureScreen } from './picture-screen';

/** What a scene is given to build a picture with. */
export interface SceneContext {
  /** Its origin is the middle of the screen. */
  readonly root: Node;
  readonly screen: PictureScreen;
  /** What --state asked for, "" for the usual one. */
  readonly state: string;
  /** `name` is the asset's path or a unique end of it. */
  load<T extends AssetType>(type: T, name: string): Promise<AssetValues[T]>;
}

/**
 * A picture that is more than one prefab. Each file of `scenes/` exports one as `scene`; the file's
 * name is its name.
 */
export interface Scene {
  (context: SceneContext): void | Promise<void>;
  /** The states that --all draws; without this, the usual one. */
  shots?: readonly string[];
}
