/** Where the player came from. The numbers go into reports. */
export enum ScratchViewOpenType {
  MAIN = 1,
  BOARD = 2,
}

/** In grids; a grid's index is x + y × width. */
export const ScratchBoardGridSize = { width: 4, height: 4 } as const;

/** A card hides one BIG prize and one SECOND; all its other grids are SMALL. */
export enum ScratchGroup {
  BIG = 1,
  SECOND = 2,
  SMALL = 3,
}

/** What the player is asked. */
export enum CommonViewType {
  /** The big prize is out: a new card? */
  GET_REWARD_AND_REFRESH,
  /** The big prize is out: scratch the rest all the same? */
  GET_REWARD_AND_SCRATCH,
  SCREATCH,
  /** The big prize is still hidden: pay for a new card all the same? */
  GET_NOREWARD_AND_REFRESH,
}

export const TICKET_CHAIN = '20051';
export const TICKET = '10269';
