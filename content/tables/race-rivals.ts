/**
 * How the server plays the rivals of the races. `daily` is what a player with six sittings a day puts
 * into a race, in its points.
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
    /** Candy for the road, which the bot walks in 22 hours. The rest of its candy goes into rooms. */
    daily: 245,
    /** The share of the rooms that some rival is after, and how long it takes after arriving. */
    wantedRooms: 0.45,
    secondsToTake: 300,
  },
  firefly: {
    /** The bot catches about 220 a day over a run. */
    daily: 230,
    /** Of each mate and each rival alike, in place of `field`: the player's own catch tips the scale. */
    pace: [0.7, 1.3],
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
  space: { rivals: 4, daily: 800 },
} as const;
