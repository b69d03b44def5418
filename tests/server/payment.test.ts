import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { readBuiltTables } from '../../server/tables';
import { offerOfPayId } from '../../src/passcard/model/pass-settings';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type Plain, pbMsg } from '../../src/protocol/messages';
import type { NetworkSession } from '../../src/protocol/network-session';
import {
  createSaveRequest,
  dataDir,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
  stopServerAndDamageValue,
} from './harness';

const { EnCode, EnMid, EnPayPointType, EnPayType, EnRewardType, EnStoreCardType } = pbMsg;

const DAY = 86_400;
const tables = readBuiltTables();
const diamonds = { pointType: EnPayPointType.POINT_SHOP, pid: '1090201' };
const hotSell = (pid: string) => ({ pointType: EnPayPointType.POINT_HOT_SELL, pid });

let now = 0;
let saves = 0;
let device: NetworkSession;

beforeEach(async () => {
  now = 1_700_000_000;
  await restart({ standIns: true, clock: () => now * 1000 });
  device = await registerPlayer();
});

/**
 * Returns the version for the next save. It is always even, because a reward from the server takes
 * the version in between.
 */
const nextVersion = () => 2 * ++saves;

const orderRequest = (good: Plain<pbMsg.NcIapBuy>) =>
  device.POST(
    EnMid.MID_NC_IAP_BUY,
    pbMsg.NcIapBuy.fromObject({ payType: EnPayType.PAY_TYPE_STAND_IN, ...good }),
  );
const pay = (orderId: string, by = device) =>
  by.POST(EnMid.MID_NC_TILL_PAY, pbMsg.NcTillPay.create({ orderId }));
const finish = (orderId: string, by = device, dataVersion = nextVersion()) =>
  by.POST(EnMid.MID_NC_IAP_FINISH_BUY, pbMsg.NcIapFinishBuy.create({ orderId, dataVersion }));
const claim = (claimDate: number) =>
  device.POST(
    EnMid.MID_NC_GET_STORE_CARD_REWARD,
    pbMsg.NcGetStoreCardReward.fromObject({
      cardType: EnStoreCardType.STORE_CARD_VIP,
      claimDate,
      saveData: { version: nextVersion() },
    }),
  );

async function placeOrder(good: Plain<pbMsg.NcIapBuy>): Promise<string> {
  const { response } = await orderRequest(good).sendAsync();
  return response!.takeResponsePart(pbMsg.NsIapBuy)!.content.orderId;
}

async function openOrders(by = device): Promise<pbMsg.PayOrder[]> {
  const query = by.POST(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, pbMsg.NcIapSearchBillOrder.create());
  return (await query.sendAsync()).response!.takeResponsePart(pbMsg.NsIapSearchBillOrder)!.content
    .orders;
}

async function buy(good: Plain<pbMsg.NcIapBuy>): Promise<string> {
  const orderId = await placeOrder(good);
  await pay(orderId).sendAsync();
  await finish(orderId).sendAsync();
  return orderId;
}

async function purchasesAtLogin() {
  const { response } = await device.POST(EnMid.MID_NC_AUTO_LOGIN).sendAsync();
  const { token } = response!.takeResponsePart(pbMsg.NsUserLogin)!.content;
  device.configuration.addParamerter('token', token);
  return {
    ...response!.takeResponsePart(pbMsg.NsPayTagData)!.content,
    cards: response!.takeResponsePart(pbMsg.NsStoreCardData)!.content.list,
  };
}

test('the server decides on the price and the goods, whatever the order says', async () => {
  const row = tables.shops.find(({ id }) => id === diamonds.pid)!;
  const type = EnRewardType.REWARD_TYPE_DIAMOND;
  await pay(await placeOrder({ ...diamonds, rewards: [{ type, amount: 1e6 }] })).sendAsync();
  expect(await openOrders()).toMatchObject([
    { amount: row.price * 100, rewards: [{ type, amount: Number(row.itemsnum) }] },
  ]);
});

test.each([
  ['an unknown row', { ...diamonds, pid: '1' }, EnCode.CODE_IAP_INVALID_INFO],
  ['a good for diamonds', { ...diamonds, pid: '1090113' }, EnCode.CODE_IAP_INVALID_INFO],
  [
    'a gift of another week',
    { pointType: EnPayPointType.POINT_GIFT, pid: '1400001' },
    EnCode.CODE_IAP_INVALID_INFO,
  ],
  [
    'goods at an unknown place of sale',
    { ...diamonds, pointType: 99 },
    EnCode.CODE_IAP_INVALID_INFO,
  ],
  ['an unknown channel', { ...diamonds, payType: 9 }, EnCode.CODE_IAP_INVALID_PLAT],
])("%s can't be ordered", async (_, good, code) => {
  expect(await sendAndGetErrorCode(orderRequest(good))).toBe(code);
});

const sixty = { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 60 };
const energy = { type: EnRewardType.REWARD_TYPE_POWER, amount: 1 };
// 60 diamonds cost 600 fen. If an order names another price, the refusal contains the right one.
test.each([
  ['takes', 'the price and the goods', 600, [sixty], ''],
  ['takes', 'fewer goods', 600, [{ ...sixty, amount: 59 }], ''],
  ['refuses', 'a lower price', 599, [sixty], '600'],
  ['refuses', 'a higher price', 601, [sixty], '600'],
  ['refuses', 'more goods', 600, [{ ...sixty, amount: 61 }], ''],
  ['refuses', 'one more kind of goods', 600, [sixty, energy], ''],
])('the server %s an order from a button that showed %s', async (verb, _, price, goods, told) => {
  const request = orderRequest({ ...diamonds, price, goods });
  const code = verb === 'takes' ? 0 : EnCode.CODE_IAP_INVALID_INFO;
  expect([await sendAndGetErrorCode(request), request.response?.serverErrorText]).toEqual([
    code,
    told,
  ]);
});

test('everything that the tables sell for money can be ordered', async () => {
  const offers = [
    [EnPayPointType.POINT_SHOP, tables.shops],
    // Passes are left out, because their orders must also name a run.
    [EnPayPointType.POINT_HOT_SELL, tables.hotsells.filter(({ id }) => !offerOfPayId(id))],
    [EnPayPointType.POINT_GIFT, tables.gifts],
  ] as const;
  for (const [pointType, rows] of offers) {
    for (const { id: pid, moneyType, price } of rows) {
      if (moneyType !== 5 || price <= 0) continue;
      expect(await sendAndGetErrorCode(orderRequest({ pointType, pid })), pid).toBe(0);
    }
  }
});

test('a server without stand-ins accepts neither their orders nor payments for earlier ones', async () => {
  const orderId = await placeOrder(diamonds);
  await restart();
  expect(await sendAndGetErrorCode(orderRequest(diamonds))).toBe(EnCode.CODE_IAP_INVALID_PLAT);
  expect(await sendAndGetErrorCode(pay(orderId))).toBe(EnCode.CODE_IAP_INVALID_PLAT);
  expect(await openOrders()).toEqual([]);
});

test("an order that is forged, unpaid or another player's delivers nothing", async () => {
  const stranger = await registerPlayer();
  const unpaid = await placeOrder(hotSell('170003'));
  const paid = await placeOrder(diamonds);
  await pay(paid).sendAsync();
  const attempts = [
    () => pay('forged'),
    () => finish('forged'),
    () => finish(unpaid),
    () => pay(unpaid, stranger),
    () => finish(paid, stranger),
    () => pay(paid),
  ];
  for (const attempt of attempts) {
    expect(await sendAndGetErrorCode(attempt()), String(attempt)).toBe(
      EnCode.CODE_IAP_ORDER_NOT_FOUND,
    );
  }
  expect(await openOrders(stranger)).toEqual([]);
  expect(await openOrders()).toMatchObject([{ orderId: paid }]);
  expect(await purchasesAtLogin()).toMatchObject({ rechargeAmount: 0, cards: [] });
});

test('an order stays open if the save that contains its goods is refused', async () => {
  const orderId = await placeOrder(diamonds);
  await pay(orderId).sendAsync();
  expect(await sendAndGetErrorCode(finish(orderId, device, 0))).toBe(
    EnCode.CODE_INVALID_USER_DATA_VERSION,
  );
  expect(await openOrders()).toHaveLength(1);
});

test('each order extends a store card once, and the login reports the total that was paid', async () => {
  expect(await purchasesAtLogin()).toMatchObject({ tag: '1290001' });
  const first = await buy(hotSell('170002'));
  // Finishes the order a second time, as a game does if the first reply was lost.
  const { response } = await finish(first).sendAsync();
  const told = response?.takeResponsePart(pbMsg.NsStoreCardData)?.content.list;
  expect(told).toMatchObject([{ endTime: now + 7 * DAY }]);
  await buy(hotSell('170002'));
  expect(await purchasesAtLogin()).toMatchObject({
    tag: '1290002',
    rechargeAmount: 2 * 100 * tables.hotsells.find(({ id }) => id === '170002')!.price,
    cards: [{ cardType: EnStoreCardType.STORE_CARD_VIP, startTime: now, endTime: now + 14 * DAY }],
  });
});

test('a forged record can neither extend a store card nor add one', async () => {
  const cardAfter = async (pid: string) => {
    await buy(hotSell(pid));
    return (await purchasesAtLogin()).cards[0]!;
  };
  const another = await cardAfter('170004');
  device = await registerPlayer();
  const card = await cardAfter('170002');
  const { STORE_CARD_AD: cardType } = EnStoreCardType;
  for (const changed of [{ endTime: card.endTime + DAY }, { cardType }, another]) {
    const shopData = { storeCards: [{ ...card, ...changed }] };
    expect(await sendAndGetErrorCode(createSaveRequest(device, nextVersion(), { shopData }))).toBe(
      0,
    );
    expect((await purchasesAtLogin()).cards).toEqual([card]);
  }
});

test.each(['170001', '170005'])('card %s can be bought only once', async (pid) => {
  const earlier = await placeOrder(hotSell(pid));
  await buy(hotSell(pid));
  expect(await sendAndGetErrorCode(pay(earlier))).toBe(EnCode.CODE_IAP_ORDER_NOT_FOUND);
  expect(await sendAndGetErrorCode(orderRequest(hotSell(pid)))).toBe(EnCode.CODE_IAP_INVALID_INFO);
});

test('the daily VIP reward can be claimed once for each day of the card', async () => {
  expect(await sendAndGetErrorCode(claim(now))).toBe(EnCode.CODE_INVALID_REWARD);
  await buy(hotSell('170002'));
  const { response } = await claim(now).sendAsync();
  const { change } = response!.takeResponsePart(pbMsg.NsGetStoreCardReward)!.content;
  expect(change?.changes.length).toBeGreaterThan(0);

  const first = now;
  now += 2 * DAY;
  const codes = [];
  for (const day of [-1, 0, 1, 1, 2, 3])
    codes.push(await sendAndGetErrorCode(claim(first + day * DAY)));
  const { CODE_INVALID_PARAM: outside, CODE_GOT_REWARD: taken } = EnCode;
  expect(codes).toEqual([outside, taken, 0, taken, 0, outside]);

  // The card has expired, but the reward of its last day can still be claimed.
  now += 10 * DAY;
  expect(await sendAndGetErrorCode(claim(first + 7 * DAY))).toBe(0);
  expect(await sendAndGetErrorCode(claim(first + 8 * DAY))).toBe(outside);
  await buy(hotSell('170002'));
  expect(await sendAndGetErrorCode(claim(now - DAY))).toBe(outside);
  expect((await purchasesAtLogin()).cards).toMatchObject([{ endTime: now + 7 * DAY }]);
});

test('a damaged order book does not lock the player out, and keeps the paid orders in it', async () => {
  await buy(diamonds);
  const before = await purchasesAtLogin();
  await pay(await placeOrder(diamonds)).sendAsync();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await stopServerAndDamageValue(`order-book!${device.configuration.getParameter('uid')}`);
  await restart({ standIns: true, clock: () => now * 1000 });
  expect(await purchasesAtLogin()).toEqual(before);
  const data = { resourceData: {}, xyzData: {} };
  const validData = areaNumbersIn(data);
  const whole = pbMsg.NcUserSaveData.fromObject({ data, validData, version: nextVersion() });
  expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_USER_SAVE_DATA, whole))).toBe(0);
  // The request must fail: an empty list would tell the game that all orders are finished.
  const query = pbMsg.NcIapSearchBillOrder.create();
  const search = device.POST(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, query);
  expect(await sendAndGetErrorCode(search)).toBe(EnCode.CODE_NET_BUSY);
});

test('after a backup was restored, the server reuses no order id', async () => {
  const startAt = (folder: string) => restart({ standIns: true, dataDir: join(dataDir, folder) });
  await startAt('live');
  device = await registerPlayer();
  await server.close();
  await cp(join(dataDir, 'live'), join(dataDir, 'backup'), { recursive: true });
  await startAt('live');
  const earlier = await placeOrder(diamonds);
  await startAt('backup');
  expect(await placeOrder(diamonds)).not.toBe(earlier);
});
