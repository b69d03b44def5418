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

/**
 * One action of the player: the changes that it must cause, and how it is made by touch or without
 * a screen.
 */
export interface Move {
  /** Name of the move. The table at the end of a session has a row for each name. */
  readonly name: MoveName;
  /**
   * What the player must gain and lose. This is read from the tables before the move, never from
   * what the game did.
   */
  readonly change?: Amounts;
  /** Gains that depend on chance: at least `least` and at most `most` of the things in `names`. */
  readonly randomGains?: {
    readonly names: readonly string[];
    readonly least: number;
    readonly most: number;
  };
  /**
   * How many items a producer makes during the move. Live events may drop something extra with each
   * of them.
   */
  readonly productCount?: number;
  /** The page on which the finger makes the move. The default is the board. */
  readonly page?: 'board' | 'home' | 'album' | 'any';
  /**
   * The cell on which the move starts. A drag ends on the cell `to`. To tap a cell that isn't
   * selected yet, the player has to touch it twice.
   */
  readonly grid?: GameBoardGrid;
  readonly to?: GameBoardGrid;
  /** Seconds for which a person would watch the result. */
  readonly watchSeconds?: number;
  /**
   * Makes the move without a screen, by calling what the view would call. If it returns a promise,
   * time passes until the promise is settled.
   */
  byRules(): unknown;
  byTouch(touch: Touch): unknown;
}

/**
 * Returns the part of a move that is made by touch: the finger opens a window through its entrance
 * in the room, and taps one of its buttons.
 */
export const byTouchThroughEntrance = (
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
 * Returns a copy of the move that also calls `note` when it is made. A move that is offered isn't
 * always made: the finger may have to go to its page first, and the strategy chooses again there.
 */
export const addCallBeforeMove = (move: Move, note: () => unknown): Move => ({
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

/**
 * Kinds of moves, the most urgent first. For each kind, the bot asks all features, and makes the
 * first move that one of them offers.
 */
export const priorities = [
  'deliver',
  'build',
  /** Things that only have to be taken, such as rewards. */
  'collect',
  /** Items that wait for a place on the board. */
  'unpack',
  'merge',
  'store',
  'sell',
  'produce',
  /** Things to do when nothing on the board is urgent, such as most windows of live events. */
  'leisure',
  /** The last resort before the player puts the phone away. */
  'buy',
] as const;

export type Tactic = (board: BoardSnapshot) => Move | null | undefined | false;

/**
 * Removes the changes from `open` that have a reason. `open` contains what has changed since
 * `explainChangesFromNow` was called.
 */
export type Explanation = (open: Ledger, move: Move | null) => void;

/** Everything that the bot knows about one feature of the game. */
export interface BotFeature {
  readonly tactics?: Partial<Record<(typeof priorities)[number], Tactic>>;
  /** Returns the only possible move while something blocks all others, such as a guide. */
  forcedMove?(): Move | undefined;
  /**
   * Moves that are allowed, but unnecessary. They are made at random, so that rare paths are
   * played, too.
   */
  readonly whims?: readonly Tactic[];
  /**
   * What the player owns in this feature. Every change of it needs a reason, and must be saved.
   * Called right before each `explainChangesFromNow`.
   */
  holdings?(): Amounts;
  /**
   * For changes that happen without a move, or in addition to another feature's move. Notes the
   * current state and returns a function that explains the changes. That function is called once:
   * after the next move or wait, or after a restart from this state.
   */
  explainChangesFromNow?(): Explanation;
  /**
   * Set if the explanation that `explainChangesFromNow` returns is exact. It then runs before the
   * explanations that accept any change that might fit.
   */
  readonly explainsFirst?: true;
  /**
   * What the finger does when a window is in the way. The key is the path of a node on the topmost
   * view. In windows that aren't listed here, the finger taps a usual button, such as take,
   * continue or close.
   */
  readonly windows?: Readonly<Record<string, (touch: Touch) => unknown>>;
  /**
   * Whether one of the feature's windows has opened without a tap, and without the judge, which
   * normally decides which pop-ups may open.
   */
  hasPopup?(): boolean;
  /**
   * Whether something must be finished before the next move although no mask shows it, such as a
   * puzzle.
   */
  isBlocking?(): boolean;
}

export interface Bot {
  readonly temperament: Temperament;
  readonly world: World;
  readonly phone: Phone;
  /** Seconds for which the player has looked at the game. */
  readonly secondsPlayed: number;
  readonly tally: Tally;
  readonly settlements: SettlementBook;
  /** False while somebody else plays on the phone. */
  readonly isPlaying: boolean;
  readonly operator: Operator;
  /** For listeners to the game's hooks. They are removed at the end of the session. */
  readonly scope: Scope;
  /** Returns one of the choices at random. The result follows from the session's seed. */
  pick<T>(choices: readonly T[]): T | undefined;
}

/**
 * Called once for each account, before it is played. The feature's variables keep their values when
 * the app restarts.
 */
export type BotFeatureFactory = (bot: Bot) => BotFeature;

export const defineBotFeature = (create: BotFeatureFactory): BotFeatureFactory => create;
