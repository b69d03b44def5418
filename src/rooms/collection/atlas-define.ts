/** The collections. These numbers are saved. */
export enum AtlasType {
  ITEM = 1,
  ROOM = 2,
  CUP = 3,
  CHEF = 4,
}

/** State of an item, or of a whole chain. These numbers are saved. */
export enum AtlasState {
  INIT = 0,
  /** The item was found, but its reward isn't claimed yet. */
  UNLOCK = 1,
  REWARD = 2,
}
