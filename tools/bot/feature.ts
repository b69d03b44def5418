import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import type { Scope } from '../../src/core/port';
import type { BoardSnapshot } from './board-snapshot';
import type { Amounts, Ledger } from './ledger';
import type { MoveName } from './move-names';
import type { Operator } from './operator';
import type { Phone } from './phone';
import type { SettlementBook } from './settlements';
import type { Tally } from './tally';
import type { Temperament } from './temperaments';
import type { Touch } from './touch';
import type { World } from './world';

/** One action of a player, with what it is to change and the two ways to make it. */
export interface Move {
  /** Its row in the closing table. */
  readonly name: MoveName;
  /** Read from the tables before the move, never from what the game then did. */
  readonly change?: Amounts;
  /** Gains that chance decides: which can come, and how many of them. */
  readonly randomGains?: {
    readonly names: readonly string[];
    readonly least: number;
    readonly most: number;
  };
  /** How many items a producer makes for it: with each, any event may drop something. */
  readonly productCount?: number;
  /** Where the finger makes it: on the board, unless said otherwise. */
  readonly page?: 'board' | 'home' | 'album' | 'any';
  /** The cell that it begins on, and the one that a drag ends on. Selecting a cell takes a touch. */
  readonly grid?: GameBoardGrid;
  readonly to?: GameBoardGrid;
  /** Seconds for which a person watches the result. */
  readonly watchSeconds?: number;
  /** Calls what the view would call. Time passes while a returned promise is pending. */
  byRules(): unknown;
  byTouch(touch: Touch): unknown;
}

/** The finger's part of a move: from the room through an entrance to one button of its window. */
export const throughEntrance = (
  entrance: number,
  button: Parameters<Touch['tap']>[0],
): Pick<Move, 'page' | 'byTouch'> => ({
  page: 'home',
  async byTouch(touch) {
    await touch.tapEntrance(entrance);
    await touch.tap(button);
  },
});

/**
 * The same move, with a note that it is made. Not every move that is offered is: the finger may have to
 * go to its page first, where the strategy chooses again.
 */
export const callWhenMade = (move: Move, note: () => unknown): Move => ({
  ...move,
  byRules() {
    note();
    return move.byRules();
  },
  byTouch(touch) {
    note();
    return move.byTouch(touch);
  },
});

/** In this order the strategy asks all features; the first move that is offered is made. */
export const priorities = [
  'deliver',
  'build',
  /** What is free and only has to be taken. */
  'collect',
  /** What comes to the board and needs room there. */
  'unpack',
  'merge',
  'store',
  'sell',
  'produce',
  /** What is done when the board has nothing urgent: most windows of events. */
  'leisure',
  /** The last resort before the phone is put away. */
  'buy',
] as const;

export type Tactic = (board: BoardSnapshot) => Move | null | undefined | false;

/** Takes out of `open` what has happened for a reason since the watch began. */
export type Explanation = (open: Ledger, move: Move | null) => void;

/** All that the bot knows of one feature of the game. */
export interface BotFeature {
  readonly tactics?: Partial<Record<(typeof priorities)[number], Tactic>>;
  /** While something holds the screen, as a guide does: the only move there is. */
  forcedMove?(): Move | undefined;
  /** Allowed but needless moves, made by chance so that rare paths are played too. */
  readonly whims?: readonly Tactic[];
  /**
   * What the player has of this feature. Every change of it needs a reason, and must be saved. Asked
   * for right before each `watch`.
   */
  holdings?(): Amounts;
  /**
   * For what changes without a move, or on top of another feature's move. Notes the present state;
   * the explanation runs once, after the next move or wait, or after a restart from this state.
   */
  watch?(): Explanation;
  /** Its explanation is exact, and so comes before those that take whatever fits them. */
  readonly explainsFirst?: true;
  /**
   * What the finger does when a node of this path is on the topmost view and in the way. A window
   * that is not named here gets its usual button: take, go on, or close.
   */
  readonly windows?: Readonly<Record<string, (touch: Touch) => unknown>>;
  /** A window of its own has opened by itself, outside the pop-up flows. */
  hasPopup?(): boolean;
  /** Something without a mask, such as a puzzle, must be seen through before the next move. */
  isBlocking?(): boolean;
}

export interface Bot {
  readonly temperament: Temperament;
  readonly world: World;
  readonly phone: Phone;
  /** Seconds that the player looked at the game. */
  readonly secondsPlayed: number;
  readonly tally: Tally;
  readonly settlements: SettlementBook;
  /** False while somebody else plays on the phone. */
  readonly isPlaying: boolean;
  readonly operator: Operator;
  /** For listening to the game's hooks; it lasts as long as the session. */
  readonly scope: Scope;
  /** One of them, by the session's seed. */
  pick<T>(choices: readonly T[]): T | undefined;
}

/** Runs once for each session, before the game starts; its state outlives the app's restarts. */
export type BotFeatureFactory = (bot: Bot) => BotFeature;

export const defineBotFeature = (create: BotFeatureFactory): BotFeatureFactory => create;
