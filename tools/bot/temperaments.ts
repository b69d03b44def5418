/** What kind of player the bot is. Features read it to decide which offers it takes. */
export interface Temperament {
  /** Buys with money, and spends diamonds to save time. */
  readonly pays: boolean;
  readonly watchesVideos: boolean;
  /** Turns offers down, and taps everywhere but where it is asked to. */
  readonly isContrary: boolean;
  /** The part of its moves that are whims. */
  readonly whims: number;
  /** Seconds that it stays on the board of a cup or of the kitchen while there is work there. */
  readonly longestVisit: number;
}

const frugal: Temperament = {
  pays: false,
  watchesVideos: false,
  isContrary: false,
  whims: 0,
  longestVisit: Number.POSITIVE_INFINITY,
};

export const temperaments = {
  /** The player for whom the curve is made. */
  frugal,
  paying: { ...frugal, pays: true, whims: 0.02 },
  watching: { ...frugal, watchesVideos: true, whims: 0.02 },
  contrary: { ...frugal, isContrary: true, whims: 0.15 },
  /** Goes from board to board, so that all events get their turn when they run at once. */
  restless: { ...frugal, whims: 0.02, longestVisit: 40 },
} satisfies Record<string, Temperament>;

export function temperamentNamed(name: string): Temperament {
  const [, found] = Object.entries(temperaments).find(([key]) => key === name) ?? [];
  if (!found) throw new Error(`No temperament "${name}": ${Object.keys(temperaments).join(', ')}.`);
  return found;
}
