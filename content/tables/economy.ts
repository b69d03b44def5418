/**
 * How the game's prices and rewards follow from each other. They are measured in taps: a tap on a producer
 * costs one energy and gives one item of level 1. Single numbers, such as the energy's cap, are in `tunables.ts`.
 */

/** What orders pay, and so what rooms can cost. */
export const starsPerTap = 1;

/** Paid on top of each order, so that small ones are worth the way. */
export const tip = 2;

/**
 * What each room costs, and the day on which a player finishes it who has five to seven sittings a day
 * and pays nothing: `npm run curve` tells whether they go together. Gifts, passes, cards and events
 * are counted in: late in the month they bring about half of a day's stars.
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

/** A challenge earns about 550, so there is something to build on its second day too. */
export const cupRoomStars = 500;

/** At a touch every 1.2 seconds, in one sitting. */
export const firstRoomMinutes = 20;

/** The energy that the player can buy, and its price in diamonds. */
export const energyRefill = { amount: 100, price: 10 } as const;

/** A diamond buys the energy for this many taps. */
export const tapsPerDiamond = energyRefill.amount / energyRefill.price;

/** Taps for one more piece of a producer, counted at level 1: it pays back over days. */
export const tapsPerPart = 12;

/** Items of level 1 in one of this level. */
export const levelOnePiecesIn = (level: number): number => 2 ** (level - 1);

/** Up to this place orders grow. Then small and great ones take turns, one or two for a sitting. */
const lastGrowingOrder = 60;
const tapsByTurns = [36, 72, 48, 96, 40, 68, 56];

/** Taps that the order in this place is about, from 1 up. */
export function tapsOfOrder(place: number): number {
  if (place <= lastGrowingOrder) return Math.min(2 + 1.5 * place, 12 + place);
  return tapsByTurns[(place - lastGrowingOrder - 1) % tapsByTurns.length] ?? 0;
}

/**
 * How much a producer holds at the level at which it begins to produce, and the seconds until a quarter
 * of it is there again. Each refill of the day makes the next ones longer, up to three times, so a new
 * day begins with a fresh producer.
 */
const producerStock = { perRound: 20, rounds: 4, shortestRest: 180, longerBy: 60 };

/** Each level above the first producing one gives as much as the two that it was made of. */
export function producerStockColumns(levelsAbove: number) {
  return {
    outPut: producerStock.perRound * 2 ** levelsAbove,
    storeNum: producerStock.rounds,
    cdTime: producerStock.shortestRest,
    cdupTime: producerStock.longerBy,
  };
}

/**
 * Up to level 10, where events open. No single build skips one of these levels, since guides wait
 * for exactly 2 and 4; the first sitting leads through 5 to 7, which have the free bubbles.
 * The three after them keep level 10 from the first day, which is rich in gifts.
 */
const firstLevels = [20, 70, 90, 150, 210, 260, 390, 460, 490];

/**
 * Experience from this level to the next; a star that is built with gives one. Level 10 comes on day
 * 2 or 3, level 18 about day 7, and level 46 in the ninth room.
 */
export const experienceToNextLevel = (level: number): number =>
  firstLevels[level - 1] ?? 300 + 30 * level;

/** Stars for an item that is sold: a tenth of its taps, so that nobody farms them. */
export const sellPriceOf = (taps: number): number => Math.floor((taps * starsPerTap) / 10);

/** Diamonds that free a sealed item; one in a bubble is a bargain. */
export const unlockPriceOf = (taps: number): number => Math.ceil(taps / tapsPerDiamond) + 1;
export const bubblePriceOf = (taps: number): number =>
  Math.max(1, Math.round((0.7 * taps) / tapsPerDiamond));
