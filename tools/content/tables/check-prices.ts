import { productIdForPrice, storeProductPrices } from '../../../src/platform/pay/store-products';
import { ResourceType } from '../../../src/player/resource-type';
import type { TableName, TableSet } from './table-set';

/** Tables with goods that are sold for money. Some of their rows have prices in other resources. */
const saleTables: readonly TableName[] = ['shops', 'hotsells', 'gifts', 'unlimitedGifts', 'banks'];

/**
 * Checks that the app stores have a product for each price, because a purchase without a product
 * would fail there.
 */
export function checkPrices(set: TableSet): void {
  for (const table of saleTables) {
    for (const row of set.rows(table)) {
      // Piggy banks are always sold for money.
      if (table !== 'banks' && row.moneyType !== ResourceType.Money) continue;
      const price = Number(row.price);
      const products = [
        productIdForPrice(price),
        String(row.appstoreid || productIdForPrice(price)),
      ];
      const missing = products.find((product) => storeProductPrices.get(product) !== price);
      if (!missing) continue;
      const reason = `the app stores have no product "${missing}" for ￥${price}`;
      const advice =
        'Use a price from src/platform/pay/store-products.ts, or add the product there';
      set.report(table, row, reason, advice);
    }
  }
}
