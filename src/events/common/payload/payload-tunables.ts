/** The numbers of a payload event, as they are where the table has no row. */
export const payloadDefaults = {
  /** The chance of a birth, in percent, and what an order adds that wants the item's successor. */
  baseRate: -30,
  taskRate: 20,
  /** Points of the pool for one percent. */
  poolScoreFactor: 4,
  /** Percent for an item of level 6, and for each level above or below. */
  itemRateBase: 30,
  itemRateStep: 4,
  /** Energy for one point of the pool. */
  energyFactor: 4,
  /** A rare one needs this pool, these seconds since the last, and an item of this level. */
  rareScore: 100,
  rareInterval: 600,
  rareLevel: 6,
  /** Seconds from the login to the first binge, and from the start of one to the next. */
  bingeOnlineInterval: 900,
  bingeAppearInterval: 600,
  /** A binge needs more items than this without a payload, and this pool. */
  bingeGridCount: 10,
  bingeScore: 180,
  bingeLastInterval: 300,
} as const;

export type PayloadTunable = keyof typeof payloadDefaults;
