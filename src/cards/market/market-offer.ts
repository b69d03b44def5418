import { DAY } from '../../core/calendar-time';

/* The server sells by the same numbers. */

/** The market opens so long before its season ends. */
export const MARKET_SECONDS = 3 * DAY;

export const MOST_CARDS = 6;

/** In yuan. The groups that the cards can complete pay about as much. */
const PRICE_OF_CARD = 3;

/** What an order of so many cards is called and costs; none for too few or too many. */
export function marketGood(cards: number): { id: string; price: number } | undefined {
  const isForSale = cards >= 1 && cards <= MOST_CARDS;
  return isForSale ? { id: `market_${cards}`, price: cards * PRICE_OF_CARD } : undefined;
}
