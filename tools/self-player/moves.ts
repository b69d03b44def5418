import type { GameBoardBubble } from '../../src/board/model/game-board-bubble';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import type { WareHouseGrid } from '../../src/player/user-unclaimed-item-model';
import type { BaseTask } from '../../src/tasks/base-task';

/** All that a player can do with one touch, or with two where a thing has to be chosen first. */
export type Move =
  | { readonly kind: 'tap'; readonly grid: GameBoardGrid }
  | { readonly kind: 'openBox'; readonly grid: GameBoardGrid }
  | { readonly kind: 'sell'; readonly grid: GameBoardGrid }
  | { readonly kind: 'store'; readonly grid: GameBoardGrid }
  | { readonly kind: 'drag'; readonly grid: GameBoardGrid; readonly to: GameBoardGrid }
  | { readonly kind: 'deliver'; readonly task: BaseTask }
  | { readonly kind: 'build'; readonly objectId: string }
  | { readonly kind: 'claim'; readonly itemId: string }
  | { readonly kind: 'takeBack'; readonly slot: WareHouseGrid }
  | { readonly kind: 'freeBubble'; readonly bubble: GameBoardBubble }
  | { readonly kind: 'refill' }
  | { readonly kind: 'nextRoom' };

export type MoveKind = Move['kind'];
export type MoveOf<Kind extends MoveKind> = Extract<Move, { readonly kind: Kind }>;

/** One function for each kind of move. */
export type MoveTable<Result> = {
  readonly [Kind in MoveKind]: (move: MoveOf<Kind>) => Result;
};

export const dispatch = <Result>(table: MoveTable<Result>, move: Move): Result =>
  (table[move.kind] as (move: Move) => Result)(move);
