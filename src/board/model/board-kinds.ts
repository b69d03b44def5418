import { FoodBoardModel, MainboardModel, SummerBoardModel } from '../../config/models';
import type { Size } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import type { LayoutRow } from './game-board';
import { BoardSize, BoardType, MiniBoardSize } from './game-board-define';
import { ItemState } from './item-define';

/** How a board begins, what it looks like and what it pays. Some rules ask for its type besides. */
export interface BoardKind {
  readonly size: Readonly<Size>;
  layout(): readonly LayoutRow[];
  /** What a bubble leaves when its time is over. */
  bubbleBreakItemId(): string;
  /** What selling pays. */
  readonly saleResource: ResourceType;
  readonly colors: BoardColors;
  readonly hasBackground: boolean;
  /** What lies over the items that aren't free yet. */
  readonly cover: 'ivy' | 'sand' | 'ice';
}

interface BoardColors {
  readonly background: string;
  readonly grids: readonly [string, string];
}

const main: BoardKind = {
  size: BoardSize,
  layout: () => MainboardModel.modelsArray,
  bubbleBreakItemId: () => '10215',
  saleResource: ResourceType.Star,
  colors: { background: 'e6cfb4', grids: ['fff5e4', 'fbebd3'] },
  hasBackground: true,
  cover: 'ivy',
};

/** The cups share one table; the ids of a cup's rows begin alike. */
export const cupLayout = (prefix: string): readonly LayoutRow[] =>
  SummerBoardModel.modelsArray.filter(({ id }) => id.startsWith(prefix));

export const boardKinds: Readonly<Record<Exclude<BoardType, BoardType.NONE>, BoardKind>> = {
  [BoardType.MAIN]: main,
  // The summer cup's. Other cups give their boards a kind of their own.
  [BoardType.CUP]: {
    ...main,
    layout: () => cupLayout('16200'),
    bubbleBreakItemId: () => '1610031',
    cover: 'sand',
    saleResource: ResourceType.CupStar,
    colors: { background: '9fd3ea', grids: ['eefaff', 'dcf1fb'] },
  },
  [BoardType.CHEF]: {
    ...main,
    layout: () => FoodBoardModel.modelsArray,
    bubbleBreakItemId: () => '1620077',
    cover: 'ice',
    colors: { background: 'f4b973', grids: ['ffd6af', 'ffdbb9'] },
  },
  [BoardType.AUTUMN]: {
    ...main,
    size: MiniBoardSize,
    layout: () => [2, 3].map((x) => ({ grid: [x, 0], item: '1740010', type: ItemState.Normal })),
    bubbleBreakItemId: () => '',
    colors: { ...main.colors, grids: ['ffe3e8', 'ffd6de'] },
    hasBackground: false,
  },
};
