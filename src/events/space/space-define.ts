/** The player's state in the race. The numbers are saved in the record. */
export enum SpaceStatus {
  NONE = 0,
  /** A stage is chosen, but the player has not queued for it yet. */
  WAITFORFIGHT = 1,
  FIGHTING = 2,
  MATCHING = 3,
}

/** How the race window was opened. The numbers are used in analytics reports. */
export enum SpaceOpenType {
  TargetReached = 0,
  Button = 1,
  Entrance = 2,
}

export const SPACE_ASSETS = 'remote/-spaceTravel';

/** Number of gifts for finishing a stage, whatever the player's place. The final stage has none. */
export const STAGE_GIFTS = 2;
