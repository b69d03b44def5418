import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import type { Session } from '../session';

/** One thing that can go wrong round a game. */
export interface Fault {
  /** As the run's story and the closing table tell it. */
  readonly name: string;
  /** The chance that it comes with a common move; with a rare one it is several times as high. */
  readonly odds: number;
  /** Returns what the name doesn't say, for the story. */
  strike(): unknown;
}

/** What a fault has to do with. */
export interface FaultContext {
  readonly session: Session;
  /** A whole number from 0 on, by the session's seed. */
  randomBelow(limit: number): number;
  pickOne<T>(choices: readonly T[]): T;
  /** Something happens that much later, in the world's seconds. The story tells of it too. */
  schedule(seconds: number, name: string, act: () => unknown): void;
  /** The same between two moves: the player may go on with another phone then. */
  scheduleWhilePlaying(seconds: number, name: string, act: () => unknown): void;
  /** The same at the end of the next sleep, before the game knows that it is over. */
  scheduleAtWakeUp(name: string, act: () => unknown): void;
}

/** Faults that are switched on together. */
export interface FaultGroup {
  readonly faults: readonly Fault[];
  /** The game may well complain of them. */
  isExpectedError?(error: string): boolean;
  /** Runs before the first start, between moves, and while the player is away. */
  watch?(): Promise<void>;
}

export type FaultGroupFactory = (context: FaultContext) => FaultGroup;

/** Fifty times a day. */
export const OFTEN = 1 / 108;
/** Once or twice a day. */
export const SELDOM = 1 / 3000;

export const [MINUTE, HOUR, DAY] = [60, 3600, 86_400];

/** Whether the app has not been started again since this was its player. */
export const isRunning = (player: PlayerManager | undefined): boolean =>
  player !== undefined && Entry.getManager(PlayerManager) === player;
