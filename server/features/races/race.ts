import { raceBalance } from '../../../content/tables/race-rivals';
import type { pbMsg } from '../../../src/protocol/messages';
import type { SavedAreas } from '../../messages/player';
import type { Match } from './match';

/** What a record says about the player's match in a race. */
export interface Progress {
  readonly runId: number;
  /** Number of matches that the player finished before this one in the same run. */
  readonly round: number;
  readonly score: number;
  /**
   * When the score last rose, by the device's clock, which may be wrong. 0 if an older version of
   * the game has saved the record.
   */
  readonly scoredAt?: number;
  /**
   * Whether the server has told the game that the match has begun, and the game hasn't received the
   * prize yet.
   */
  readonly isUnderWay: boolean;
  /**
   * Whether the player has won or lost. Only set for races in which the player's own score doesn't
   * show it.
   */
  readonly isWon?: boolean | undefined;
}

export interface Setting {
  readonly tables: pbMsg.ClientConfig;
  readonly round: number;
  /**
   * The player's rating, from 0 up. In some races, it decides how difficult a match is. It is the
   * result of `nextRating` after the previous match.
   */
  readonly rating: number;
  readonly random: () => number;
}

export interface LineUp {
  readonly goal: number;
  /** The speed of each rival, in points per day. */
  readonly paces: readonly number[];
}

/**
 * Everything in which the races differ. Lists of scores are ordered by seat, and the player's seat
 * is 0.
 */
export interface Race {
  readonly type: pbMsg.EnActivityType;
  /**
   * Whether a score is the number of the room that the player has reached. Then the match also
   * stores when the player reached each room, because these times decide who is ahead in a room and
   * who can occupy it.
   */
  readonly hasRooms?: boolean;
  /** Whether the player can join the next match before claiming the prize of a finished one. */
  readonly canBeLeft?: boolean;
  /** Returns null if the save doesn't contain this race's data. */
  readProgress(areas: SavedAreas): Progress | null;
  drawGoalAndPaces(setting: Setting): LineUp;
  /** Converts a rival's points to a score. Omitted if both are the same. */
  scoreFor?(points: number, tables: pbMsg.ClientConfig): number;
  /**
   * Whether the match is over with these scores. Once true, the result must stay true when scores
   * rise.
   */
  isOver(scores: readonly number[], goal: number): boolean;
  /**
   * Returns the player's prizes, as ids in the props table. Also called for a match that was not
   * finished before the live event ended.
   */
  earnedPrizePropsIds(match: Match): readonly string[];
  /** Returns the player's rating after a finished match. */
  nextRating?(match: Match): number;
}

/** For races in which everybody runs alone: the match is over when the player reaches the goal. */
export const isPlayerAtGoal: Race['isOver'] = ([own = 0], goal) => own >= goal;

export const sum = (numbers: readonly number[]): number => numbers.reduce((a, b) => a + b, 0);

export const interpolate = ([least = 0, most = least]: readonly number[], luck: number): number =>
  least + (most - least) * luck;

/**
 * Returns random speeds for `count` rivals. The fastest is a fair opponent for a player who makes
 * `daily` points a day.
 */
export const drawPaces = (count: number, daily: number, random: () => number): number[] =>
  raceBalance.field.slice(0, count).map((range) => daily * interpolate(range, random()));
