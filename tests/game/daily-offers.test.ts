/*
 * Plays four daily offers in a running game: the sign-in window, the little shop, the ad gift
 * boxes and the campaign gift. Each test gets a fresh game from `beforeEach`, with the player at
 * level 12 and a video slot that answers 'watched', so that a video button pays out without an ad.
 * The tests tap nodes by name and then compare the player's record with its earlier state. The
 * double taps stand for an impatient player and must not pay twice.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { linkOpened } from '../../src/activities/deep-links/ports';
import { ViewAutoPopupFlow } from '../../src/activities/popups/view-auto-popup-flow';
import { setTestActivities } from '../../src/activities/set-test-activities';
import { Entry } from '../../src/core/entry';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { adWindows } from '../../src/platform/ads/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { AdGiftBoxController } from '../../src/store/ad-gift-box/ad-gift-box-controller';
import {
  AdGiftBoxViewController,
  AdGiftShowType,
} from '../../src/store/ad-gift-box/ad-gift-box-view-controller';
import { NewYearGiftViewController } from '../../src/store/campaign-gift/new-year-gift-view-controller';
import { LittleShopController } from '../../src/store/little-shop/little-shop-controller';
import { LittleShopViewController } from '../../src/store/little-shop/little-shop-view-controller';
import { isOnScreen } from '../support/content-harness';
import { GameRun } from './start-game';

const { ACTIVITY_TYPE_SIGN_IN } = pbMsg.EnActivityType;
let run: GameRun;

/**
 * Reads the current instance on each call, so it also returns the right data after a restart.
 */
const record = () => PlayerManager.instance.userData;
const diamonds = () => record().resData.getResourceByType(ResourceType.Diamond);

beforeEach(async () => {
  run = await GameRun.start();
  record().playerData.level = 12;
  stubSlot(adWindows, { playStandInVideo: async () => 'watched' });
});
afterEach(() => run.close());

test('the sign-in window opens once a day, and a double tap claims a day only once', async () => {
  // The run began one day (86,400 seconds) ago, so two days can be claimed: `item1` and then
  // `item0`. The third entry of `signStates` has to remain false.
  setTestActivities({ type: ACTIVITY_TYPE_SIGN_IN, opensIn: -86_400 });
  const before = diamonds();
  ViewAutoPopupFlow.executeLevelUpProcess();
  await run.runUntilShown('sign_in_view');
  run.tapTwice('item1');
  await run.tapThroughRewards();
  run.tapTwice('item0');
  await run.tapThroughRewards();
  expect(record().signInData.signStates.slice(0, 3)).toEqual([true, true, false]);
  expect([diamonds() - before, isOnScreen('clock'), isOnScreen('reward_view')]).toEqual([
    5,
    true,
    false,
  ]);
});

test('the little shop sells only its first card, and moves on after each kind of payment', async () => {
  await run.restartWithEvents('littleShop');
  // The level is set again because the restart comes after `beforeEach`.
  record().playerData.level = 12;
  const shop = LittleShopController.instance;
  const before = diamonds();
  Entry.require(LittleShopViewController).showView();
  await run.runUntilShown('little_shop_view');
  // The third card is visible but not yet for sale, so this tap must leave the level at 0.
  run.finger.tap('shop_item2/buttons/free_btn');
  expect(shop.shopData.level).toBe(0);
  // The index is the number of the card, and the level counts the cards sold: after the tap on
  // card 0 it is 1, and after card 3 it is 4. Only card 3 needs a second tap, at the till.
  for (const [card, button] of ['free_btn', 'video_btn', 'free_btn', 'buy_btn'].entries()) {
    run.tapTwice(`shop_item${card}/buttons/${button}`);
    if (button === 'buy_btn') {
      await run.runUntilShown('till_pay_btn');
      run.finger.tap('till_pay_btn');
    }
    await run.tapThroughRewards();
    expect(shop.shopData.level).toBe(card + 1);
  }
  expect([shop.chain[0]?.id, diamonds() - before]).toEqual(['180005', 63]);
});

test('a gift box opens only once, and the window shows the new boxes after the next draw', async () => {
  const offer = AdGiftBoxController.instance;
  offer.refresh();
  Entry.require(AdGiftBoxViewController).showView(AdGiftShowType.SHOW);
  await run.runUntilShown('ad_gift_box_view');
  run.tapTwice('gift_box03/open_btn');
  await run.runUntilShown('taken');
  // Node names count from 1 and the array from 0, so `gift_box03` is `boxes[2]`. The count of 1
  // shows that the second tap opened no other box.
  expect([offer.boxes.filter(({ state }) => state).length, offer.boxes[2]?.state]).toEqual([
    1,
    true,
  ]);
  // Opens a box without a tap, as happens when the reward of a video arrives late.
  await offer.openBoxByVideo(0);
  run.screen.wait(2.5);
  expect(run.find('gift_box01/taken')).toBeTruthy();

  // An hour later, a tap on another box makes the time label grow for a moment. The check comes
  // after 0.05 seconds, while the label is still enlarged.
  TickManager.syncTimestamp(TickManager.timestamp + 3600);
  run.screen.wait(1.5);
  run.finger.tap('gift_box02/open_btn');
  run.screen.wait(0.05);
  expect(run.find('time_label')?.scale).toBeGreaterThan(1);

  TickManager.syncTimestamp(TickManager.timestamp + 3 * 3600);
  run.screen.wait(2.5);
  expect(isOnScreen('taken')).toBe(false);
});

test('the campaign gift is only given to players who open its link, and only once', async () => {
  const gift = Entry.require(NewYearGiftViewController);
  const before = diamonds();
  await gift.checkCanGetReward({ act: 'other' });
  expect(gift.isViewVisible).toBe(false);
  linkOpened.emit({ query: { act: 'coupons' } }, 'Launch');
  await run.runUntilShown('new_year_gift_view');
  run.tapTwice('get_btn');
  await run.tapThroughRewards();
  // The right link no longer opens the window after the claim, so the difference remains at 20
  // diamonds.
  await gift.checkCanGetReward({ act: 'coupons' });
  expect([diamonds() - before, gift.isViewVisible]).toEqual([20, false]);
});
