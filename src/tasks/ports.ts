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

/** What the orders need from the rest of the game. */
export const taskPorts = slot('taskPorts', {
  /**
   * Whether the player can build something in the room that belongs to the board, or go to the next
   * room.
   */
  canBuild: (_board: BoardType): boolean => false,
  /**
   * Whether the player is new to the game. Guides may then point at the strip at any moment, so the
   * strip jumps to a place instead of scrolling there.
   */
  isBeginner: (): boolean => false,
});

/** A board besides the main one, which belongs to a live event. */
export interface EventBoard {
  /** Whether the player can go to the board now. */
  isOpen(): boolean;
  enter(): void;
}

const closed: EventBoard = { isOpen: () => false, enter: () => {} };

/** The strip of the main board has a button for the first of these boards that is open. */
export const eventBoards = slot('eventBoards', { cup: closed, chef: closed });

/** For each board, the box with the items that wait for a free cell. */
export const unclaimedItemBoxes = slot<Partial<Record<BoardType, () => UnclaimedData | null>>>(
  'unclaimedItemBoxes',
  {
    [BoardType.MAIN]: () => PlayerManager.instance.userData.unclaimedData.unclaimedItemData,
  },
);

/** A special order card for some types of orders. All other types use the standard card. */
export interface CardFamily extends LazyPart<BaseTaskBottom> {
  readonly kinds: readonly TaskType[];
}

/**
 * The events' entrances from left to right, for events that open at the same time. The entrance of
 * an event that opens later comes after those that the player already sees.
 */
export const entranceOrder = [
  'jigsaw',
  'butterfly',
  'cup',
  'rose',
  'chef',
  'space',
  'candy',
  'pet',
  'midAutumn',
  'scratch',
  'balloon',
  'halloween',
  'firefly',
  'dream',
  'workshop',
] as const;

export type EntranceName = (typeof entranceOrder)[number];

/** An entrance before the orders in the strip, or a view after them. */
export interface StripViewKind<V extends StripView = StripView> extends LazyPart<V> {
  /**
   * Whether the view should exist in this board's strip now. `refreshTempViews` asks this, then
   * creates or removes the view.
   */
  isValid(board: BoardType): boolean;
  /** Decides the entrance's place. Views without a name come last, in the order of the features. */
  readonly name?: EntranceName;
  /** The live event that the entrance belongs to. */
  readonly event?: pbMsg.EnActivityType;
}

/** The views and cards that features add to the order strip. */
export const strip = {
  cardFamilies: hook<CardFamily>('strip.cardFamilies'),
  entrances: hook<StripViewKind>('strip.entrances'),
  trailingViews: hook<StripViewKind>('strip.trailingViews'),
};

/**
 * The event whose entrance must lie on top of the pile when the strip is shown next, because the
 * player comes from another button of that event.
 */
export const entranceToShow: { event: pbMsg.EnActivityType | null } = { event: null };

/**
 * Hooks for moments at which a guide may start, because nothing in the strip of order cards is
 * moving.
 */
export const stripHooks = {
  /** Called when the cards have reached their places. */
  settled: hook<(board: BoardType) => void>('strip.settled'),
  /** Called when the card of an order has appeared in the strip. */
  cardShown: hook<(task: BaseTask) => void>('strip.cardShown'),
  /** Called when no order is open and the strip shows a text that says so. */
  emptied: hook<(board: BoardType) => void>('strip.emptied'),
};
