/*
 * The offers of the card market. The game shows them, and the server checks purchases against them.
 */

export const MAX_CARDS = 6;

/**
 * Price of one card, in yuan. The rewards for the groups that the player can complete with these
 * cards are worth about as much.
 */
const PRICE_OF_CARD = 3;

export function marketOfferFor(cardCount: number): { id: string; price: number } | undefined {
  const isForSale = cardCount >= 1 && cardCount <= MAX_CARDS;
  return isForSale ? { id: `market_${cardCount}`, price: cardCount * PRICE_OF_CARD } : undefined;
}
