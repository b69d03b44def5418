/*
 * Gathers the prices of the weekend gifts and of the card market, then looks up each one among the
 * store's products.
 */
import { expect, test } from 'vitest';
import { CALENDAR_START } from '../../content/calendar';
import { gameConfig } from '../../content/tables/game-config';
import { currentOrNextWeekendGift } from '../../server/features/limit-gift';
import { MAX_CARDS, marketOfferFor } from '../../src/cards/market/market-offer';
import { range } from '../../src/core/collections';
import { productIdForPrice, storeProductPrices } from '../../src/platform/pay/store-products';
import { pbMsg } from '../../src/protocol/messages';

/**
 * In seconds, like the calendar's times to which it is added.
 */
const WEEK = 7 * 86_400;

const tables = pbMsg.ClientConfig.fromObject(gameConfig);

/**
 * Prices in yuan that don't come from the tables. The content build already checks the prices in
 * the tables.
 */
const prices = new Set([
  ...range(53).map(
    (week) => currentOrNextWeekendGift(tables, CALENDAR_START + week * WEEK).realAmount / 100,
  ),
  ...range(1, MAX_CARDS + 1).flatMap((cards) => marketOfferFor(cards)?.price ?? []),
]);

test("every app store has a product for each price that isn't in the tables", () => {
  // Goes from the price to a product id and back. A price is missing if its id is unknown or
  // belongs to a product with a different price.
  const missing = [...prices].filter(
    (price) => storeProductPrices.get(productIdForPrice(price)) !== price,
  );
  expect(missing).toEqual([]);
});
