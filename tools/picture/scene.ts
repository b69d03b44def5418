import type { AssetType, AssetValues, Node } from '../../src/engine/index';
import type { PictureScreen } from './picture-screen';

/** What a scene needs to build its picture. */
export interface SceneContext {
  /** Parent for the nodes of the scene. Its origin is the centre of the screen. */
  readonly root: Node;
  readonly screen: PictureScreen;
  /** Value of `--state`, or "" if there is none. */
  readonly state: string;
  /**
   * Loads an asset. `name` is its path, or an ending of the path that no other asset of this type
   * has.
   */
  load<T extends AssetType>(type: T, name: string): Promise<AssetValues[T]>;
}

/**
 * Builds a picture that needs more than one prefab. Each file in `scenes/` exports a scene as
 * `scene`, and the name of the file is also the name of the scene.
 */
export interface Scene {
  (context: SceneContext): void | Promise<void>;
  /** The states that `--all` draws. If omitted, `--all` draws the scene once, without a state. */
  shots?: readonly string[];
}
