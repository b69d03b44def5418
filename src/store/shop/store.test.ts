/*
 * Tests the store from its purchase rules up to taps in the running game. Each test starts all
 * features with a fixed clock and purse, and most of them replace the shop table through `stock`,
 * so that prices, limits and refresh hours are known. The rule tests move the clock with `setHour`
 * and call `buyGood` directly. The window tests open views through the harness, tap nodes by name
 * and let screen time pass, because the moment of a tap decides whether it counts.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  isOnScreen,
  startAllFeatures,
  waitUntilSeen,
} from '../../../tests/support/content-harness';
import { MergeLineViewController } from '../../board/view/screens/chain/merge-line-view-controller';
import { GiftModel, ShopModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { CommonViewController } from '../../ui';
import { statusPorts } from '../../ui/status/ports';
import type { ViewHarness } from '../../ui/view-harness';
import { buyGood, purchasesLeft } from './goods';
import { giftShelf } from './ports';
import { getShowModelByType, secondsToRefresh } from './sections';
import { type Good, StoreKind } from './shop-defines';
import { bargainDiscountLabel, isShowFreeRedSpot } from './signs';
import { StoreViewController } from './store-view-controller';

const { Diamond, Power } = ResourceType;
/** A midnight in UTC+8. */
const MIDNIGHT = Date.UTC(2027, 2, 1, -8) / 1000;
const TYPE = ShopType.EveryDay;

let harness: ViewHarness;

const record = () => PlayerManager.instance.userData;
const owned = (type: ResourceType) => record().resData.getResourceByType(type);
/**
 * Sets the game clock to an hour counted from `MIDNIGHT`. Hours from 24 on fall on later days: 30
 * is 6:00 on the next day.
 */
const setHour = (hour: number) => TickManager.syncTimestamp(MIDNIGHT + hour * 3600);

beforeEach(async () => {
  harness = await startAllFeatures();
  record().resData.setResourceByType(Diamond, 25);
  record().resData.setResourceByType(Power, 100);
  setHour(9.5);
});
afterEach(() => {
  // The spy on `hasPay` sits on a prototype, so it would leak into later tests if it weren't
  // restored.
  vi.restoreAllMocks();
  harness.destroy();
});

/**
 * Fills a section of the store with these rows. Unless a row says otherwise, it sells 10 energy for
 * a diamond, once between two refreshes.
 */
function stock(...rows: Partial<Good>[]): readonly Good[] {
  const plain = { type: TYPE, items: '1', itemsnum: '10', moneyType: Diamond, price: 1 };
  const refresh = { limitNum: 1, RefreshType: 1, RefreshTime: '12,0' };
  // Later spreads win, so a row can override each default. The ids are the positions of the rows,
  // from 0.
  ShopModel.replaceModels(rows.map((row, id) => ({ id, ...plain, ...refresh, ...row })));
  return getShowModelByType(TYPE);
}
/**
 * The array repeats one and the same row object, which does no harm because `stock` copies each
 * row.
 */
const many = (count: number, row: Partial<Good> = {}) => Array<Partial<Good>>(count).fill(row);

describe('refreshing the store', () => {
  // The columns are the hour of purchase, the hour of the next attempt, changes to the row, and
  // whether that attempt succeeds. The default refresh hours are 12 and 0, so a good bought at
  // 9:30 is still sold out at 11:54 and is back at 12:00.
  it.each([
    ['before its hour', 9.5, 11.9, {}, false],
    ['at its hour', 9.5, 12, {}, true],
    ['after its last hour', 13, 23.9, {}, false],
    ['on a new day, whatever its hours', 13, 24, { RefreshTime: '12' }, true],
    ['after the clock was set back a day', 30, 9.5, {}, false],
    ['if it is never refreshed', 9.5, 100, { RefreshType: 0 }, false],
  ])(
    'a sold-out good can be bought again only after its refresh: %s',
    async (_, bought, asked, row, isBack) => {
      setHour(bought);
      const [good] = stock(row) as [Good];
      // The second purchase fails because of the limit of 1, not for lack of money: the player has
      // 25 diamonds and the good costs 1.
      expect([await buyGood(good), await buyGood(good)]).toEqual([true, false]);
      setHour(asked);
      expect(await buyGood(good)).toBe(isBack);
    },
  );

  it('goods with different hours are refreshed separately, and the countdown ends at midnight at the latest', async () => {
    const goods = stock({}, { RefreshTime: '6' });
    for (const good of goods) await buyGood(good);
    setHour(13);
    // Both goods were bought at 9:30. By 13:00 the first has passed its refresh at 12, while the
    // hour of the second, 6, was already over at the time of purchase.
    expect(getShowModelByType(TYPE).map(purchasesLeft)).toEqual([1, 0]);
    // From 13:00 to midnight it is 11 hours. The second good doesn't wait until 6:00, because a
    // new day refreshes it anyway.
    expect(goods.map(secondsToRefresh)).toEqual([11 * 3600, 11 * 3600]);
  });

  it('a large section shows one `first` good and five others that the player knows, and keeps this selection', () => {
    // Of these 30 goods, 3 are marked `first`, 7 are plain and 20 need an item that the player
    // doesn't know. Six are drawn.
    const drawn = stock(
      ...many(3, { first: 1 }),
      ...many(7),
      ...many(20, { unlockitems: ['10059'] }),
    );
    expect(drawn.map(({ first }) => first)).toEqual([1, 0, 0, 0, 0, 0]);
    expect(drawn.flatMap(({ unlockitems }) => unlockitems)).toEqual([]);
    // 11:00 is still before the refresh at 12, so the same six goods must come back.
    setHour(11);
    expect(getShowModelByType(TYPE)).toEqual(drawn);
  });

  it("a section with few known goods isn't renewed each time it is read, and sells no hidden goods", async () => {
    const [good] = stock(...many(2), ...many(6, { unlockitems: ['10059'] })) as [Good];
    // The last of the eight rows has the id 7 and needs an unknown item, so the section doesn't
    // offer it.
    const hidden = ShopModel.getModelById('7') as Good;
    expect([await buyGood(good), await buyGood(good), await buyGood(hidden)]).toEqual([
      true,
      false,
      false,
    ]);
  });
});

it('a player with too few diamonds pays nothing, and the good stays available', async () => {
  // One diamond more than the player owns.
  const [good] = stock({ price: 26 }) as [Good];
  expect(await buyGood(good)).toBe(false);
  expect([owned(Diamond), owned(Power), purchasesLeft(good)]).toEqual([25, 100, 1]);
});

it('the red dot shows while a limited free good is available, and again after its refresh', async () => {
  // The second good is free too, but with a `limitNum` of -1 it doesn't light the dot: the dot
  // goes out after the first good is bought, although the second is still there.
  const [good] = stock({ price: 0 }, { price: 0, limitNum: -1 }) as [Good];
  const dots = [isShowFreeRedSpot()];
  await buyGood(good);
  dots.push(isShowFreeRedSpot());
  setHour(12);
  expect([...dots, isShowFreeRedSpot()]).toEqual([true, false, true]);
});

it('an item is marked as a bargain from level 8 on, until it is sold out', async () => {
  // This section comes from the game's own table rather than from `stock`, so the test can't
  // assume a certain discount or limit.
  const [good] = getShowModelByType(ShopType.TimeDis) as [Good];
  expect(bargainDiscountLabel(good.items)).toBeNull();
  record().playerData.level = 8;
  expect(bargainDiscountLabel(good.items)).toMatch(/^-[3-5]\d%$/);
  expect([await buyGood(good), bargainDiscountLabel(good.items)]).toEqual([true, null]);
  const { unclaimedItemData: box } = record().unclaimedData;
  // Empties the box of unclaimed items. While the bought item lies there, the label stays away;
  // afterwards it returns only if purchases are left.
  while (box.takeItemWithId(good.items));
  expect(bargainDiscountLabel(good.items)).toEqual(
    purchasesLeft(good) > 0 ? expect.any(String) : null,
  );
  // Buys until the store refuses, then empties the box again, so that a waiting item can't be the
  // reason for the missing label.
  while (await buyGood(good));
  while (box.takeItemWithId(good.items));
  expect(bargainDiscountLabel(good.items)).toBeNull();
});

it("the window of an item's chain leads to its bargain in the store, and the picture there leads back", async () => {
  record().playerData.level = 8;
  const [good] = getShowModelByType(ShopType.TimeDis) as [Good];
  Entry.require(MergeLineViewController).showView(good.items);
  await waitUntilSeen(harness, 'sale_btn');
  harness.finger.tap('sale_btn');
  await waitUntilSeen(harness, `good_${good.id}`);
  harness.screen.wait(0.5);
  harness.finger.tap(`good_${good.id}/picture`);
  await waitUntilSeen(harness, 'sale_btn');
});

it('a finger that taps on after closing a window buys nothing in the store below', async () => {
  stock({ price: 10 });
  statusPorts.openStore();
  await waitUntilSeen(harness, 'store_view');
  const above = Entry.require(CommonViewController);
  above.showTip('');
  await waitUntilSeen(harness, 'common_view');
  harness.finger.tap('buy_btn');
  above.hideView();
  // A tap a quarter of a second after the closing doesn't count. The one half a second later does,
  // and takes the diamonds from 25 to 15.
  harness.screen.wait(0.25);
  harness.finger.tap('buy_btn');
  expect(owned(Diamond)).toBe(25);
  harness.screen.wait(0.5);
  harness.finger.tap('buy_btn');
  expect(owned(Diamond)).toBe(15);
});

it('a tap buys no pack that has just replaced another one', async () => {
  // Without payments the store would show no packs at all.
  vi.spyOn(PaySDKManager.prototype, 'hasPay', 'get').mockReturnValue(true);
  const buy = vi.fn(async () => true);
  let offers = GiftModel.modelsArray.slice(0, 2).map((row) => ({
    row,
    rewards: [],
    secondsLeft: 0,
    secondsToRenewal: Infinity,
    purchasesLeft: 1,
    buy,
  }));
  // The arrow function reads `offers` at each call, so assigning the variable below changes what
  // the store finds at its next refresh.
  stubSlot(giftShelf, { buyablePacks: () => offers });
  Entry.require(StoreViewController).showByType(ShopType.None, StoreKind.GiftPack);
  await waitUntilSeen(harness, `offer_${offers[0]?.row.id}`);
  harness.screen.wait(1);
  offers = offers.slice(1);
  EventManager.dispatch(EventName.GIFT_PACK_UP);
  const tap = () => harness.finger.tap(`offer_${offers[0]?.row.id}/buy_btn`);
  // The new pack has only just come under the finger, so this tap must not buy it. A second later
  // the same tap does.
  tap();
  expect(buy).not.toHaveBeenCalled();
  harness.screen.wait(1);
  tap();
  expect(buy).toHaveBeenCalledOnce();
});

it('a double tap buys only once, and a sold-out good gets a stamp', async () => {
  stock({ limitNum: 2, price: 10 });
  statusPorts.openStore();
  await waitUntilSeen(harness, 'store_view');
  const tap = async (pause: number) => {
    harness.finger.tap('buy_btn');
    // Lets the pending promises of the purchase settle before screen time goes on.
    await new Promise((resolve) => setImmediate(resolve));
    harness.screen.wait(pause);
  };
  // The second tap comes 0.3 seconds after the first and is ignored, so only one purchase is made:
  // 25 - 10 = 15 diamonds and 100 + 10 = 110 energy. The third tap, a second later, uses up the
  // limit of 2.
  await tap(0.3);
  await tap(1);
  expect([owned(Diamond), owned(Power), isOnScreen('sold_out')]).toEqual([15, 110, false]);
  await tap(1);
  expect([owned(Diamond), owned(Power), isOnScreen('sold_out')]).toEqual([5, 120, true]);
});
