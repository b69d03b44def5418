import type { Color } from '../../engine';
import type { BoardKind } from '../model/board-kinds';
import type { BoardEffect } from './game-board-animation-layer';

/**
 * Colours of a board's ground. The numbers are saved in the table of themes, so they must not
 * change.
 */
export enum CustomBGType {
  NORMAL = 1,
  SPACETRAVEL = 2,
  AUTUMN = 3,
  MIDAUTUMN = 4,
  SCRATCH = 5,
  BALLOON = 6,
  HALLOWEEN = 7,
  FIREFLY = 8,
  Thanksgiving = 9,
  GLACIER = 10,
  SPRITE = 11,
  CANDY = 12,
}

export interface BoardLook {
  /** Colour between the cells. */
  readonly field: Color;
  /** Colours of the cells. They alternate, beginning at the lower left. */
  readonly cells: readonly [Color, Color];
}

/**
 * Colours of each theme. If `field` is missing, the board keeps its own colour between the cells.
 */
const themes: Readonly<Partial<Record<CustomBGType, Partial<BoardLook>>>> = {
  [CustomBGType.SPACETRAVEL]: { cells: ['#D9DCFA', '#CBCFF5'] },
  [CustomBGType.AUTUMN]: { cells: ['#FFE3E8', '#FFD6DE'] },
  [CustomBGType.MIDAUTUMN]: { field: '#E09738', cells: ['#F3C9A9', '#F2D3B6'] },
  [CustomBGType.SCRATCH]: { cells: ['#BAC4F3', '#C5CBF4'] },
  [CustomBGType.BALLOON]: { field: '#E673B8', cells: ['#F6D3E8', '#F4CAE3'] },
  [CustomBGType.HALLOWEEN]: { field: '#A159BC', cells: ['#C692D9', '#C99ED9'] },
  [CustomBGType.FIREFLY]: { field: '#46B6C1', cells: ['#5AD6E0', '#70E0EB'] },
  [CustomBGType.Thanksgiving]: { field: '#E09738', cells: ['#F3C9A9', '#F2D3B6'] },
  [CustomBGType.GLACIER]: { field: '#3D8CE5', cells: ['#DFF3FF', '#CBE9FF'] },
  [CustomBGType.SPRITE]: { field: '#F1925C', cells: ['#FDC2A0', '#FFCEAE'] },
  [CustomBGType.CANDY]: { field: '#FF93BC', cells: ['#FFB6D3', '#FFC4DA'] },
};

export function boardLookFor({ colors }: BoardKind, theme = CustomBGType.NORMAL): BoardLook {
  const [odd, even] = colors.grids;
  return {
    field: `#${colors.background}`,
    cells: [`#${even}`, `#${odd}`],
    ...themes[theme],
  };
}

/**
 * Pictures and effects of the cover over items that are still covered or sealed. The pictures are
 * frames of the atlas "board".
 */
export interface CoverLook {
  readonly invisible: string;
  /** Pictures for sealed cells. If there are several, neighbouring cells use different ones. */
  readonly sealed: readonly string[];
  /** Colour of the cell below a sealed item. */
  readonly ground: Color;
  readonly reveal: BoardEffect;
  readonly release: BoardEffect;
}

const ivy: CoverLook = {
  invisible: 'cell/covered',
  sealed: ['cell/sealed-0', 'cell/sealed-1', 'cell/sealed-2'],
  ground: '#D5E8B5',
  reveal: 'uncover',
  release: 'free',
};

const covers: Readonly<Record<BoardKind['cover'], CoverLook>> = {
  ivy,
  sand: {
    invisible: 'cell/sand',
    sealed: ['cell/sand-sealed'],
    ground: '#FBEFD2',
    reveal: 'sand',
    release: 'sand',
  },
  ice: {
    invisible: 'cell/ice',
    sealed: ['cell/ice-sealed'],
    ground: '#DDF1FC',
    reveal: 'ice',
    release: 'ice',
  },
};

export const coverLookFor = ({ cover }: BoardKind): CoverLook => covers[cover];
