import { expect, test, vi } from 'vitest';
import { gifts } from '../../content/tables/free-gifts';
import { features } from '../../server/features';
import { sendMail } from '../../server/features/mailboxes';
import { playerRoute } from '../../server/messages/feature';
import { readBuiltTables } from '../../server/tables';
import { InviteStatus } from '../../src/activities/invite/invite-status';
import { PropType } from '../../src/core/game-enum';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import type { NetworkRequest } from '../../src/protocol/network-request';
import type { NetworkSession } from '../../src/protocol/network-session';
import {
  createSaveRequest,
  logIn,
  openSession,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
} from './harness';

vi.mock('../../content/mails-and-codes', async (readInbox) => {
  const inbox = await readInbox<typeof import('../../content/mails-and-codes')>();
  const [SPRING, SPRING2027] = ['spring', 'spring_2027'].map((tag) => ({ tag, props: 'TEA' }));
  return { ...inbox, exchangeCodes: { ...inbox.exchangeCodes, SPRING, SPRING2027 } };
});

const { EnCode, EnMid } = pbMsg;
const DAY = 86_400_000;
const START = 1_700_000_000_500;

async function partOf<T extends object>(request: NetworkRequest, type: MessageClass<T>) {
  return (await request.sendAsync()).response?.takeResponsePart(type)?.content as T;
}
const mailsOf = async (device: NetworkSession) =>
  (await partOf(device.POST(EnMid.MID_NC_EMAIL_LIST), pbMsg.NsEmailList)).emails;
const takeMail = (device: NetworkSession, emailId = '') =>
  sendAndGetErrorCode(device.POST(EnMid.MID_NC_TAKE_EMAIL, pbMsg.NcTakeEmail.create({ emailId })));
const redeem = (device: NetworkSession, cdKey: string) =>
  sendAndGetErrorCode(
    device.POST(EnMid.MID_NC_CD_KEY_REWARD, pbMsg.NcCdKeyReward.create({ cdKey })),
  );
const uidOf = (device: NetworkSession) => String(device.configuration.getParameter('uid'));

test('the welcome mail arrives once, and only its owner can claim its gift, once', async () => {
  const [device, other] = [await registerPlayer(), await registerPlayer()];
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  const mails = await mailsOf(device);
  expect(mails.map(({ rewards }) => rewards.length)).toEqual([2]);
  expect(await takeMail(other, mails[0]?.id)).toBe(EnCode.CODE_EMAIL_NOT_FOUND);
  expect(await takeMail(device, mails[0]?.id)).toBe(EnCode.CODE_SUCCESS);
  expect(await takeMail(device, mails[0]?.id)).toBe(EnCode.CODE_EMAIL_STATE_ERROR);
});

test("a feature's mail expires, and disappears a month later", async () => {
  let now = START;
  const rewards = [{ type: pbMsg.EnRewardType.REWARD_TYPE_POWER, itemId: '', amount: 5 }];
  const sender = playerRoute(EnMid.MID_NC_GET_NORMAL_RANK, async (context) => {
    await sendMail(context, context.player.uid, {
      id: 'a',
      title: 'a',
      content: 'b',
      rewards,
      days: 1,
    });
    return [];
  });
  await restart({ clock: () => now, features: [...features, { routes: [sender] }] });
  const device = await registerPlayer();
  await device.POST(EnMid.MID_NC_GET_NORMAL_RANK).sendAsync();
  const [prize, welcome] = (await mailsOf(device)).map(({ id }) => id);

  now += 2 * DAY;
  expect(await takeMail(device, prize)).toBe(EnCode.CODE_EMAIL_INVALID);
  const all = await partOf(device.POST(EnMid.MID_NC_TAKE_ALL_EMAIL), pbMsg.NsTakeAllEmail);
  expect(all).toMatchObject({ takeEmails: [welcome], invalidEmails: [prize] });
  now += 30 * DAY;
  expect((await mailsOf(device)).map(({ id }) => id)).toEqual([welcome]);

  // A mail that was sent while the clock was a year ahead doesn't remove the others.
  now += 365 * DAY;
  await device.POST(EnMid.MID_NC_GET_NORMAL_RANK).sendAsync();
  now -= 365 * DAY;
  expect((await mailsOf(device)).map(({ id }) => id)).toEqual([prize, welcome]);
});

test("a notice's gift can be claimed once", async () => {
  const device = await registerPlayer();
  const codes = [];
  for (const noticeId of ['opening', 'opening', 'unknown']) {
    const request = pbMsg.NcTakeNotice.create({ noticeId });
    codes.push(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_TAKE_NOTICE, request)));
  }
  expect(codes).toEqual([0, EnCode.CODE_NOTICE_STATE_ERROR, EnCode.CODE_NOTICE_NOT_FOUND]);
});

test('each kind of wrong exchange code has its own error', async () => {
  const device = await registerPlayer();
  expect(await redeem(device, 'constructor')).toBe(EnCode.CODE_CD_KEY_INVALID);
  expect(await redeem(device, 'BETATEA')).toBe(EnCode.CODE_CD_KEY_TIME_OUT);
  const message =
    '【小巷】5月1日礼物来啦！兑换码：\u200B“hello—ｐａｎ ｄａ”，3天内有效，记得告诉 Momo 和其他邻居哦。';
  expect(await redeem(device, message)).toBe(EnCode.CODE_SUCCESS);
  expect(await redeem(device, 'HELLOFOX')).toBe(EnCode.CODE_CD_KEY_USE_TYPE_REPEAT);
  const orderData = { noticeId: ['code:HELLOPANDA'] };
  await createSaveRequest(device, 1, { resourceData: { orderData } }).sendAsync();
  expect(await redeem(device, 'HELLOPANDA')).toBe(EnCode.CODE_CD_KEY_USE_REPEAT);
});

/**
 * Redeems the codes in a text and saves the receipt, as the game does. Returns the code that was
 * paid, or the error code.
 */
async function redeemAndSave(device: NetworkSession, text: string, receipts: string[], note = '') {
  const request = device.POST(
    EnMid.MID_NC_CD_KEY_REWARD,
    pbMsg.NcCdKeyReward.create({ cdKey: text }),
  );
  await request.sendAsync().catch(() => {});
  const { cdKey } = request.response?.takeResponsePart(pbMsg.NsCdKeyReward)?.content ?? {};
  if (!cdKey) return request.response?.errorCode;
  receipts.push(`code:${note || cdKey}`);
  const orderData = { noticeId: receipts };
  await createSaveRequest(device, receipts.length, { resourceData: { orderData } }).sendAsync();
  return cdKey;
}

test('a message with several codes pays them one after the other, even if one begins like another', async () => {
  const device = await registerPlayer();
  const receipts: string[] = [];
  const message = '春天的礼物：SPRING2027！老朋友还有 BETATEA、LANE888 和 spring。';
  const paid = [];
  // The reply to this request is lost, so the next one must return the same code again.
  await redeem(device, message);
  for (let tap = 0; tap < 4; tap++) paid.push(await redeemAndSave(device, message, receipts));
  expect(paid).toEqual(['SPRING2027', 'LANE888', 'SPRING', EnCode.CODE_CD_KEY_USE_REPEAT]);
});

test("if a game's receipt contains the whole text that was entered, it counts for only one of the codes in that text", async () => {
  const device = await registerPlayer();
  const receipts: string[] = [];
  const [message, note] = ['Hi! LANE888, SPRING', 'HILANE888SPRING'];
  expect(await redeemAndSave(device, message, receipts, note)).toBe('LANE888');
  expect(await redeem(device, 'lane888')).toBe(EnCode.CODE_CD_KEY_USE_REPEAT);
  expect(await redeemAndSave(device, 'SPRING', receipts)).toBe('SPRING');
  expect(await redeem(device, message)).toBe(EnCode.CODE_CD_KEY_USE_REPEAT);
});

test('a text of the largest possible size does not keep the server busy', {
  timeout: 20_000,
}, async () => {
  const accents = '\u0301\u0316'.repeat(180_000);
  expect(await redeem(await registerPlayer(), accents)).toBe(EnCode.CODE_CD_KEY_INVALID);
});

test("if the reply to an exchange code is lost, a second request returns the same store card and doesn't extend it", async () => {
  const tables = readBuiltTables();
  const card = { itemtype1: PropType.HOT_SELL, item1: '170020', itemnum1: 1 };
  Object.assign(tables.propss.find(({ id }) => id === gifts.energyCode) as pbMsg.Props, card);
  let now = START;
  await restart({ tables, clock: () => now });
  const device = await registerPlayer();
  const ask = () => {
    const request = pbMsg.NcCdKeyReward.create({ cdKey: 'LANE888' });
    return partOf(device.POST(EnMid.MID_NC_CD_KEY_REWARD, request), pbMsg.NsStoreCardData);
  };
  const first = await ask();
  now += DAY;
  expect(first.list).toHaveLength(1);
  expect(await ask()).toEqual(first);
});

test('a code for a hundred players pays no more than that, even if several players ask at once', async () => {
  const devices = await Promise.all(Array.from({ length: 96 }, registerPlayer));
  for (const device of devices) await redeem(device, 'EARLYBIRD');
  const late = await Promise.all(Array.from({ length: 6 }, registerPlayer));
  const codes = await Promise.all(late.map((device) => redeem(device, 'EARLYBIRD')));
  expect(codes.sort()).toEqual([0, 0, 0, 0, ...Array(2).fill(EnCode.CODE_CD_KEY_USE_LIMIT)]);
});

test('only a new player counts as an invited friend, and the reward of each step is paid once', async () => {
  const [device, old] = [await registerPlayer(), await registerPlayer()];
  const [friend, nextFriend] = [openSession(), openSession()];
  for (const one of [old, friend, nextFriend])
    one.configuration.addParamerter('inviteUid', uidOf(device));
  await logIn(old, EnMid.MID_NC_AUTO_LOGIN);
  await logIn(friend, EnMid.MID_NC_VISITOR_LOGIN);
  const again = await partOf(friend.POST(EnMid.MID_NC_AUTO_LOGIN), pbMsg.NsUserLogin);
  expect(again.inviteId).toBe(uidOf(device));

  const invites = () =>
    partOf(device.POST(EnMid.MID_NC_FRIEND_INVITE_DATA), pbMsg.NsFriendInviteData);
  const { inviteCount, list } = await invites();
  expect([inviteCount, list[0]?.rewardStatus]).toEqual([1, InviteStatus.Reached]);
  const claim = (version: number, ...steps: number[]) => {
    const body = { id: steps.map((step) => list[step]?.id ?? ''), saveData: { version, data: {} } };
    const message = pbMsg.NcGetFriendInviteReward.fromObject(body);
    return sendAndGetErrorCode(device.POST(EnMid.MID_NC_GET_FRIEND_INVITE_REWARD, message));
  };
  expect(await claim(1, 1)).toBe(EnCode.CODE_INVALID_REWARD);
  expect(await claim(1, 0, 0)).toBe(EnCode.CODE_GOT_REWARD);
  expect(await claim(1, 0)).toBe(EnCode.CODE_SUCCESS);
  expect(await claim(3, 0)).toBe(EnCode.CODE_GOT_REWARD);
  await logIn(nextFriend, EnMid.MID_NC_VISITOR_LOGIN);
  const later = await invites();
  expect([later.inviteCount, later.list[0]?.rewardStatus]).toEqual([2, InviteStatus.Taken]);
});

test('only the first valid transfer from a partner game counts', async () => {
  const device = await registerPlayer();
  const handOver = (diversionUid: string) => {
    const message = pbMsg.NcDiversionMessage.create({ diversionAppId: 'partner', diversionUid });
    return sendAndGetErrorCode(device.POST(EnMid.MID_NC_DIVERSION_MESSAGE, message));
  };
  expect(await handOver('<b>')).toBe(EnCode.CODE_INVALID_PARAM);
  expect([await handOver('first'), await handOver('second')]).toEqual([0, 0]);
  const binding = await partOf(device.POST(EnMid.MID_NC_AUTO_LOGIN), pbMsg.NsDiversionBindData);
  expect(binding.diversionUid).toBe('first');
});
