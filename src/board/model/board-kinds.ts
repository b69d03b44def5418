import { FoodBoardModel, MainboardModel, SummerBoardModel } from '../../config/models';
import type { Size } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import type { LayoutRow } from './game-board';
import { BoardSize, BoardType, MiniBoardSize } from './game-board-define';
import { ItemState } from './item-define';

/**
 * Start layout, look and rewards of a kind of board. A few rules also check the board's type
 * directly.
 */
export interface BoardKind {
  readonly size: Readonly<Size>;
  layout(): readonly LayoutRow[];
  /** Id of the item that a bubble leaves behind when its time is over; empty for none. */
  bubbleBreakItemId(): string;
  /** The resource that the player gets for selling an item. */
  readonly saleResource: ResourceType;
  readonly colors: BoardColors;
  readonly hasBackground: boolean;
  /** The picture over items that are still covered or sealed. */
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

/**
 * Returns the start layout of one cup. All cups share one table, in which the row ids of a cup
 * begin with its `prefix`.
 */
export const cupLayout = (prefix: string): readonly LayoutRow[] =>
  SummerBoardModel.modelsArray.filter(({ id }) => id.startsWith(prefix));

export const boardKinds: Readonly<Record<Exclude<BoardType, BoardType.NONE>, BoardKind>> = {
  [BoardType.MAIN]: main,
  // The board of the summer cup. The other cups define kinds of their own.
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
