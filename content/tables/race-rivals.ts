/**
 * How the server plays the rivals in races. `daily` is the number of points that a player with six
 * sittings a day earns in that race each day. It was measured with the test bot, a program that
 * plays the game like such a player.
 */
export const raceBalance = {
  /**
   * Lowest and highest pace of each rival, as a share of `daily`. With these, a player with six
   * sittings a day wins every second race.
   */
  field: [
    [0.75, 1.25],
    [0.65, 1.1],
    [0.5, 0.9],
    [0.35, 0.7],
  ],
  candy: {
    rivals: 3,
    /**
     * Only counts the candy for walking along the road. The test bot finishes the road in 22 hours,
     * and spends the rest of its candy on rooms.
     */
    daily: 245,
    /**
     * Share of the rooms that a rival tries to occupy, and the seconds that the rival waits in the
     * room before doing so.
     */
    wantedRooms: 0.45,
    secondsToTake: 300,
  },
  firefly: {
    /**
     * Slightly more than the 220 fireflies that the test bot catches in a day while the event is
     * open.
     */
    daily: 230,
    /**
     * Lowest and highest pace of each teammate and each opponent. This race uses it in place of
     * `field`. Both teams are equally strong, so the player's own catch decides.
     */
    pace: [0.7, 1.3],
  },
  halloween: {
    rivals: 4,
    /**
     * The test bot earns 15 hammers a day. Rivals need more, because players also collect hammers
     * between two contests.
     */
    daily: 18,
    pacePerLevel: 1.12,
  },
  /** Here, `daily` is the number of merges that the test bot makes each day from level 12 on. */
  space: { rivals: 4, daily: 800 },
} as const;
