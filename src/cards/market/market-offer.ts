/* The server sells by the same numbers. */

export const MAX_CARDS = 6;

/** In yuan. The groups that the cards can complete pay about as much. */
const PRICE_OF_CARD = 3;

/** What an order of so many cards is called and costs; none for too few or too many. */
export function marketOfferFor(cards: number): { id: string; price: number } | undefined {
  const isForSale = cards >= 1 && cards <= MAX_CARDS;
  return isForSale ? { id: `market_${cards}`, price: cards * PRICE_OF_CARD } : undefined;
}
