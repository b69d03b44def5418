/** Saved. */
export enum SpaceStatus {
  NONE = 0,
  /** A stage is chosen, and the player has not queued for it. */
  WAITFORFIGHT = 1,
  FIGHTING = 2,
  MATCHING = 3,
}

/** How the race screen was opened. The numbers go into reports. */
export enum SpaceOpenType {
  TargetReached = 0,
  Button = 1,
  Entrance = 2,
}

export const SPACE_ASSETS = 'remote/-spaceTravel';

/** Each stage but the last gives so many, whatever the player's place. */
export const STAGE_GIFTS = 2;
