/** All prices in the game, in yuan. App stores can't charge any other price. */
const prices = [3, 6, 12, 18, 25, 30, 68, 98, 128, 328, 648, 50, 198, 1, 9, 15, 18.8, 28, 38, 45];

/**
 * Returns the product id of a price at the app stores: "666006" for ￥6, and "666018_8" for
 * ￥18.80.
 */
export function productIdForPrice(yuan: number): string {
  const [whole = '', tenths] = String(yuan).split('.');
  return ['666', whole.padStart(3, '0'), tenths && `_${tenths}`].join('');
}

/**
 * Prices in yuan by product id. A publisher sets up these products at each app store that sells by
 * products: one for each price, whatever the player buys with it.
 */
export const storeProductPrices: ReadonlyMap<string, number> = new Map(
  prices.map((yuan) => [productIdForPrice(yuan), yuan]),
);
