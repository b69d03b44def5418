/*
 * Checks that goods which were paid for, but not delivered before the app was killed, arrive
 * exactly once. Each case buys one set of goods while the replies to the order search get lost,
 * kills the app and buys the set again. Then the search works, and the orders are counted together
 * with the diamonds they brought. A last restart on a fresh phone shows that nothing is granted a
 * second time.
 */
import { beforeEach, expect, test } from 'vitest';
import { ActivityType } from '../../src/activities/activity-type';
import { MarketController } from '../../src/cards/market/market-controller';
import { CardController } from '../../src/cards/model/card-controller';
import { attachDuringTest } from '../../src/core/stub-port';
import type { HttpRequest } from '../../src/engine/host/host';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PassReward } from '../../src/passcard/model/pass-define';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { BankController } from '../../src/store/bank/bank-controller';
import { orderGranted } from '../../src/store/fulfilment/ports';
import { growthFund } from '../../src/store/funds/funds';
import { buyPack, eventPacks } from '../../src/store/gift-packs/pack-rules';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { paymentKind } from '../../src/store/little-shop/goods';
import { LittleShopController } from '../../src/store/little-shop/little-shop-controller';
import { WEEKLY_PASS_TRIGGER_SCENE } from '../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../src/store/store-cards/store-hot-sale-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import type { Session } from '../../tools/bot/session';
import { startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const DAY = 86_400;
/** The first Friday on which the card market is open. The weekend gift is on sale, too. */
const FRIDAY = 25 * DAY;

const { MID_NC_IAP_SEARCH_BILL_ORDER: SEARCH } = pbMsg.EnMid;
const idOf = ({ form }: HttpRequest) =>
  pbMsg.NcMessage.decode(fromBase64(form?.data ?? '')).body?.mid;

const bank = () => BankController.instance;
const cards = () => CardController.instance;
const shop = () => LittleShopController.instance;
const diamonds = () => balanceOf(ResourceType.Diamond);

/**
 * Looks up the buyable cards at each call, so the second purchase in the list takes the card that
 * is first by then.
 */
function buyCard(): Promise<boolean> {
  const market = MarketController.instance;
  return market.buy(market.buyableCards().slice(0, 1));
}

/** One purchase of each kind of goods that are sold for money. */
const purchases: readonly (() => Promise<unknown>)[] = [
  () => passOf('rose').buyPassCard(PassReward.High),
  buyCard,
  buyCard,
  () => bank().pay(),
  () => limitGift.pay(),
  () => shop().takeOrBuy(shop().chain[0]!),
  () => buyPack(eventPacks(ActivityType.Scratch)[0]!),
  () => StoreHotSaleController.instance.buyWeeklyPass(WEEKLY_PASS_TRIGGER_SCENE.none),
  () => growthFund.pay(),
];

/**
 * Diamonds that the piggy bank, the limited gift, the little shop, the coin pack and the growth
 * fund contain together.
 */
const AS_BOUGHT = 150 + 280 + 60 + 60 + 680;

let session: Session;
let delivered: string[];

/**
 * The purchases are not awaited, because one whose order search gets no reply may stay open. Each
 * gets 12 seconds before the next begins.
 */
async function buyAll(): Promise<void> {
  for (const buy of purchases) {
    void buy();
    await passSeconds(session, 12);
  }
}

async function reopen(): Promise<void> {
  await session.driver.open();
  await passSeconds(session, 2);
}

beforeEach(async () => {
  const events = ['rose', 'cards', 'scratch', 'littleShop'] as const;
  session = await startSessionWithEvents({ seed: 1, events: [...events], keepsBooks: false }, 18);
  await session.closeAndReopenAfter(FRIDAY);
  delivered = [];
  // Records each granted order, so the tests can tell a delivery that came twice from one that
  // came once.
  attachDuringTest(orderGranted, ({ orderId }) => delivered.push(orderId));
  bank().tryAddScore(9000, { x: 0, y: 0 });
  // The purchase list takes the first item of the chain, so the chain is advanced until that item
  // costs money. This relies on the chain containing such an item.
  while (paymentKind(shop().chain[0]!) !== 'money') shop().advanceChain(shop().chain[0]!.id);
  PlayerManager.forceSync();
});

test.each([
  ['the next day', DAY, false, AS_BOUGHT, [true, 2, true]],
  ['on another phone', 0, true, AS_BOUGHT, [true, 2, true]],
  // The pass and the two cards can't be delivered any more, so their price is paid in diamonds.
  [
    'when all sales and events are over',
    20 * DAY,
    true,
    AS_BOUGHT + 300 + 2 * 30,
    [false, 0, true],
  ],
])(
  'goods that were paid before the app was killed arrive %s',
  async (_, seconds, isNew, worth, held) => {
    // Loses the replies to the order search and lets all other requests through, so payments
    // succeed but the game doesn't learn of them.
    session.phone.fateOf = (request) => (idOf(request) === SEARCH ? 'lost' : 'fine');
    await buyAll();
    await session.driver.kill();
    await reopen();
    // Buying everything again must not charge the player twice.
    await buyAll();
    expect(delivered).toEqual([]);

    await session.driver.kill();
    session.phone.fateOf = () => 'fine';
    session.world.skipTime(seconds);
    if (isNew) session.phone.resetToNewPhone();
    await reopen();
    const before = diamonds();
    await SDKManager.Pay.queryOrder();
    await passSeconds(session, 10);
    // Nine orders are expected, although everything was ordered twice. They bring 1230 diamonds
    // while the goods can still be delivered, and 1230 + 300 + 60 = 1590 once the pass and the
    // cards are paid out instead.
    expect([delivered.length, diamonds() - before]).toEqual([purchases.length, worth]);
    expect([
      passOf('rose').getPaied(PassReward.High),
      cards().getMatchCardNumber(),
      StoreHotSaleController.instance.isWeeklyPassValid(),
    ]).toEqual(held);

    // On an empty phone the balance has to come from the server. The starting value is not read
    // again, so a lost grant would lower the difference and a repeated one would raise it.
    await session.driver.kill();
    session.phone.resetToNewPhone();
    await reopen();
    await SDKManager.Pay.queryOrder();
    expect([delivered.length, diamonds() - before]).toEqual([purchases.length, worth]);
  },
);
