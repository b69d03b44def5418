import type { Size } from '../../engine';

export enum BoardType {
  NONE = 0,
  MAIN = 1,
  CUP = 2,
  CHEF = 3,
  /** The mini board of the mid-autumn event. */
  AUTUMN = 4,
}

/** Number of columns and rows. */
export const BoardSize: Readonly<Size> = { width: 7, height: 9 };
export const MiniBoardSize: Readonly<Size> = { width: 5, height: 5 };

/** Width of the gap between two cells. `BoardGridPadding` is the border around all cells. */
export const BoardGridMargin = 1;
export const BoardGridPadding = 15;
