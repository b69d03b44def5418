/** The collections. Saved. */
export enum AtlasType {
  ITEM = 1,
  ROOM = 2,
  CUP = 3,
  CHEF = 4,
}

/** What is known of an item, and of a whole chain. Saved. */
export enum AtlasState {
  INIT = 0,
  /** Found; its reward waits. */
  UNLOCK = 1,
  REWARD = 2,
}
