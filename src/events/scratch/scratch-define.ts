/**
 * The place from which the player has opened the scratch card. The numbers are used in analytics
 * reports.
 */
export enum ScratchViewOpenType {
  MAIN = 1,
  BOARD = 2,
}

/** The size of a card in cells. The index of a cell is x + y × width. */
export const ScratchBoardGridSize = { width: 4, height: 4 } as const;

/** A card hides one BIG prize and one SECOND; all its other cells are SMALL. */
export enum ScratchGroup {
  BIG = 1,
  SECOND = 2,
  SMALL = 3,
}

/** The questions that the player is asked at the card. */
export enum CommonViewType {
  /** The big prize was found: does the player want a new card? */
  GET_REWARD_AND_REFRESH,
  /** The big prize was found: does the player want to scratch the other cells all the same? */
  GET_REWARD_AND_SCRATCH,
  SCREATCH,
  /** The big prize is still hidden: does the player want to pay for a new card all the same? */
  GET_NOREWARD_AND_REFRESH,
}

export const TICKET_CHAIN = '20051';
export const TICKET = '10269';
