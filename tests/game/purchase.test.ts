import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ShopModel } from '../../src/config/models';
import { stubSlot } from '../../src/core/stub-port';
import type { HttpRequest } from '../../src/engine/host/host';
import { payWindows, unfinishedOrdersListed } from '../../src/platform/pay/ports';
import { purchase } from '../../src/platform/pay/purchase';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { swapRecordWithBackup } from '../../src/player/record-backups';
import { OrderType, ResourceType } from '../../src/player/resource-type';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { Client } from '../../tools/bot/client';
import type { Fate } from '../../tools/bot/phone';
import type { Session } from '../../tools/bot/session';
import { passSeconds, startSessionWithoutEvents } from '../support/shopper';

const { EnMid, EnPayPointType, EnRewardType } = pbMsg;

const DIAMONDS = '1090201';

let session: Session;
let atStart = 0;
let inPack = 0;

beforeEach(async () => {
  session = await startSessionWithoutEvents();
  atStart = balanceOf(ResourceType.Diamond);
  inPack = Number(ShopModel.getModelById(DIAMONDS)?.itemsnum);
});
afterEach(() => session.end());

const buy = () =>
  purchase(EnPayPointType.POINT_SHOP, ShopModel.getModelById(DIAMONDS)!, { details: '' });

const packsReceived = (): number => (balanceOf(ResourceType.Diamond) - atStart) / inPack;

const idOf = ({ form }: HttpRequest) => pbMsg.NcMessage.decode(fromBase64(form!.data!)).body?.mid;

const pass = (seconds: number) => passSeconds(session, seconds);

/** Gives all requests with this id the same fate until `repairNetwork` is called. */
function setFateOfRequests(id: pbMsg.EnMid, fate: Fate): void {
  session.phone.fateOf = (request) => (idOf(request) === id ? fate : 'fine');
}
function repairNetwork(): void {
  session.phone.fateOf = () => 'fine';
}

/** Starts the app, which looks for open orders when its first screen appears. */
async function reopen(): Promise<void> {
  await session.driver.open();
  await SDKManager.Pay.queryOrder();
  await pass(2);
}

async function openOnNewPhone(): Promise<void> {
  await session.driver.kill();
  session.phone.resetToNewPhone();
  await reopen();
}

/** Expects this many packs on this phone and on a new one, and no unfinished purchase. */
async function expectPacksEverywhere(count: number): Promise<void> {
  expect(packsReceived()).toBe(count);
  await openOnNewPhone();
  expect(packsReceived()).toBe(count);
  const found = vi.fn();
  session.scope.add(unfinishedOrdersListed, found);
  await SDKManager.Pay.queryOrder();
  expect(found).toHaveBeenLastCalledWith([]);
}

const steps = [
  ['the order is lost', EnMid.MID_NC_IAP_BUY, 'lost', 0],
  ["the order's reply is lost", EnMid.MID_NC_IAP_BUY, 'unanswered', 0],
  ['the payment is lost', EnMid.MID_NC_TILL_PAY, 'lost', 0],
  ["the payment's reply is lost", EnMid.MID_NC_TILL_PAY, 'unanswered', 1],
  ['the query is lost', EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, 'lost', 1],
  ["the query's reply is lost", EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, 'unanswered', 1],
  ['the finish is lost', EnMid.MID_NC_IAP_FINISH_BUY, 'lost', 1],
  ["the finish's reply is lost", EnMid.MID_NC_IAP_FINISH_BUY, 'unanswered', 1],
] as const;

const deaths = {
  'the app is killed': reopen,
  'the player takes another phone': openOnNewPhone,
  async 'the server restarts'() {
    await session.operator.restart();
    await pass(30);
  },
};

const cases = steps.flatMap(([step, id, fate, count]) =>
  Object.entries(deaths).map(([death, die]) => ({ step, id, fate, count, death, die })),
);

test.each(cases)(
  'packs delivered if $step and $death: $count',
  async ({ id, fate, count, die }) => {
    setFateOfRequests(id, fate);
    void buy();
    await pass(0);
    repairNetwork();
    await die();
    await expectPacksEverywhere(count);
  },
);

// Starts with write 1, because write 0 happens before the payment.
test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'if the app is killed during its write %i, the player still gets 1 pack',
  async (write) => {
    session.phone.killAtWrite = write;
    void buy();
    await pass(0);
    expect(session.driver.isDead).toBe(true);
    await reopen();
    await expectPacksEverywhere(1);
  },
);

test('if one phone has received a pack and another one has finished its order, both have it once', async () => {
  setFateOfRequests(EnMid.MID_NC_IAP_FINISH_BUY, 'lost');
  await buy();
  const { texts } = session.phone;
  const firstPhone = texts.keys().map((key) => [key, texts.read(key)!] as const);
  repairNetwork();
  await openOnNewPhone();
  expect(packsReceived()).toBe(1);

  await session.driver.kill();
  for (const key of texts.keys()) texts.remove(key);
  for (const [key, text] of firstPhone) texts.write(key, text);
  await reopen();
  await expectPacksEverywhere(1);
});

/** Earns a star and saves the record, as many times as `saves` says. */
function saveOften(saves: number): void {
  for (let save = 0; save < saves; save++) {
    PlayerManager.instance.userResData.addResource(ResourceType.Star, 1);
    PlayerManager.forceSync();
  }
}

test("goods are delivered again if they were bought on a phone whose record is replaced by another phone's", async () => {
  const { texts } = session.phone;
  session.phone.fateOf = () => 'lost';
  saveOften(50);
  await session.driver.kill();
  const firstPhone = texts.keys().map((key) => [key, texts.read(key)!] as const);
  repairNetwork();
  await openOnNewPhone();
  expect(await buy()).toBe(true);
  await pass(1);

  await session.driver.kill();
  for (const key of texts.keys()) texts.remove(key);
  for (const [key, text] of firstPhone) texts.write(key, text);
  await reopen();
  expect(PlayerManager.instance.userData.verdict).toBe('ahead');
  await SDKManager.Pay.queryOrder();
  await pass(1);
  await expectPacksEverywhere(1);
});

test('goods are delivered again if they were bought after the copy of the record that support restores', async () => {
  const { phone, account } = session;
  phone.offlineUntil = Number.POSITIVE_INFINITY;
  saveOften(1);
  await session.switchTo(session.createPhone(), account, 'a change to a tablet');
  saveOften(5);
  await pass(2);
  phone.clearFaults();
  await session.switchTo(phone, account, 'a change to the phone');
  expect(await buy()).toBe(true);
  await pass(2);
  expect(packsReceived()).toBe(1);

  PlayerManager.instance.stopAllSaving();
  expect(swapRecordWithBackup()).toBe(true);
  await session.driver.kill();
  await session.driver.open();
  expect(packsReceived()).toBe(0);
  await pass(2);
  await reopen();
  await expectPacksEverywhere(1);
});

test('a double tap buys once, and the same goods can be bought again only after the first order is finished', async () => {
  setFateOfRequests(EnMid.MID_NC_IAP_FINISH_BUY, 'lost');
  expect(await Promise.all([buy(), buy()])).toEqual([true, false]);
  expect(await buy()).toBe(false);
  repairNetwork();
  await pass(30);
  expect(await buy()).toBe(true);
  await pass(1);
  await expectPacksEverywhere(2);
});

test('a player who tries again after a failure buys the goods, even if a late order for other goods arrives just before', async () => {
  const isOther = ({ id, moneyType }: pbMsg.Shop) =>
    moneyType === ResourceType.Money && id !== DIAMONDS;
  const other = ShopModel.modelsArray.find(isOther)!;
  setFateOfRequests(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, 'lost');
  void purchase(EnPayPointType.POINT_SHOP, other, { details: '' });
  await pass(8);
  setFateOfRequests(EnMid.MID_NC_IAP_BUY, 'lost');
  const askRetry = vi.fn(async () => {
    repairNetwork();
    await SDKManager.Pay.queryOrder();
    return true;
  });
  stubSlot(payWindows, { askRetry });
  const before = balanceOf(ResourceType.Diamond);
  const isPaid = buy();
  await pass(8);
  expect([await isPaid, askRetry.mock.calls.length]).toEqual([true, 1]);
  expect(balanceOf(ResourceType.Diamond) - before).toBe(inPack + Number(other.itemsnum));
});

test('a player who has logged in elsewhere is told so instead of getting a bill', async () => {
  await new Client(session.operator.server).logIn(session.phone.login!);
  const isPaid = buy();
  await pass(0);
  expect([await isPaid, session.driver.isAtDialog]).toEqual([false, true]);
});

test('goods that were paid while the app was asleep arrive when it wakes up', async () => {
  setFateOfRequests(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, 'lost');
  void buy();
  await pass(0);
  repairNetwork();
  await session.driver.open();
  await pass(1);
  expect(packsReceived()).toBe(0);
  session.driver.hide();
  session.driver.show();
  await pass(1);
  expect(packsReceived()).toBe(1);
});

test.each([
  { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 0 },
  { type: EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId: 'none', amount: 1 },
  { type: EnRewardType.REWARD_TYPE_BLESS, amount: 1 },
])("an order with %o delivers nothing, and doesn't delay other orders", (bad) => {
  const diamonds = { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: inPack };
  const orders = [
    pbMsg.PayOrder.fromObject({ orderId: 'bad', rewards: [diamonds, bad] }),
    pbMsg.PayOrder.fromObject({ orderId: 'good', rewards: [diamonds] }),
  ];
  unfinishedOrdersListed.emit(orders);
  unfinishedOrdersListed.emit([]);
  // The server reports the same orders again, as after a backup was restored.
  unfinishedOrdersListed.emit(orders);
  expect(packsReceived()).toBe(1);
  expect(PlayerManager.instance.userResData.getOrderIdsByType(OrderType.Store)).toEqual(['good']);
});
