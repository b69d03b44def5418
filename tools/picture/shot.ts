import type { Insets, Size } from '../../src/engine';
import type { Places } from './strayed';

/** One picture: a scene in a state, or a prefab. */
export interface Shot {
  readonly name: string;
  /** "" for the usual one. */
  readonly state: string;
}

export interface ShotJob extends Shot {
  readonly width: number;
  readonly height: number;
  /** What the notch, the home bar and the host's buttons cover. */
  readonly safeArea?: Partial<Insets>;
  /** The screen has this size until the scene is set. */
  readonly turnedFrom?: Size;
  /** Where things stand on a screen that was never turned. */
  readonly usual?: Places;
  /** Seconds that pass after the scene is set. */
  readonly wait: number;
  readonly file: string;
}

/** What a picture shows, as far as a program can tell. */
export interface Inspection {
  /** The names of the windows on it. */
  readonly windows: readonly string[];
  readonly faults: readonly string[];
  /** With `turnedFrom`. */
  readonly places?: Places;
}

/** All that can be drawn. */
export interface Catalog {
  /** The states that --all draws, by scene. */
  readonly scenes: Readonly<Record<string, readonly string[]>>;
  readonly prefabs: readonly string[];
  /** The names of the windows of all builds. */
  readonly windows: readonly string[];
}

/** What to type after `npm run picture --` to draw it alone. */
export const titleOf = ({ name, state }: Shot): string =>
  state ? `${name} --state ${state}` : name;
