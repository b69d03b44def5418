import type { Slice } from '../../src/engine/assets/format';
import type { Box } from './svg';

/** One picture of an atlas, as vector art. Lengths are design units, y down as in SVG. */
export interface Picture {
  readonly width: number;
  readonly height: number;
  /**
   * The inside of an `<svg>` whose origin is the picture's upper left corner. An icon stands in it
   * as `icon()` writes it.
   */
  readonly svg: string;
  /**
   * How far shadows and hanging parts reach beyond width and height. They are drawn around the
   * node that shows the picture, which keeps the size of what is solid and can be touched.
   */
  readonly overhang?: Slice;
  /** Borders that keep their size when the picture is stretched, without the overhang. */
  readonly slice?: Slice;
  /**
   * A piece of another picture, which is drawn once for all its pieces and stands in `svg` as
   * `<image href="cut:" …>`. The renderer aborts on soft shades that a picture's edge cuts.
   */
  readonly cut?: { readonly from: Picture; readonly area: Box; readonly blur: number };
}

/** The pictures of one atlas by frame name; a name may hold "/". */
export type Pictures = Readonly<Record<string, Picture>>;
