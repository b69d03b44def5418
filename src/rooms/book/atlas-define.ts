/** The books of the collection. Saved. */
export enum AtlasType {
  ITEM = 1,
  ROOM = 2,
  CUP = 3,
  CHEF = 4,
}

/** What is known of a thing, and of a whole chain. Saved. */
export enum AtlasState {
  INIT = 0,
  /** Found; its reward waits. */
  UNLOCK = 1,
  REWARD = 2,
}
