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
    /** Candy for the road: a third of the 230 a day goes into rooms. */
    daily: 160,
    /** The share of the rooms that some rival is after, and how long it takes after arriving. */
    wantedRooms: 0.45,
    secondsToTake: 300,
  },
  halloween: {
    rivals: 4,
    daily: 11,
    pacePerLevel: 1.12,
    /** That the first pinata takes, the second, and each later one. */
    hits: [12, 30, 45],
  },
  space: { rivals: 4, daily: 450 },
} as const;
