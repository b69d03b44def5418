/*
 * Plays a shopper's dealings with the cards of the store: buying them, using their rights, being
 * reminded of them and collecting daily rewards. Every test gets a new session, which is ended
 * afterwards. Time moves on only as far as a test says: `pass` lets it run with the app open, and
 * `returnAfter` lets it run while the app is closed. Purchases and claims are therefore started
 * first, then given time, and only then awaited. Results are read from balances and from the
 * stubbed slots for windows and videos.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { membership } from '../../src/board/model/ports';
import { PrefUtils } from '../../src/core/pref-utils';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import type { VideoEnd } from '../../src/platform/ads/ad-define';
import { adWindows, skipAdCard } from '../../src/platform/ads/ports';
import { unfinishedOrdersListed } from '../../src/platform/pay/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { rewardViews } from '../../src/player/ports';
import { ResourceType } from '../../src/player/resource-type';
import { fromBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import {
  getVideoGetNumber,
  isCanGetByVideo,
  watchForEnergy,
} from '../../src/store/energy/energy-video';
import {
  CardId,
  CardPrefKey,
  StoreCard,
  WEEKLY_PASS_TRIGGER_SCENE,
} from '../../src/store/store-cards/card-defines';
import * as reminders from '../../src/store/store-cards/reminders';
import { StoreHotSaleController } from '../../src/store/store-cards/store-hot-sale-controller';
import {
  claimVipDayByVideo,
  isVipRewardWaiting,
  requestGetStoreCardReward,
  vipDailyInfos,
  vipDailyRewards,
} from '../../src/store/store-cards/vip-reward';
import { balanceOf } from '../../tools/bot/board-snapshot';
import type { Session } from '../../tools/bot/session';
import { passSeconds, startSessionWithoutEvents } from '../support/shopper';

const { Diamond, Power } = ResourceType;
const { REWARD_TYPE_DIAMOND } = pbMsg.EnRewardType;
const DAY = 86_400;

let session: Session;
/**
 * Looked up at each use, because `returnAfter` closes and reopens the app, and a controller kept
 * from before might belong to the closed one.
 */
const cards = () => StoreHotSaleController.instance;

beforeEach(async () => {
  session = await startSessionWithoutEvents(10);
});
afterEach(() => session.end());

const pass = (seconds: number) => passSeconds(session, seconds);

/**
 * The work has already begun when it is passed in. The eight seconds must go by before the await,
 * because nobody would move the time on while this function is waiting.
 */
async function runUntilDone<T>(work: Promise<T>): Promise<T> {
  await pass(8);
  return work;
}

/**
 * The app is killed before the time is stepped, so nothing in the game can react during the
 * absence. The last two seconds let the reopened game start up.
 */
async function returnAfter(seconds: number): Promise<void> {
  await session.driver.kill();
  session.world.stepGame(seconds);
  await session.driver.open();
  await pass(2);
}

const buyPass = () => runUntilDone(cards().buyWeeklyPass(WEEKLY_PASS_TRIGGER_SCENE.none));

test('a store card that was paid twice is returned in diamonds, and the reward window says so', () => {
  const open = vi.fn();
  stubSlot(rewardViews, { open });
  const rewards = [pbMsg.RewardItem.create({ type: REWARD_TYPE_DIAMOND, amount: 280 })];
  const { POINT_SHOP: pointType } = pbMsg.EnPayPointType;
  const orderOf = (pid: string) => pbMsg.PayOrder.create({ orderId: pid, pointType, pid, rewards });
  unfinishedOrdersListed.emit([orderOf(CardId.skipAd), orderOf('1090202')]);
  // The third argument of `open` is the note. Both orders carry the same 280 diamonds, so only the
  // product decides whether the refund is mentioned.
  expect(open.mock.calls.map(([, , note]) => note)).toEqual(['pay_refunded', undefined]);
});

test('a trial card gives both rights for its time, and then a reminder on each of three days', async () => {
  const rights = () => [skipAdCard.isValid(), membership.hasRights()];
  expect(rights()).toEqual([false, false]);
  await runUntilDone(cards().buyTryCard());
  await returnAfter(2 * DAY);
  expect(rights()).toEqual([true, true]);
  const reminded: boolean[] = [];
  for (let day = 0; day < 4; day++) {
    // The first pass of the loop is three days after the purchase. Reminders are thus due on days
    // 3, 4 and 5, and none is due on day 6.
    await returnAfter(DAY);
    reminded.push(reminders.shouldRemindUserBuyVip());
    // Counting the reminder as shown must end it for this day, which the next check proves.
    reminders.countShownVipReminders();
    expect(reminders.shouldRemindUserBuyVip()).toBe(false);
  }
  expect([rights(), reminded]).toEqual([
    [false, false],
    [true, true, true, false],
  ]);
});

test('cards and days that were bought after the last backup are still there when the server has been restored from it', async () => {
  await runUntilDone(cards().buyVip(StoreCard.Week));
  // The backup knows the week card only. The other two purchases follow it, so the server loses
  // them in the restore.
  const backup = session.operator.backUp(session.accounts);
  await runUntilDone(cards().buySkipCard());
  await runUntilDone(cards().buyVip(StoreCard.Year));
  await session.driver.kill();
  await session.operator.restore(backup, session.accounts);
  await session.driver.open();
  await pass(5);
  // 372 is 7 days of the week card plus 365 of the year card. The backup alone would give 7 days
  // and no card for skipping videos.
  expect([cards().isSkipAdCardValid(), cards().daysToOverdue()]).toEqual([true, 372]);
  expect(await runUntilDone(requestGetStoreCardReward())).toBe(true);
});

test("a player who buys the card for skipping videos just before a video doesn't have to watch it", async () => {
  const playStandIn = vi.fn(async (): Promise<VideoEnd> => 'watched');
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  await runUntilDone(
    cards()
      .buySkipCard()
      .then(() => watchForEnergy()),
  );
  expect([balanceOf(Power), playStandIn.mock.calls]).toEqual([125, []]);
});

test('with the weekly pass, energy recovers faster at once, and the end of each pass is announced', async () => {
  PlayerManager.instance.userResData.setResourceByType(Power, 0);
  await buyPass();
  await pass(120);
  // 8 seconds went by in `buyPass` and 120 after it. Two points in 128 seconds mean that a point
  // takes 64 seconds at most.
  expect(balanceOf(Power)).toBe(2);
  for (let round = 0; round < 2; round++) {
    expect(reminders.isWeeklyPassAutoShow()).toBe(false);
    await returnAfter(7 * DAY - 3600);
    // The announcement is due about an hour before seven days are over. Energy has stopped at 120,
    // although a week at the rate seen above would give thousands.
    expect([balanceOf(Power), reminders.isWeeklyPassAutoShow()]).toEqual([120, true]);
    // The flag stays set when the next pass is bought. The second round shows that its end is
    // announced again all the same.
    PrefUtils.setBool(CardPrefKey.PassAnnounced, true);
    await buyPass();
  }
});

test('a video gives energy, and five more with the pass, and the next one is available only after a pause', async () => {
  const gain = async () => {
    // Starts at 200, well above the 120 at which recovery stopped in the test before, so that the
    // difference comes from the video alone.
    PlayerManager.instance.userResData.setResourceByType(Power, 200);
    await runUntilDone(watchForEnergy());
    return balanceOf(Power) - 200;
  };
  // The elements are evaluated in order: the second try follows the first within seconds and gains
  // nothing, and the number is read after both.
  expect([await gain(), await gain(), getVideoGetNumber()]).toEqual([25, 0, 2]);
  await buyPass();
  await returnAfter(180);
  expect([await gain(), isCanGetByVideo()]).toEqual([30, false]);
});

test('the daily VIP reward is paid and shown once, even if its reply is late, and a video can make up for a missed day', async () => {
  await runUntilDone(cards().buyVip(StoreCard.Week));
  const shown = vi.fn();
  stubSlot(rewardViews, { open: shown });
  const before = balanceOf(Diamond);
  const aDay = vipDailyRewards().find(
    ({ type }) => type === pbMsg.EnRewardType.REWARD_TYPE_DIAMOND,
  );
  // Expresses the gain in daily rewards, so 1 means paid once and 2 means paid twice. `before` is
  // read after the purchase, which keeps diamonds that came with the card out of the result.
  const days = () => (balanceOf(Diamond) - before) / (aDay?.amount ?? 0);

  // Only the request for the daily reward stays unanswered. Everything else gets through, so the
  // game stays online.
  session.phone.fateOf = ({ form }) =>
    pbMsg.NcMessage.decode(fromBase64(form!.data!)).body?.mid ===
    pbMsg.EnMid.MID_NC_GET_STORE_CARD_REWARD
      ? 'unanswered'
      : 'fine';
  const lost = requestGetStoreCardReward();
  await pass(60);
  expect(await lost).toBe(false);
  expect(shown).not.toHaveBeenCalled();
  session.phone.fateOf = () => 'fine';
  await pass(60);
  // No new request is made by the test. The reward arrives in the minute after the connection has
  // recovered, and it is paid and shown once.
  expect([days(), shown.mock.calls.length, isVipRewardWaiting()]).toEqual([1, 1, false]);
  // Asking again for a day that is already paid succeeds, but the next line shows that it adds
  // nothing.
  expect(await runUntilDone(requestGetStoreCardReward())).toBe(true);
  expect([days(), shown.mock.calls.length]).toEqual([1, 1]);

  await returnAfter(2 * DAY);
  await runUntilDone(claimVipDayByVideo(TickManager.timestamp - DAY));
  // The video pays for yesterday. Today's own reward is still waiting, so the flag is true.
  expect([days(), isVipRewardWaiting()]).toEqual([2, true]);
  expect(
    vipDailyInfos()
      .map(({ claimed }) => Number(claimed))
      .join(''),
  ).toBe('11000000');
});

test('a missed VIP day is paid even if its video was late, or if the app was killed while claiming it', async () => {
  await runUntilDone(cards().buyVip(StoreCard.Week));
  await returnAfter(3 * DAY);
  const today = TickManager.timestamp;
  const before = balanceOf(Diamond);
  let end = (_: VideoEnd): void => {};
  const playStandIn = () =>
    new Promise<VideoEnd>((resolve) => {
      // Hands the end of the video to the test, which lets it come 130 seconds after the claim.
      end = resolve;
    });
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  void claimVipDayByVideo(today - DAY);
  await pass(130);
  end('watched');
  await pass(5);
  const aDay = balanceOf(Diamond) - before;
  expect(aDay).toBeGreaterThan(0);

  await returnAfter(DAY);
  stubSlot(adWindows, { playStandInVideo: async () => 'watched' });
  session.phone.fateOf = () => 'lost';
  // A day has passed, so `today` now means yesterday. The claim can't be awaited, because each
  // request is lost until the app is killed.
  void claimVipDayByVideo(today);
  await pass(20);
  await session.driver.kill();
  session.phone.fateOf = () => 'fine';
  await session.driver.open();
  await pass(2);
  // The player has already watched the video for this day, so the claim must not need a second one:
  // none is left.
  await runUntilDone(claimVipDayByVideo(today));
  // Two days were claimed, and each is paid exactly once, even though the second was claimed
  // twice.
  expect(balanceOf(Diamond) - before).toBe(2 * aDay);
});

test('the card for skipping videos is offered after five minutes online, three times a day', async () => {
  const offered: boolean[] = [];
  for (let round = 0; round < 5; round++) {
    offered.push(reminders.isSkipAdOfferDue());
    if (offered.at(-1)) reminders.countSkipAdOffer();
    // Holds in every round: either the offer has just been counted, or it was not due anyway. 302
    // seconds later the next one may come, until three have been counted.
    expect(reminders.isSkipAdOfferDue()).toBe(false);
    await pass(302);
  }
  expect(offered).toEqual([false, true, true, true, false]);
});
