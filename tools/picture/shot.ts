import type { Insets, Size } from '../../src/engine';
import type { Places } from './strayed';

/** A picture to draw: a scene in one of its states, or a prefab. */
export interface Shot {
  readonly name: string;
  /** The scene's state, as in `--state`. "" draws the scene without a state; prefabs have none. */
  readonly state: string;
}

export interface ShotJob extends Shot {
  readonly width: number;
  readonly height: number;
  /** The edges of the screen that the notch, the home bar and the host's buttons cover. */
  readonly safeArea?: Partial<Insets>;
  /**
   * Size of the screen until the scene is ready. Only then does the screen get its `width` and
   * `height`.
   */
  readonly turnedFrom?: Size;
  /** Positions of the nodes on a screen that had its final size from the start. */
  readonly usual?: Places;
  /** Seconds that pass between the end of the scene and the picture. */
  readonly wait: number;
  readonly file: string;
}

/** What the program finds out about a picture. */
export interface Inspection {
  /** Names of the windows that the picture shows. */
  readonly windows: readonly string[];
  readonly faults: readonly string[];
  /** Positions of the nodes. Only known if `turnedFrom` is set. */
  readonly places?: Places;
}

/** Everything that can be drawn. */
export interface Catalog {
  /** For each scene, the states that `--all` draws. */
  readonly scenes: Readonly<Record<string, readonly string[]>>;
  readonly prefabs: readonly string[];
  /** Names of all windows that exist in any build of the game. */
  readonly windows: readonly string[];
}

/** Returns what to write after `npm run picture --` to draw only this shot. */
export const argumentsToDraw = ({ name, state }: Shot): string =>
  state ? `${name} --state ${state}` : name;
