import type { Size } from '../../engine';

export enum BoardType {
  NONE = 0,
  MAIN = 1,
  CUP = 2,
  CHEF = 3,
  /** The little board of the mid-autumn event. */
  AUTUMN = 4,
}

/** In cells. */
export const BoardSize: Readonly<Size> = { width: 7, height: 9 };
export const MiniBoardSize: Readonly<Size> = { width: 5, height: 5 };

/** Between two cells, and round them all. */
export const BoardGridMargin = 1;
export const BoardGridPadding = 15;
