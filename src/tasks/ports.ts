import { BoardType } from '../board/model/game-board-define';
import { hook, slot } from '../core/port';
import { PlayerManager } from '../player/player-manager';
import type { UnclaimedData } from '../player/unclaimed-data';
import type { pbMsg } from '../protocol/messages';
import type { BaseTask } from './base-task';
import type { BaseTaskBottom } from './order-cards/base-task-bottom';
import type { LazyPart } from './strip/lazy-part';
import type { StripView } from './strip/strip-view';
import type { TaskType } from './task-interface';

/** What orders ask of the rest of the game. */
export const taskPorts = slot('taskPorts', {
  /** There are stars enough for something in the room that belongs to the board. */
  canBuild: (_board: BoardType): boolean => false,
  /** Guides may point into the strip at any moment, so it jumps where it would scroll. */
  isBeginner: (): boolean => false,
});

/** A board besides the main one. */
export interface EventBoard {
  /** The player can go there now. */
  isOpen(): boolean;
  enter(): void;
}

const closed: EventBoard = { isOpen: () => false, enter: () => {} };

/** The main board's strip leads to the first of them that is open. */
export const eventBoards = slot('eventBoards', { cup: closed, chef: closed });

/** The box of each board in which items wait for a free cell. */
export const unclaimedBoxes = slot<Partial<Record<BoardType, () => UnclaimedData | null>>>(
  'unclaimedBoxes',
  {
    [BoardType.MAIN]: () => PlayerManager.instance.userData.unclaimedData.unclaimedItemData,
  },
);

/** The card of some kinds of orders. Kinds without a family get the standard card. */
export interface CardFamily extends LazyPart<BaseTaskBottom> {
  readonly kinds: readonly TaskType[];
}

/** An entrance before the orders, or a view after them. */
export interface StripViewKind<V extends StripView = StripView> extends LazyPart<V> {
  /** The view exists on this board's strip while this holds; see `refreshTempViews`. */
  isValid(board: BoardType): boolean;
  /** Whose entrance it is. */
  readonly event?: pbMsg.EnActivityType;
}

/** What features put into the strip. */
export const strip = {
  cardFamilies: hook<CardFamily>('strip.cardFamilies'),
  entrances: hook<StripViewKind>('strip.entrances'),
  trailingViews: hook<StripViewKind>('strip.trailingViews'),
};

/** The player comes by a button of this event: its entrance is to lie on top when the strip shows it next. */
export const entranceToShow: { event: pbMsg.EnActivityType | null } = { event: null };

/** The moments of the strip on the screen at which a guide may begin. Nothing in it moves then. */
export const stripHooks = {
  /** The cards have come to their places. */
  settled: hook<(board: BoardType) => void>('strip.settled'),
  /** This order has got its card. */
  cardShown: hook<(task: BaseTask) => void>('strip.cardShown'),
  /** No order is open, and the prompt says so. */
  emptied: hook<(board: BoardType) => void>('strip.emptied'),
};
