import type { Slice } from '../../src/engine/assets/format';

/** One picture of an atlas, as vector art. Lengths are design units, y down as in SVG. */
export interface Picture {
  readonly width: number;
  readonly height: number;
  /** The inside of an `<svg viewBox="0 0 width height">`. */
  readonly svg: string;
  readonly slice?: Slice;
}

/** The pictures of one atlas by frame name; a name may hold "/". */
export type Pictures = Readonly<Record<string, Picture>>;
