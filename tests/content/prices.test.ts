import { expect, test } from 'vitest';
import { CALENDAR_START } from '../../content/calendar';
import { gameConfig } from '../../content/tables/game-config';
import { weekendGift } from '../../server/features/limit-gift';
import { MOST_CARDS, marketGood } from '../../src/cards/market/market-offer';
import { range } from '../../src/core/collections';
import { productIdOf, storeProducts } from '../../src/platform/pay/store-products';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';

const { EnPayPointType } = pbMsg;
const WEEK = 7 * 86_400;

interface Offer {
  readonly id: string;
  readonly giftname?: string;
  /** In yuan. */
  readonly price: number;
  readonly moneyType?: number;
  /** At Apple's store, in place of the one of its price. */
  readonly appstoreid?: string;
}

const tables = pbMsg.ClientConfig.fromObject(gameConfig);

/** All that can be bought in a year, by the way in which it is sold. */
const offers: Readonly<Record<pbMsg.EnPayPointType, readonly Offer[]>> = {
  [EnPayPointType.POINT_SHOP]: tables.shops,
  [EnPayPointType.POINT_HOT_SELL]: tables.hotsells,
  [EnPayPointType.POINT_GIFT]: [
    ...tables.gifts,
    ...range(53).map((week) => {
      const { pid, realAmount } = weekendGift(tables, CALENDAR_START + week * WEEK);
      return { id: pid, giftname: `weekend ${week}`, price: realAmount / 100 };
    }),
  ],
  [EnPayPointType.LITTLE_SHOPE]: tables.unlimitedGifts,
  [EnPayPointType.PIGGY_BANK]: tables.banks,
  [EnPayPointType.MARKET_CARD]: range(1, MOST_CARDS + 1).flatMap(
    (cards) => marketGood(cards) ?? [],
  ),
};

test('every app store has a product for all that is sold for money', () => {
  const missing = Object.entries(offers).flatMap(([point, goods]) =>
    goods
      .filter(({ moneyType = ResourceType.Money }) => moneyType === ResourceType.Money)
      .filter(({ price, appstoreid }) => {
        const products = [productIdOf(price), appstoreid || productIdOf(price)];
        return products.some((product) => storeProducts.get(product) !== price);
      })
      .map(
        ({ id, giftname = '', price }) =>
          `${EnPayPointType[Number(point)]} ${id} ${giftname}: ￥${price}`,
      ),
  );
  expect(missing).toEqual([]);
});
