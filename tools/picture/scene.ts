import type { Screen } from '../../src/engine/host/node/open-screen';
import type { Node } from '../../src/engine/index';

/** What a scene is given to build a picture with. */
export interface Stand {
  /** Its origin is the middle of the screen. */
  readonly root: Node;
  readonly screen: Screen;
  /** What --state asked for, "" for the usual one. */
  readonly state: string;
  /** Makes a prefab; `name` is its asset path or a unique end of it. */
  prefab(name: string): Promise<Node>;
}

/**
 * A picture that is more than one prefab. Each file of `scenes/` exports one as `scene`; the file's
 * name is its name.
 */
export type Scene = (stand: Stand) => void | Promise<void>;
