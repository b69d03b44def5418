import { DAY } from '../../core/calendar-time';

/* The server sells by the same numbers. */

/** The market opens so long before its season ends. */
export const MARKET_SECONDS = 3 * DAY;

/** Yuan for one card, for two, and so on. */
const prices = [6, 10, 15, 18, 22, 25];

export const MOST_CARDS = prices.length;

/** What an order of so many cards is called and costs; none for too few or too many. */
export function marketGood(cards: number): { id: string; price: number } | undefined {
  const price = prices[cards - 1];
  return price === undefined ? undefined : { id: `market_${cards}`, price };
}
