/** Saved. */
export enum CandyMatchState {
  WAITING = 0,
  SEARCHING = 1,
  MATCHING = 2,
  /** Finished, and not claimed yet. */
  END = 3,
}

export const CANDY_ASSETS = 'remote/-candy';

/** The finish: it has the prizes of the places, and no rewards of its own. */
export const LAST_ROOM = 7;
export const RACERS = 4;
