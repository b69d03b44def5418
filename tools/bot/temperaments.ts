/** What kind of player the bot is. Features read it to decide which offers it takes. */
export interface Temperament {
  /** Buys with money, and spends diamonds to save time. */
  readonly pays: boolean;
  readonly watchesVideos: boolean;
  /** Turns offers down, and taps everywhere but where it is asked to. */
  readonly isContrary: boolean;
  /** By touch: closes whatever comes, unread. */
  readonly declines: boolean;
  /** The part of its moves that are whims. */
  readonly whimShare: number;
  /** Seconds that it stays on the board of a cup or of the kitchen while there is work there. */
  readonly longestVisit: number;
  /** Seconds after which it puts the phone away although there is more to do. */
  readonly longestSitting: number;
  /** The part of its nights that begin a break of some days. */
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
  /** The player for whom the curve is made. */
  frugal,
  /** Its energy never runs out, so the clock ends its sittings. */
  paying: { ...frugal, pays: true, whimShare: 0.02, longestSitting: 1200 },
  watching: { ...frugal, watchesVideos: true, whimShare: 0.02 },
  contrary: { ...frugal, isContrary: true, whimShare: 0.15 },
  declining: { ...frugal, declines: true, whimShare: 0.02 },
  /** Goes from board to board, so that all events get their turn when they run at once. */
  restless: { ...frugal, whimShare: 0.02, longestVisit: 40 },
  /** Misses the ends of events, and is welcomed back. */
  casual: {
    ...frugal,
    watchesVideos: true,
    whimShare: 0.02,
    longestSitting: 1200,
    breakShare: 0.15,
  },
  /** A minute or two between two stops of a bus. Events end while most of them lies unfinished. */
  hurried: { ...frugal, pays: true, watchesVideos: true, whimShare: 0.05, longestSitting: 90 },
} satisfies Record<string, Temperament>;

export function temperamentNamed(name: string): Temperament {
  const [, found] = Object.entries(temperaments).find(([key]) => key === name) ?? [];
  if (!found) throw new Error(`No temperament "${name}": ${Object.keys(temperaments).join(', ')}.`);
  return found;
}
