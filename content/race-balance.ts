/**
 * How the server plays the rivals of the races. `daily` is what a player with six sittings a day puts
 * into a race, in its points. The teams of the firefly forest are in `tables/races.ts`.
 */
export const raceBalance = {
  /** Each rival's pace, from least to most, as a share of `daily`: that player then wins every second race. */
  field: [
    [0.75, 1.25],
    [0.65, 1.1],
    [0.5, 0.9],
    [0.35, 0.7],
  ],
  candy: {
    rivals: 3,
    /** Candy for the road: of the 310 that the bot earns in a day, a third goes into rooms. */
    daily: 205,
    /** The share of the rooms that some rival is after, and how long it takes after arriving. */
    wantedRooms: 0.45,
    secondsToTake: 300,
  },
  halloween: {
    rivals: 4,
    /** The bot earns 15 hammers a day. Rivals need more: hammers also pile up between two contests. */
    daily: 18,
    pacePerLevel: 1.12,
    /** That the first pinata takes, the second, and each later one. */
    hits: [12, 40, 60],
  },
  /** The bot's merges on a day from level 12 on. */
  space: { rivals: 4, daily: 640 },
} as const;
