/** The player's state in the race. The numbers are saved in the record. */
export enum CandyMatchState {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** The player has finished, but hasn't claimed the prize yet. */
  END = 3,
}

export const CANDY_ASSETS = 'remote/-candy';

/**
 * Number of the last room, the finish. It has no rewards of its own, but gives the prizes for the
 * four places.
 */
export const LAST_ROOM = 7;
export const RACERS = 4;
