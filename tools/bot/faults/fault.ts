import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import type { Session } from '../session';

/** One thing that can go wrong around the game. */
export interface Fault {
  /** Shown in the report when the bot finds a fault of the game, and in the closing table. */
  readonly name: string;
  /**
   * Probability that the fault happens during a common move. During a rare move, it is several
   * times as high.
   */
  readonly odds: number;
  /** Makes the fault happen. Returns details that the name doesn't say, for the bot's report. */
  strike(): unknown;
}

/** What faults need to act on the session. */
export interface FaultContext {
  readonly session: Session;
  /**
   * Returns a random whole number from 0 up to, but not including, `limit`. It follows from the
   * session's seed.
   */
  randomBelow(limit: number): number;
  pickOne<T>(choices: readonly T[]): T;
  /**
   * Calls `act` after this many seconds of the world's time. If the bot finds a fault in the game,
   * its report lists this call as `name`.
   */
  schedule(seconds: number, name: string, act: () => unknown): void;
  /**
   * Like `schedule`, but waits for the time between two moves, when the player can change to
   * another phone.
   */
  scheduleWhilePlaying(seconds: number, name: string, act: () => unknown): void;
  /**
   * Like `schedule`, but waits until the phone wakes up from its next sleep, and acts before the
   * game notices this.
   */
  scheduleAtWakeUp(name: string, act: () => unknown): void;
}

/** Faults that are switched on together. */
export interface FaultGroup {
  readonly faults: readonly Fault[];
  /** Whether the game may log this error because of these faults. */
  isExpectedError?(error: string): boolean;
  /**
   * Backs up the server if it is time for that. Called before the game's first start, between
   * moves, and while the player is away.
   */
  backUpServerIfDue?(): Promise<void>;
}

export type FaultGroupFactory = (context: FaultContext) => FaultGroup;

/** Odds of faults that happen about fifty times a day. */
export const OFTEN = 1 / 108;
/** Odds of faults that happen once or twice a day. */
export const SELDOM = 1 / 3000;

export const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

/**
 * Whether the app that belongs to this player is still running: a restart creates a new
 * `PlayerManager`.
 */
export const isStillRunning = (player: PlayerManager | undefined): boolean =>
  player !== undefined && Entry.getManager(PlayerManager) === player;
