/*
 * Tests how the server ties channel accounts to players, and how it turns payments reported by a
 * channel into orders that a player can collect. A typical test signs a device in, places an
 * order, posts a payment notice to the server over plain HTTP, and then asks through the game's
 * protocol which paid orders are waiting. The uid and token in a device's configuration decide as
 * which player it asks, so the order of logins matters throughout. Restarts in the middle of a
 * test change the server's options, verifiers or store.
 */
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import { standInVerifiers } from '../../server/stand-ins/verifiers';
import { Store } from '../../server/store/store';
import { createTicket, MAIN_LINE_PREFIX, PassReward } from '../../src/passcard/model/pass-define';
import { payIdOf } from '../../src/passcard/model/pass-settings';
import { getPayAttachStr } from '../../src/platform/pay/pay-attach';
import { pbMsg } from '../../src/protocol/messages';
import type { NetworkSession } from '../../src/protocol/network-session';
import {
  createSaveRequest,
  dataDir,
  logIn,
  openSession,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
} from './harness';

const { EnCode, EnMid, EnPayPointType, EnPayType, EnRewardType } = pbMsg;

beforeEach(() => restart({ standIns: true }));

const logInWith = (device: NetworkSession, token: string) =>
  device.POST(EnMid.MID_NC_OPPO_AUTH_LOGIN, pbMsg.NcOppoAuthLogin.create({ token }));

const logInWithApple = (device: NetworkSession, identityToken: string) =>
  device.POST(EnMid.MID_NC_APPLE_AUTH_LOGIN, pbMsg.NcAppleAuthLogin.create({ identityToken }));

const logInWithWechat = (device: NetworkSession, authCode: string) =>
  device.POST(EnMid.MID_NC_WX_AUTH_LOGIN, pbMsg.NcWxAuthLogin.create({ authCode }));

/** Logs in with the channel's account, and returns the player's id. */
async function signIn(device: NetworkSession, token: string, request = logInWith): Promise<string> {
  const { response } = await request(device, token).sendAsync();
  const login = response!.takeResponsePart(pbMsg.NsUserLogin)!.content;
  // From here on the device acts as the returned player. A bare logInWith leaves both parameters
  // as they were, and some tests depend on that difference to stay with the earlier player.
  device.configuration.addParamerter('uid', login.uid);
  device.configuration.addParamerter('token', login.token);
  return login.uid;
}

const diamonds = { pointType: EnPayPointType.POINT_SHOP, pid: '1090201' };
const skipAdCard = { pointType: EnPayPointType.POINT_HOT_SELL, pid: '170005' };

const order = (device: NetworkSession, good = diamonds) => {
  const request = { ...good, payType: EnPayType.PAY_TYPE_OPPO_MINI };
  return device.POST(EnMid.MID_NC_IAP_BUY, pbMsg.NcIapBuy.create(request));
};

const placeOrder = async (device: NetworkSession, good = diamonds) =>
  (await order(device, good).sendAsync()).response!.takeResponsePart(pbMsg.NsIapBuy)!.content;

const postToChannel = (channel: string, notice: object) =>
  fetch(`${server.address}/paid/${channel}`, { method: 'POST', body: JSON.stringify(notice) });

const reportPayment = async (channel: string, payment: object) =>
  (await postToChannel(channel, payment)).status;

/**
 * Lists orders that are paid but not yet delivered. An unpaid order doesn't appear, and an order
 * drops out once the game has finished it with NcIapFinishBuy.
 */
async function openOrders(device: NetworkSession): Promise<pbMsg.PayOrder[]> {
  const query = pbMsg.NcIapSearchBillOrder.create();
  const { response } = await device.POST(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, query).sendAsync();
  return response!.takeResponsePart(pbMsg.NsIapSearchBillOrder)!.content.orders;
}

const paidOrders = async (device: NetworkSession) =>
  (await openOrders(device)).map(({ orderId }) => orderId);

test('an account is the same player on every device, and a guest who signs in keeps their player', async () => {
  const device = await registerPlayer();
  const guest = device.configuration.getParameter('uid');
  expect(await signIn(device, 'stand-in:mei')).toBe(guest);
  // The player already has an account of this channel, so a second one isn't added to them but
  // leads to a different player.
  expect(await signIn(device, 'stand-in:lan')).not.toBe(guest);
  expect(await signIn(openSession(), 'stand-in:mei')).toBe(guest);
  expect(await sendAndGetErrorCode(logInWith(openSession(), 'mei'))).toBe(EnCode.CODE_INVALID_USER);
});

test('a player with an Apple account can add one account of another channel, and deleting the player removes both', async () => {
  const device = openSession();
  const uid = await signIn(device, 'stand-in:mei', logInWithApple);
  expect(await signIn(device, 'stand-in:lan', logInWithApple)).not.toBe(uid);
  // The line before has switched the device to another player. It has to return to the first one,
  // or the next login would add its account to the wrong player.
  await signIn(device, 'stand-in:mei', logInWithApple);
  expect(await signIn(device, 'stand-in:mei')).toBe(uid);
  expect(await signIn(openSession(), 'stand-in:mei', logInWithApple)).toBe(uid);
  expect(await signIn(device, 'stand-in:lan')).not.toBe(uid);
  // The failed attempt to add a second account has also switched the player. Without this login,
  // the request below would delete that other player.
  await signIn(device, 'stand-in:mei');
  await device.POST(EnMid.MID_NC_ACCOUNT_UNREGISTER).sendAsync();
  for (const request of [logInWith, logInWithApple]) {
    expect(await signIn(openSession(), 'stand-in:mei', request)).not.toBe(uid);
  }
});

test('a server that has lost its store gives the accounts on a phone the same players as before', async () => {
  // The folders differ, so no start finds the data of an earlier one. Only the secret stays the
  // same, and what the server can still recognise has to come from the phone.
  const startAt = (folder: string) =>
    restart({ standIns: true, dataDir: join(dataDir, folder), storeSecret: 'lane'.repeat(8) });
  await startAt('lost');
  const phone = openSession();
  const mei = await signIn(phone, 'stand-in:mei');
  // signIn would drop the recovery token, so the reply is read here directly. The phone still acts
  // as mei during this login, and the token has to cover both accounts later.
  const { response } = await logInWith(phone, 'stand-in:lan').sendAsync();
  const { uid: lan, recoveryToken } = response!.takeResponsePart(pbMsg.NsUserLogin)!.content;
  expect(lan).not.toBe(mei);
  // Both orders are tried because the phone presents lan's id and token each time. In folder 'one'
  // the first login is for mei all the same, and it must not end up at lan's player.
  for (const [folder, ...order] of [
    ['one', 'mei', 'lan'],
    ['other', 'lan', 'mei'],
  ] as const) {
    await startAt(folder);
    phone.configuration.addParamerter('uid', lan);
    phone.configuration.addParamerter('token', recoveryToken);
    for (const name of order) {
      expect(await signIn(phone, `stand-in:${name}`)).toBe({ mei, lan }[name]);
    }
    // This session brings no token, so the server must have stored again which player the account
    // belongs to.
    expect(await signIn(openSession(), 'stand-in:mei')).toBe(mei);
  }
  // An automatic login brings back the player, but doesn't say which channel account belongs to the
  // player. The server only learns that when somebody logs in with this account.
  await startAt('third');
  phone.configuration.addParamerter('uid', lan);
  phone.configuration.addParamerter('token', recoveryToken);
  await logIn(phone, EnMid.MID_NC_AUTO_LOGIN);
  const sealed = phone.POST(EnMid.MID_NC_DECRYPT_WX_DATA, pbMsg.NcDecryptWxData.create());
  expect(await sendAndGetErrorCode(sealed)).toBe(EnCode.CODE_INVALID_WX_SESSION_KEY);
  expect(await signIn(openSession(), 'stand-in:lan')).toBe(lan);
});

test('without STAND_INS, only a real verifier can approve logins, orders and payments', async () => {
  const device = openSession();
  await signIn(device, 'stand-in:mei');
  const { orderId, amount: fen } = await placeOrder(device);
  await restart();
  expect(await sendAndGetErrorCode(logInWith(openSession(), 'stand-in:mei'))).toBe(
    EnCode.CODE_INVALID_USER,
  );
  expect(await sendAndGetErrorCode(order(device))).toBe(EnCode.CODE_IAP_INVALID_PLAT);
  expect(await reportPayment('oppo', { id: 'a', orderId, fen })).toBe(403);
  expect(await paidOrders(device)).toEqual([]);

  const identify = async () => ({ id: 'real' });
  // Only identify is replaced, and it accepts whatever token it gets. The login succeeds although
  // this server runs without the standIns option.
  await restart({ verifiers: { oppo: { ...standInVerifiers.oppo!, identify } } });
  expect(await sendAndGetErrorCode(logInWith(openSession(), 'its token'))).toBe(0);
});

test('a payment counts once, only in full and at its own channel, and even if a newer order exists', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const device = openSession();
  await signIn(device, 'stand-in:mei');
  const { orderId, amount: fen } = await placeOrder(device);
  // This newer order stays unpaid. It shows that a payment is matched by its order id and not
  // simply with the latest order.
  await placeOrder(device);
  // The order costs 600 fen, so 599 is refused. The refusal must not use up the payment id 'a',
  // because the full payment below has the same id.
  expect(await reportPayment('oppo', { id: 'a', orderId, fen: fen - 1 })).toBe(409);
  expect(await reportPayment('vivo', { id: 'a', orderId, fen })).toBe(409);
  expect(await paidOrders(device)).toEqual([]);
  // A channel may send the same notice twice, even at once. Both copies get 200, yet the order is
  // listed only once.
  const twice = [1, 2].map(() => reportPayment('oppo', { id: 'a', orderId, fen }));
  expect(await Promise.all(twice)).toEqual([200, 200]);
  expect(await paidOrders(device)).toEqual([orderId]);
});

test("an app store may forget a purchase as soon as its payment has counted, whichever player's device asks", async () => {
  const [buyer, other] = [await registerPlayer(), await registerPlayer()];
  const { orderId, amount: fen } = await placeOrder(buyer);
  const clearable = async (payType = EnPayType.PAY_TYPE_OPPO_MINI) => {
    const request = pbMsg.NcIapClearable.create({ payType, linkOrders: ['a', 'b'] });
    const { response } = await other.POST(EnMid.MID_NC_IAP_CLEARABLE, request).sendAsync();
    return response!.takeResponsePart(pbMsg.NsIapClearable)!.content.linkOrders;
  };
  expect(await clearable()).toEqual([]);
  await reportPayment('oppo', { id: 'a', orderId, fen });
  // The same id 'a' is unknown at the other payment type, so payments are looked up for each
  // channel separately.
  expect([await clearable(), await clearable(EnPayType.PAY_TYPE_IOS_NATIVE)]).toEqual([['a'], []]);
  expect([await paidOrders(buyer), await paidOrders(other)]).toEqual([[orderId], []]);
  // A payment that matches no order is kept for a refund. The app store may forget it, so that it
  // doesn't block the next purchase at this price.
  await reportPayment('oppo', { id: 'b', orderId: 'forgotten', fen });
  expect(await clearable()).toEqual(['a', 'b']);
});

test('if a purchase that was logged for a refund is paid after all, the log says that it needs none', async () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const news = vi.spyOn(console, 'log').mockImplementation(() => {});
  const [buyer, other] = [await registerPlayer(), await registerPlayer()];
  const { orderId, amount: fen } = await placeOrder(buyer);
  // The asking device reports 'a' as a purchase without an order, before any payment has arrived.
  // The server logs it for a refund, and has to take that back when the buyer's order is paid with
  // the same id.
  const purchases = { linkOrders: ['a'], lostOrders: ['a'] };
  const payType = EnPayType.PAY_TYPE_OPPO_MINI;
  const request = pbMsg.NcIapClearable.create({ payType, ...purchases });
  await other.POST(EnMid.MID_NC_IAP_CLEARABLE, request).sendAsync();
  expect(errors).toHaveBeenLastCalledWith(expect.stringContaining('"a" at oppo'));
  await reportPayment('oppo', { id: 'a', orderId, fen });
  expect(news).toHaveBeenLastCalledWith(expect.stringContaining('"a" at oppo needs no refund'));
});

test("a guest's paid but undelivered orders move to an account only when the guest switches to it", async () => {
  const tablet = openSession();
  await signIn(tablet, 'stand-in:mei');
  const phone = await registerPlayer();
  const { orderId, amount: fen } = await placeOrder(phone);
  await reportPayment('oppo', { id: 'a', orderId, fen });
  // This request only looks up the account. The player remains a guest.
  await logInWith(phone, 'stand-in:mei').sendAsync();
  await logIn(phone, EnMid.MID_NC_AUTO_LOGIN);
  await signIn(tablet, 'stand-in:mei');
  expect([await paidOrders(tablet), await paidOrders(phone)]).toEqual([[], [orderId]]);
  // Signing in overwrites the phone's uid and token, so this session keeps a copy of them. It can
  // then still ask as the guest, and shows that the order has moved and wasn't copied.
  const guest = openSession();
  for (const name of ['uid', 'token']) {
    guest.configuration.addParamerter(name, phone.configuration.getParameter(name));
  }
  await signIn(phone, 'stand-in:mei');
  expect([await paidOrders(phone), await paidOrders(guest)]).toEqual([[orderId], []]);
});

test('an account never receives goods twice that are sold only once, even if two guests have paid for them, too', async () => {
  const account = openSession();
  await signIn(account, 'stand-in:mei');
  const fund = { ...skipAdCard, pid: '170012' };
  const buy = async (device: NetworkSession, good: typeof fund) => {
    const { orderId, amount: fen } = await placeOrder(device, good);
    // The order id also serves as the payment id, which gives each purchase a payment of its own.
    expect(await reportPayment('oppo', { id: orderId, orderId, fen })).toBe(200);
    return orderId;
  };
  const orderId = await buy(account, skipAdCard);
  const finish = pbMsg.NcIapFinishBuy.create({ orderId, dataVersion: 2 });
  expect(await sendAndGetErrorCode(account.POST(EnMid.MID_NC_IAP_FINISH_BUY, finish))).toBe(0);
  // The account has already received the skip-ad card, and the two guests pay for that card once
  // and for the fund twice. So the first fund is delivered as itself, while the card and the
  // second fund turn into diamonds.
  for (const goods of [[skipAdCard, fund], [fund]]) {
    const phone = await registerPlayer();
    for (const good of goods) await buy(phone, good);
    await signIn(phone, 'stand-in:mei');
  }
  // The sign-ins on the phones have ended this device's session, so it needs a new token before it
  // can list the orders.
  await signIn(account, 'stand-in:mei');
  const { REWARD_TYPE_DIAMOND: diamond, REWARD_TYPE_GROWTH_FUND: growthFund } = EnRewardType;
  const delivered = (await openOrders(account)).map(({ pid, rewards }) => [pid, rewards[0]?.type]);
  expect(delivered).toEqual([
    [fund.pid, growthFund],
    [skipAdCard.pid, diamond],
    [fund.pid, diamond],
  ]);
});

test('a pass that is paid for in a chat belongs to the run of the live event that the game named there', async () => {
  const device = openSession();
  const uid = await signIn(device, 'stand-in:mei');
  const pid = payIdOf('mainLine', PassReward.High);
  const itemId = createTicket(pid, `${MAIN_LINE_PREFIX}3`);
  const ticket = { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId, amount: 1 };
  const attach = getPayAttachStr({ rewards: [pbMsg.RewardItem.create(ticket)] });
  const { pointType } = skipAdCard;
  // The device takes no part in this request. The channel names the player by uid, and the run of
  // the event travels inside attach. The server answers with an order, whose id and amount the
  // payment notice then repeats.
  const ask = async () => (await postToChannel('wechat', { uid, pointType, pid, attach })).json();
  const { orderId, amount: fen } = await ask();
  expect(await reportPayment('wechat', { id: 'a', orderId, fen })).toBe(200);
  expect(await openOrders(device)).toMatchObject([{ amount: fen, rewards: [ticket] }]);
  // If the game asks for the same purchase again, the player must not be asked to pay a second
  // time.
  expect(await ask()).toBeNull();
});

test('goods that are sold only once are delivered once, and a second payment for them is worth diamonds', async () => {
  const device = openSession();
  await signIn(device, 'stand-in:mei');
  const orders = [];
  // All three orders exist before the first payment. One duplicate is then paid while the first
  // order is still undelivered, the other after its delivery, and both must be converted.
  for (let time = 0; time < 3; time++) orders.push(await placeOrder(device, skipAdCard));
  const pay = ({ orderId, amount: fen }: pbMsg.NsIapBuy) =>
    reportPayment('oppo', { id: orderId, orderId, fen });
  const [first, second, third] = orders as [pbMsg.NsIapBuy, pbMsg.NsIapBuy, pbMsg.NsIapBuy];
  expect([await pay(first), await pay(second)]).toEqual([200, 200]);
  const finish = pbMsg.NcIapFinishBuy.create({ orderId: first.orderId, dataVersion: 2 });
  expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_IAP_FINISH_BUY, finish))).toBe(0);
  expect(await pay(third)).toBe(200);
  // Ten fen are worth one diamond, so a price of 600 fen would become 60 diamonds.
  const worth = { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: first.amount / 10 };
  expect(await openOrders(device)).toMatchObject([{ rewards: [worth] }, { rewards: [worth] }]);
});

test('a WeChat balance pays only for goods for which the player added money, and keeps the rest', async () => {
  const device = openSession();
  await signIn(device, 'stand-in:mei.first', logInWithWechat);
  const [for6, for18, for30] = ['1090201', '1090202', '1090203'];
  /** Returns the fen that the balance lacks, or undefined if it has paid for the goods. */
  const ask = async (pid = '', afterPay = false) => {
    const payType = EnPayType.PAY_TYPE_WX_MIDAS;
    const request = pbMsg.NcIapBuy.create({ ...diamonds, pid, payType, afterPay });
    const { response } = await device.POST(EnMid.MID_NC_IAP_BUY, request).sendAsync();
    return response!.takeResponsePart(pbMsg.NsIapNeedPay)?.content.needBuy;
  };
  const topUp = async (fen: number) => {
    // Money is added to the account and not to an order, so the notice has no orderId. The amount
    // doubles as the payment id, so two top-ups in this test need different amounts.
    await reportPayment('wechat', { id: String(fen), account: 'stand-in:mei', fen });
    return (await openOrders(device)).map(({ pid }) => pid);
  };
  expect([await ask(for6), await ask(for18)]).toEqual([600, 1800]);
  // The 1000 fen would cover the goods for 600, but they stay on the balance until the game asks
  // again with afterPay. That request spends 600 and leaves 400.
  expect(await topUp(1000)).toEqual([]);
  expect(await ask(for6, true)).toBeUndefined();
  // The remaining 400 fen lower both sums: 3000 - 400 = 2600 and 1800 - 400 = 1400. Asking spends
  // nothing here, or the second answer would be higher.
  expect([await ask(for30), await ask(for18)]).toEqual([2600, 1400]);
  // The 2600 fen are just what the goods for 3000 lacked, so these are paid at once, although the
  // goods for 1800 were asked for later.
  expect(await topUp(2600)).toEqual([for6, for30]);
});

test('a second login of a running game keeps its session, even if the reply is lost', async () => {
  const device = openSession();
  await signIn(device, 'stand-in:mei');
  // The reply is ignored, so the device goes on with its first token, as if the answer had been
  // lost. Only the login from another session below makes that token invalid.
  await logInWith(device, 'stand-in:mei').sendAsync();
  expect(await sendAndGetErrorCode(order(device))).toBe(0);
  await signIn(openSession(), 'stand-in:mei');
  expect(await sendAndGetErrorCode(order(device))).toBe(EnCode.CODE_INVALID_TOKEN);
});

test('a deleted account leaves only its id in the store, and accepts no more payments', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const device = openSession();
  const uid = await signIn(device, 'stand-in:mei');
  const playerData = { level: 20, totalBornStar: 500 };
  // The saved progress gives the server personal data besides the account and the open order, so
  // that the deletion has something to remove.
  await createSaveRequest(device, 1, { playerData }).sendAsync();
  const { orderId, amount: fen } = await placeOrder(device);
  await device.POST(EnMid.MID_NC_ACCOUNT_UNREGISTER).sendAsync();
  expect(await reportPayment('oppo', { id: 'a', orderId, fen })).toBe(409);
  expect(await reportPayment('wechat', { uid, pointType: 0, pid: '1090201', attach: '{}' })).toBe(
    409,
  );

  // The server has to release its folder before the test opens the same store, and the test closes
  // it again before the next restart.
  await server.close();
  const store = await Store.open(dataDir);
  const keys = [...(await store.transact((transaction) => transaction.peekAll(''))).keys()];
  await store.close();
  // The part of a key before the first '!' names its kind. The exact list also proves that no
  // order, payment or account entry still has the uid in its key.
  const kinds = keys.filter((key) => key.includes(uid)).map((key) => key.split('!')[0]);
  // "reply" and "requests" belong to the request that deleted the account.
  expect(kinds).toEqual(['player', 'reply', 'requests']);
  await restart({ standIns: true });
  expect(await signIn(openSession(), 'stand-in:mei')).not.toBe(uid);
});
