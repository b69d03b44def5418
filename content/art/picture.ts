import type { Slice } from '../../src/engine/assets/format';
import type { Box } from './svg';

/**
 * A picture as vector art, usually one frame of an atlas. Lengths are in design units, and y points
 * down as in SVG.
 */
export interface Picture {
  readonly width: number;
  readonly height: number;
  /**
   * Content of an `<svg>` element whose origin is the picture's upper left corner. Icons must be
   * written with `icon()`.
   */
  readonly svg: string;
  /**
   * How far shadows and hanging parts reach beyond width and height at each side. They are drawn
   * outside the node that shows the picture, so the node is as large as the solid part that can be
   * touched.
   */
  readonly overhang?: Slice;
  /**
   * Borders that keep their size when the picture is stretched. The overhang isn't part of them.
   */
  readonly slice?: Slice;
  /**
   * A section of another picture, which `svg` includes as `<image href="cut:" …>`. The other
   * picture is drawn only once for all its sections. Don't put a clipped copy into `svg` instead:
   * the renderer aborts if a picture's edge cuts through a blurred shape.
   */
  readonly cut?: { readonly from: Picture; readonly area: Box; readonly blur: number };
}

/** The pictures of one atlas by frame name. A name may contain "/". */
export type Pictures = Readonly<Record<string, Picture>>;
