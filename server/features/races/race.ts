import { raceBalance } from '../../../content/tables/race-rivals';
import type { pbMsg } from '../../../src/protocol/messages';
import type { SavedAreas } from '../../messages/player';
import type { Match } from './match';

/** What a record says of the player's match. */
export interface Progress {
  readonly runId: number;
  /** Matches before this one in the run. */
  readonly round: number;
  readonly score: number;
  /** By the game's clock, which may be wrong. 0 from older games. */
  readonly scoredAt?: number;
  /** The server has told the game that the match has begun, and the game has not been paid for it. */
  readonly isUnderWay: boolean;
  /** How the match has ended for the player, where the own score alone doesn't tell. */
  readonly isWon?: boolean | undefined;
}

export interface Setting {
  readonly tables: pbMsg.ClientConfig;
  readonly round: number;
  /** The player's, from 0; what `rate` returned after the match before. */
  readonly rating: number;
  readonly random: () => number;
}

export interface LineUp {
  readonly goal: number;
  /** Of each rival, in points a day. */
  readonly paces: readonly number[];
}

/** All that sets one race apart from the others. Scores are listed by seat: the player's is 0. */
export interface Race {
  readonly type: pbMsg.EnActivityType;
  /** Each score is a room, and it matters when the player came there. */
  readonly hasRooms?: boolean;
  /** A match that is over can be left for the next one before its prize is claimed. */
  readonly canBeLeft?: boolean;
  /** Null when the save lacks the race's area. */
  readProgress(areas: SavedAreas): Progress | null;
  setUp(setting: Setting): LineUp;
  /** What a rival's points are worth, where it is not one for one. */
  scoreFor?(points: number, tables: pbMsg.ClientConfig): number;
  /** Once true, it stays true when scores rise. */
  isOver(scores: readonly number[], goal: number): boolean;
  /** Props ids. Also asked of a match that the run's end cut short. */
  prizes(match: Match): readonly string[];
  /** The player's rating after a match that is over. */
  nextRating?(match: Match): number;
}

/** Everybody runs alone, and for the player it is over at the goal. */
export const isPlayerAtGoal: Race['isOver'] = ([own = 0], goal) => own >= goal;

export const sum = (numbers: readonly number[]): number => numbers.reduce((a, b) => a + b, 0);

export const interpolate = ([least = 0, most = least]: readonly number[], luck: number): number =>
  least + (most - least) * luck;

/** Paces for a field of rivals of whom the best is a match for one who makes `daily` points a day. */
export const drawPaces = (count: number, daily: number, random: () => number): number[] =>
  raceBalance.field.slice(0, count).map((range) => daily * interpolate(range, random()));
