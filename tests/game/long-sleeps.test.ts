/*
 * Checks that a game which stays open while hidden for hours or days catches up with the calendar
 * once it is shown again. Each test gets a session from `begin`, brings offers, levels or windows
 * into a known state, and then lets `sleep` jump over the time in question. Where a window has to
 * close, the test first proves that it was open, since a window that never appeared would pass as
 * well. All times are in seconds, the unit of `HOUR` and `DAY`.
 */
import { expect, onTestFinished, test } from 'vitest';
import { CALENDAR_START, type ScheduleName, schedules } from '../../content/calendar';
import { PASS_LEVEL_PRICE } from '../../content/tables/tunables';
import { daysSinceCalendarStart } from '../../server/calendar';
import { decodeMessage } from '../../server/messages/endpoint';
import { popups } from '../../src/activities/popups/ports';
import { Entry } from '../../src/core/entry';
import { TickManager } from '../../src/core/tick-manager';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PassCardRemindViewController } from '../../src/passcard/reminder/remind-view-controllers';
import { PassCardUnlockViewController } from '../../src/passcard/window/dialog-controllers';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { LimitGiftViewController } from '../../src/store/limit-gift/limit-gift-view-controller';
import { LittleShopController } from '../../src/store/little-shop/little-shop-controller';
import { LittleShopViewController } from '../../src/store/little-shop/little-shop-view-controller';
import { StoreCard } from '../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../src/store/store-cards/store-hot-sale-controller';
import { isVipRewardWaiting } from '../../src/store/store-cards/vip-reward';
import type { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { visibleNode } from '../../tools/bot/visible-nodes';
import { startSessionWithEvents } from '../support/event-runs';
import { allowOnlyPopups } from '../support/quiet-player';
import { passSeconds, payBillsAndListPrices } from '../support/shopper';

const HOUR = 3600;
const DAY = 24 * HOUR;
const { MID_NC_ACTIVITY_DATA } = pbMsg.EnMid;

async function begin(...events: ScheduleName[]): Promise<Session> {
  const session = await startSessionWithEvents(
    { seed: 1, events, keepsBooks: false, driver: TouchDriver },
    12,
  );
  // Waits, because the game needs some more frames to finish its start.
  await passSeconds(session, 2);
  return session;
}

/**
 * The whole span is skipped between `hide` and `show`, so the game meets the gap at once on its
 * return. The five seconds after it are really played, which gives the game time to react; a test
 * that aims at an exact moment lands that much later.
 */
async function sleep(session: Session, seconds: number): Promise<void> {
  session.driver.hide();
  session.world.skipTime(seconds);
  session.driver.show();
  await passSeconds(session, 5);
}

test('a game that is never closed offers a new gift each weekend, and closes the window of the previous one', async () => {
  const session = await begin();
  // Sleeps from Monday to Friday.
  await sleep(session, 4 * DAY);
  const first = limitGift.buyableGift?.pid;
  const gift = Entry.require(LimitGiftViewController);
  const comesByItself = () => {
    // Sets `popValue` back before each question, so that the answer doesn't depend on what an
    // earlier popup has left there. Without a gift model, the value goes to an object that is
    // thrown away.
    Object.assign(limitGift.giftModel ?? {}, { popValue: '0' });
    return gift.canAutoPopup();
  };
  const invited = [comesByItself()];
  void gift.showLimintGiftView();
  await passSeconds(session, 5);
  invited.push(comesByItself());
  expect([first !== undefined, gift.isViewVisible]).toEqual([true, true]);

  // From Friday to the next Friday, eleven days after the start, so the sleep spans the end of the
  // first offer and the beginning of the second.
  await sleep(session, 7 * DAY);
  const second = limitGift.buyableGift?.pid;
  expect([second !== undefined, second === first, gift.isViewVisible]).toEqual([
    true,
    false,
    false,
  ]);
  // The three answers are from before the window opened, while it was open, and after the sleep
  // had closed it.
  expect([...invited, comesByItself()]).toEqual([true, false, true]);
});

test.each([
  ['jigsaw', 'JigsawRuleViewTask'],
  ['halloween', 'HalloweenStartViewTask'],
  ['candy', 'CandyFirstEnterTask'],
] as const)(
  'a player who has played past midnight is told the next morning that the %s event is open',
  async (event, name) => {
    const session = await begin(event);
    PlayerManager.instance.userData.playerData.level = 20;
    popups.NoticeViewTask?.window?.hideView();
    onTestFinished(allowOnlyPopups(name));
    // The midnight at which the event opens, counted in whole days from the start of the calendar.
    // If today is day 10 and `days` is 3, this is CALENDAR_START + 14 * 86400.
    const opening =
      CALENDAR_START +
      (daysSinceCalendarStart(TickManager.timestamp) + schedules[event].days + 1) * DAY;
    // Wakes up four hours before the opening and plays a little, so the game has seen the old day.
    // The next sleep then ends about two hours after midnight.
    await sleep(session, opening - 4 * HOUR - TickManager.timestamp);
    await sleep(session, 6 * HOUR);
    await passSeconds(session, 40);
    expect(popups[name]?.window?.isViewVisible).toBe(true);
  },
);

test("the windows of a pass close when the next run begins, so that they can't sell it something of the previous one", async () => {
  const session = await begin('rose');
  onTestFinished(allowOnlyPopups());
  const rose = passOf('rose');
  rose.addExpAndUplevel(rose.levels.totalPointsToReach(12));
  const question = Entry.require(PassCardUnlockViewController);
  const reminder = Entry.require(PassCardRemindViewController);
  const windows = [passWindowOf('rose'), question, reminder];
  const areOpen = () => windows.map(({ isViewVisible }) => isViewVisible);
  passWindowOf('rose').showView();
  // Nobody answers this question during the test, so its promise isn't awaited.
  void question.ask({ unlockLevel: 13, unlockPrice: PASS_LEVEL_PRICE });
  reminder.showView({ name: 'rose' });
  await passSeconds(session, 5);
  expect(areOpen()).toEqual([true, true, true]);

  // The game is informed of the next run before it knows how long it has slept.
  session.phone.fateOf = ({ form }) =>
    decodeMessage(form?.data ?? '')?.body?.mid === MID_NC_ACTIVITY_DATA ? 'fine' : 'slow';
  // The message with the activity data is 'fine' and all others are 'slow', which brings about the
  // order described above.
  await sleep(session, 7 * DAY);
  // Level 1 instead of 12 proves that the next run has really begun, so the windows didn't close
  // for some other reason.
  expect([rose.level, ...areOpen()]).toEqual([1, false, false, false]);
});

test('the little shop closes when its next run begins, because that sells other goods', async () => {
  const session = await begin('littleShop');
  onTestFinished(allowOnlyPopups());
  const shop = LittleShopController.instance;
  const shopWindow = Entry.require(LittleShopViewController);
  shop.advanceChain(shop.chain[0]!.id);
  shopWindow.showView(undefined);
  await passSeconds(session, 4);
  expect(shopWindow.isViewVisible).toBe(true);
  // The time left is read before the sleep starts, and the extra minute carries the game past the
  // end of the run.
  await sleep(session, (shop.activity?.intervalToOffline() ?? 0) + 60);
  expect(shopWindow.isViewVisible).toBe(false);
});

test('a player whose game wakes up on a slow connection is led to the VIP reward of the new day', async () => {
  const session = await begin();
  onTestFinished(allowOnlyPopups('VipRewardViewTask'));
  payBillsAndListPrices();
  void StoreHotSaleController.instance.buyVip(StoreCard.Week);
  await passSeconds(session, 2);
  // The first reward must be taken and its window gone; otherwise the check at the end could be
  // met by the reward of the old day.
  await session.playUntil(() => !isVipRewardWaiting() && !visibleNode('reward_view'));
  session.phone.fateOf = () => 'slow';
  // Ten minutes less than 24 hours, so a reward that came a full day after the last one would not
  // be there yet.
  await sleep(session, DAY - 600);
  await passSeconds(session, 15);
  expect([isVipRewardWaiting(), Boolean(visibleNode('vip_reward_view'))]).toEqual([true, true]);
});
