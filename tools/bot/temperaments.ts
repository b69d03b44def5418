/** What kind of player the bot is. Features read it to decide which offers it takes. */
export interface Temperament {
  /** Buys with money, and spends diamonds to save time. */
  readonly pays: boolean;
  readonly watchesVideos: boolean;
  /**
   * Before doing what the game asks, taps beside the open window, or outside the area that a guide
   * leaves free.
   */
  readonly isContrary: boolean;
  /**
   * Closes everything that opens by itself, without reading it. Only matters when the bot plays by
   * touch.
   */
  readonly declines: boolean;
  /** Share of the player's moves that are whims: allowed, but unnecessary. */
  readonly whimShare: number;
  /**
   * Seconds for which the player stays on the board of a cup or of the kitchen, even if there is
   * more to do there.
   */
  readonly longestVisit: number;
  /** Seconds after which the player puts the phone away, even if there is more to do. */
  readonly longestSitting: number;
  /** Share of the nights after which the player takes a break of some days. */
  readonly breakShare: number;
}

const frugal: Temperament = {
  pays: false,
  watchesVideos: false,
  isContrary: false,
  declines: false,
  whimShare: 0,
  longestVisit: Number.POSITIVE_INFINITY,
  longestSitting: Number.POSITIVE_INFINITY,
  breakShare: 0,
};

export const temperaments = {
  /** `npm run curve` measures the pace of the game with this player. */
  frugal,
  /** This player's energy never runs out, so sittings end after a fixed time. */
  paying: { ...frugal, pays: true, whimShare: 0.02, longestSitting: 1200 },
  watching: { ...frugal, watchesVideos: true, whimShare: 0.02 },
  contrary: { ...frugal, isContrary: true, whimShare: 0.15 },
  declining: { ...frugal, declines: true, whimShare: 0.02 },
  /**
   * Leaves the boards of live events after a short time, so that all events get their turn, even if
   * they run at the same time.
   */
  restless: { ...frugal, whimShare: 0.02, longestVisit: 40 },
  /** Misses the end of some live events, and is welcomed back after long breaks. */
  casual: {
    ...frugal,
    watchesVideos: true,
    whimShare: 0.02,
    longestSitting: 1200,
    breakShare: 0.15,
  },
  /**
   * Plays for a minute or two, as between two bus stops. Live events end before the player has done
   * most of them.
   */
  hurried: { ...frugal, pays: true, watchesVideos: true, whimShare: 0.05, longestSitting: 90 },
} satisfies Record<string, Temperament>;

export function temperamentNamed(name: string): Temperament {
  const [, found] = Object.entries(temperaments).find(([key]) => key === name) ?? [];
  if (!found)
    throw new Error(
      `There is no temperament "${name}". Use one of ${Object.keys(temperaments).join(', ')}.`,
    );
  return found;
}
