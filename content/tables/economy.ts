/**
 * Prices and rewards that depend on each other. They are measured in taps: a tap on a producer
 * costs one energy and gives one item of level 1. Independent numbers, such as the energy's cap,
 * are in `tunables.ts`.
 */

/**
 * Stars that orders pay for each tap that their items take. It also determines what rooms can cost.
 */
export const starsPerTap = 1;

/** Stars paid on top for each order, so that small orders are worthwhile, too. */
export const tip = 2;

/**
 * The price of each room in stars, and the day on which the room should be finished by a player who
 * plays five to seven times a day and pays nothing. `npm run curve` shows whether price and day fit
 * together. It also counts the stars from gifts, passes, cards and live events, which are about
 * half of a day's stars late in the month.
 */
export const roomPlans = [
  { stars: 580, day: 1 },
  { stars: 880, day: 1 },
  { stars: 1900, day: 3 },
  { stars: 3300, day: 7 },
  { stars: 4500, day: 11 },
  { stars: 5100, day: 15 },
  { stars: 9000, day: 21 },
  { stars: 10300, day: 30 },
  { stars: 9400, day: 39 },
] as const;

/**
 * Stars for everything in a cup's room. A cup challenge earns about 550 stars, so players still
 * have something to build on its second day.
 */
export const cupRoomStars = 500;

/** Minutes until the first room is finished in one sitting, at one touch every 1.2 seconds. */
export const firstRoomMinutes = 20;

/** Energy that a single purchase gives, and its price in diamonds. */
export const energyRefill = { amount: 100, price: 10 } as const;

/** Number of taps for which one diamond buys the energy. */
export const tapsPerDiamond = energyRefill.amount / energyRefill.price;

/**
 * Value, in taps, of a level-1 item that merges into a producer. It is high because a producer is
 * useful for days.
 */
export const tapsPerPart = 12;

export const levelOnePiecesIn = (level: number): number => 2 ** (level - 1);

/**
 * Orders grow until this place in the story. After it, small and large orders alternate, and one or
 * two of them fill a sitting.
 */
const lastGrowingOrder = 60;
const tapsByTurns = [36, 72, 48, 96, 40, 68, 56];

/** Returns about how many taps the order in this place of the story takes. Places count from 1. */
export function tapsOfOrder(place: number): number {
  if (place <= lastGrowingOrder) return Math.min(2 + 1.5 * place, 12 + place);
  return tapsByTurns[(place - lastGrowingOrder - 1) % tapsByTurns.length] ?? 0;
}

/**
 * Stock of a producer at the first level that produces: four rounds of `perRound` items each. An
 * empty round takes `shortestRest` seconds to refill. Each refill on the same day makes the next
 * ones take `longerBy` seconds more, up to three times, so each day begins with short waits again.
 */
const producerStock = { perRound: 20, rounds: 4, shortestRest: 180, longerBy: 60 };

/**
 * Returns the columns for a producer's stock. Each level above the first producing one holds as
 * much as the two producers that merged into it.
 */
export function producerStockColumns(levelsAbove: number) {
  return {
    outPut: producerStock.perRound * 2 ** levelsAbove,
    storeNum: producerStock.rounds,
    cdTime: producerStock.shortestRest,
    cdupTime: producerStock.longerBy,
  };
}

/**
 * Experience needed for the levels up to 10, where live events open. Guides wait for exactly levels
 * 2 and 4, so no single object may give enough experience to skip one of these levels. Levels 5 to
 * 7, which have the free bubbles, are reached in the first sitting. Levels 8 to 10 take longer, so
 * that players don't reach level 10 on the first day, although they get many gifts on that day.
 */
const firstLevels = [20, 70, 90, 150, 210, 260, 390, 460, 490];

/**
 * Experience that a player needs to get from this level to the next. Each star that is spent on
 * building gives 1. Players reach level 10 on day 2 or 3, level 18 around day 7, and level 46 in
 * the ninth room.
 */
export const experienceToNextLevel = (level: number): number =>
  firstLevels[level - 1] ?? 300 + 30 * level;

/**
 * Stars for selling an item: only a tenth of the taps that it took, so that nobody produces items
 * just to sell them.
 */
export const sellPriceOf = (taps: number): number => Math.floor((taps * starsPerTap) / 10);

/** Diamonds for freeing a sealed item. The same item in a bubble costs less. */
export const unsealingPriceOf = (taps: number): number => Math.ceil(taps / tapsPerDiamond) + 1;
export const bubblePriceOf = (taps: number): number =>
  Math.max(1, Math.round((0.7 * taps) / tapsPerDiamond));
