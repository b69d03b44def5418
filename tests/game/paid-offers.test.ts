import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createCanvas } from '@napi-rs/canvas';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ActivityType } from '../../src/activities/activity-type';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { popups } from '../../src/activities/popups/ports';
import { GiftModel } from '../../src/config/models';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label } from '../../src/engine';
import { Finger } from '../../src/engine/host/node/finger';
import { RewardAdSpot } from '../../src/platform/ads/ad-define';
import type { AdSDKAgent } from '../../src/platform/ads/ad-sdk-agent';
import { AdSDKManager } from '../../src/platform/ads/ad-sdk-manager';
import { GameAdManager } from '../../src/platform/ads/game-ad-manager';
import { adWindows } from '../../src/platform/ads/ports';
import { earnByVideoOrCoupon } from '../../src/platform/ads/watch-video';
import { AnalyticsSpot } from '../../src/platform/analytics/analytics-spot';
import { type PaymentAnswer, payWindows } from '../../src/platform/pay/ports';
import { SDKManager } from '../../src/platform/sdk-manager';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { payOrExplain } from '../../src/player/pay';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { BankController } from '../../src/store/bank/bank-controller';
import { BankTriggerType } from '../../src/store/bank/bank-define';
import { BankViewController } from '../../src/store/bank/bank-view-controller';
import { rewardsOf } from '../../src/store/funds/fund';
import {
  GrowthFundViewController,
  LifelongFundViewController,
} from '../../src/store/funds/fund-view-controllers';
import { growthFund, lifelongFund } from '../../src/store/funds/funds';
import { GiftPackController } from '../../src/store/gift-packs/gift-pack-controller';
import { GiftPackViewController } from '../../src/store/gift-packs/gift-pack-view-controller';
import {
  buyPack,
  countPurchase,
  eventPacks,
  purchasesLeft,
} from '../../src/store/gift-packs/pack-rules';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { LimitGiftViewController } from '../../src/store/limit-gift/limit-gift-view-controller';
import { StoreCardView } from '../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../src/store/store-cards/store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from '../../src/store/store-cards/store-hot-sale-quick-view-controller';
import { VipRewardViewController } from '../../src/store/store-cards/vip-reward-view-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { isGameLoading } from '../../tools/bot/touch';
import { isOnScreen } from '../support/content-harness';
import { fileFaults } from '../support/file-faults';
import { allowOnlyPopups } from '../support/quiet-player';
import { setClock } from '../support/set-clock';
import { payBillsAndListPrices } from '../support/shopper';
import { GameRun } from './start-game';

const { STORE_CARD_VIP } = pbMsg.EnStoreCardType;

let run: GameRun;
let bills: number[];
let atStart: number;

/**
 * Counts from the balance noted in atStart, so a test that hands out diamonds while it prepares
 * has to note the balance again.
 */
const gained = () => balanceOf(ResourceType.Diamond) - atStart;

beforeEach(async () => {
  // A Saturday, because the limited gift is only sold on weekends.
  setClock('2026-01-17T12:00:00+08:00');
  run = await GameRun.start();
  PlayerManager.instance.userData.playerData.level = 12;
  EventManager.dispatch(EventName.UP_LEVEL);
  // Noted after the level has changed, so diamonds that the change pays out at once don't count as
  // gained.
  atStart = balanceOf(ResourceType.Diamond);
  // The list fills up as the game pays. Its amounts are in hundredths of a yuan: the pack shown at
  // ￥12 appears as 1200.
  bills = payBillsAndListPrices();
});
afterEach(async () => {
  await run.close();
  // Spies sit on objects that all tests share, so they are taken off after each one.
  vi.restoreAllMocks();
});

test('a player without enough diamonds is offered a pack, and a double tap buys it once', async () => {
  const analytics = SDKManager.Analytics;
  // The original is fetched before the spy replaces it. Calling analytics.trackEvent from inside
  // the spy would call the spy again without end.
  const { trackEvent } = analytics;
  const gainsAtReport: number[] = [];
  vi.spyOn(analytics, 'trackEvent').mockImplementation((event) => {
    if (event === AnalyticsSpot.MoneyBuy) gainsAtReport.push(gained());
    return trackEvent.call(analytics, event);
  });
  payOrExplain(ResourceType.Diamond, 9999);
  await run.runUntilShown('gift_pack_view');
  run.tapTwice('gift_box_item/buy_btn');
  await run.tapThroughRewards();
  expect([bills, gained(), isOnScreen('gift_pack_view')]).toEqual([[1200], 240, false]);
  // The balances in the report must not include the purchase.
  expect(gainsAtReport).toEqual([0]);
  expect(GiftPackController.instance.isPackOffered('130009')).toBe(false);
});

test.each([
  ['at another price', 'agrees to the new one', [1200]],
  ['at another price', 'declines the new one', []],
  ['with other goods', 'hears of that', []],
])('if the page still shows a pack %s, its buyer %s', async (difference, answer, paid) => {
  const pack = GiftModel.getModelById('130009')!;
  // A shallow copy is enough to restore the pack, because the test replaces the price or the props
  // as a whole and doesn't edit what is inside the props.
  const sold = { ...pack };
  onTestFinished(() => void Object.assign(pack, sold));
  if (difference === 'at another price') pack.price = 45;
  else pack.props = GiftModel.getModelById('130001')!.props;
  const tips = vi.spyOn(Entry.require(TipsManager), 'show');
  // Not awaited yet, because the purchase can't finish before the question below has been
  // answered.
  const buying = buyPack(pack);
  if (answer === 'hears of that') await run.runUntil(() => tips.mock.calls.length > 0);
  else {
    await run.runUntilShown('common_view');
    // The page's own table says 45 by now, so the 12 in the question has to come from somewhere
    // else, which is the price that will be charged.
    expect(run.find('common_view/panel/message')?.getComponent(Label)?.string).toContain('￥12');
    run.finger.tap(`common_view/panel/${paid.length > 0 ? 'green_btn' : 'close_btn'}`);
  }
  if (paid.length > 0) await run.tapThroughRewards();
  // A declined purchase shows no reward to wait for, so the end of the buying state marks the
  // moment when the bills are final.
  await run.runUntil(() => !SDKManager.Pay.isBuying);
  // With one bill this expects true, [1200] and 240. Without a bill it expects false, an empty
  // list and 0.
  expect([await buying, bills, gained()]).toEqual([paid.length > 0, paid, paid.length * 240]);
});

test('a tap on the grey button of a pack that is sold out highlights the text that says so', async () => {
  const pack = eventPacks(ActivityType.Balloon)[0]!;
  // Uses up the purchases by counting them directly, so no bill or reward window gets in the way.
  while (purchasesLeft(pack) > 0) countPurchase(pack);
  Entry.require(GiftPackViewController).showGiftPack(pack.id);
  await run.runUntilShown('gift_pack_view');
  run.finger.tap('gift_box_item/buied_btn');
  // The highlight is a short animation, so the scale is read while it is still under way.
  run.screen.wait(0.05);
  expect(run.find('buied_label')?.scale).toBeGreaterThan(1);
});

test('buying a fund pays its first milestone at once, and each other milestone can be claimed once', async () => {
  Entry.require(GrowthFundViewController).showView();
  await run.runUntilShown('growth_fund_view');
  run.tapTwice('growth_fund_view/panel/buy_btn');
  await run.tapThroughRewards();
  // One bill in spite of the double tap, and the first 680 diamonds without a tap on the claim
  // button.
  expect([bills, gained()]).toEqual([[6800], 680]);
  run.finger.tap('growth_fund_view/panel/claim_btn');
  await run.tapThroughRewards();
  // At level 12 two more milestones are due, worth 120 and 140, which makes 940 in all. The empty
  // result of claimAll shows that none of them can be claimed again.
  expect([gained(), growthFund.claimAll()]).toEqual([680 + 120 + 140, []]);
});

test('buying a VIP card leads to its first daily reward, even for a beginner', async () => {
  // allowOnlyPopups runs right away, and what it returns is called when the test ends.
  onTestFinished(allowOnlyPopups('VipRewardViewTask'));
  // Takes back the level 12 from the set-up, because this test is about a beginner.
  PlayerManager.instance.userData.playerData.level = 1;
  Entry.require(StoreHotSaleQuickViewController).offerCard(StoreCardView.Vip);
  await run.runUntilShown('store_hot_sale_quick_view');
  run.finger.tap('month_btn');
  await run.tapThroughRewards();
  await run.runUntilShown('vip_reward_view');
  run.finger.tap('claim_btn');
  await run.tapThroughRewards();
  expect([bills, gained()]).toEqual([[3000], 20]);
});

test('if the host never reports the end of a video, the VIP calendar works again after the next touch', async () => {
  // The card began three days ago and ends in three days, so there are past days whose reward can
  // still be made up.
  const [from, to] = [-3, 3].map((days) => TickManager.timestamp + days * 86_400);
  const card = pbMsg.StoreCardData.create({
    cardType: STORE_CARD_VIP,
    startTime: from,
    endTime: to,
  });
  StoreHotSaleController.instance.updateStoreCardDatas({ list: [card] });
  // Reports that the video is showing and then returns a promise that never settles, like a host
  // that forgets to report the end.
  const showRewardAd = vi.fn((_: RewardAdSpot, onShown: () => void) => {
    onShown();
    return new Promise<never>(() => {});
  });
  const agent = { coversGame: true, isRewardAdReady: () => true, showRewardAd };
  AdSDKManager.instance.agents = [agent as unknown as AdSDKAgent];
  Entry.require(VipRewardViewController).showView();
  await run.runUntilShown('vip_reward_view');
  // The second round proves that the button still starts a video after the first one was given up.
  for (const video of [1, 2]) {
    run.finger.tap('make_up');
    await run.runUntil(() => showRewardAd.mock.calls.length === video);
    run.screen.wait(20);
    // The time is taken after 20 seconds of waiting, so the limit of 2 seconds covers just the
    // reaction to the touch.
    const touched = clock.time;
    run.finger.tap('make_up');
    await run.runUntil(() => !GameAdManager.instance.isWatching);
    expect(clock.time - touched).toBeLessThan(2);
    run.screen.wait(1);
  }
});

test("a player who buys the card for skipping videos just before a video doesn't have to watch it", async () => {
  // Replaces the getter, so the online time reads 400 throughout the test without the test having
  // to wait for it.
  vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(400);
  const playStandIn = vi.fn(async () => 'watched' as const);
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  const grant = vi.fn();
  // Not awaited, because the call goes on only while the test operates the windows that it opens.
  void earnByVideoOrCoupon(RewardAdSpot.AdGiftBox, grant);
  await run.runUntilShown('store_hot_sale_quick_view');
  run.finger.tap('store_hot_sale_quick_view/panel/buy_btn');
  await run.runUntilShown('reward_view');
  // The video's reward has to wait, because the window with the card would cover it.
  const shownAt = clock.time;
  await run.runUntil(() => clock.time > shownAt + 2);
  // The card's reward window is still open after two seconds, and the video's reward must not have
  // been granted behind it.
  expect(grant).not.toHaveBeenCalled();
  await run.tapThroughRewards();
  await run.runUntil(() => grant.mock.calls.length > 0);
  // The single bill is for the card, and the empty list of calls shows that no video was played.
  expect([bills, playStandIn.mock.calls]).toEqual([[2800], []]);
});

test('the piggy bank sells the amount that it shows, and keeps gifts for the next time', async () => {
  const bank = BankController.instance;
  bank.tryAddScore(600, { x: 0, y: 0 });
  Entry.require(BankViewController).displayView(BankTriggerType.MAIN);
  await run.runUntilShown('bank_view');
  run.tapTwice('buttons/buy_btn');
  // The balance changes before the label does. Stopping here, with the reward not yet tapped away,
  // catches the moment when the two have to differ.
  await run.runUntil(() => gained() > 0);
  run.screen.wait(0.3);
  // The status bar must not count the diamonds while the pig is still breaking.
  expect(run.find('diamond_label')?.component(Label).string).toBe(String(atStart));
  await run.tapThroughRewards();
  expect([bills, gained()]).toEqual([[600], 105]);
  // The sale doesn't empty the bank: 105 diamonds were paid out, and 45 are left together with one
  // gift.
  expect([bank.bankValue, bank.limitScore, bank.claimableGifts.length]).toEqual([45, 450, 1]);
});

test("the piggy bank's small window counts on from the number that it showed last", async () => {
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('bank_task_view') && !run.find('tab_bar'));
  run.screen.wait(1);
  // Returns the label's text from the moment the window comes onto the screen, before it has had
  // time to count up.
  const saveAndReadFirstNumber = async (stars: number) => {
    BankController.instance.tryAddScore(stars, { x: 0, y: 0 });
    await run.runUntil(() => isOnScreen('bank_floating_window'));
    return run.find('savings_label')?.component(Label).string;
  };
  const numbers = [await saveAndReadFirstNumber(100)];
  await run.runUntil(() => !isOnScreen('bank_floating_window'));
  // The window appears at most once in three minutes.
  BankController.instance.tryAddScore(10, { x: 0, y: 0 });
  // Moves the clock on by 200 seconds, which is more than the three minutes, so the next stars may
  // open the window again.
  TickManager.syncTimestamp(TickManager.timestamp + 200);
  numbers.push(await saveAndReadFirstNumber(10));
  // The second window begins at 30, where the first one stopped, although ten stars had arrived in
  // between without a window.
  expect(numbers).toEqual(['15', '30']);
});

test('a full piggy bank shows its card and then its window, and a player who is tapping buys nothing there by accident', async () => {
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('bank_task_view') && !run.find('tab_bar'));
  run.screen.wait(1);
  BankController.instance.tryAddScore(9000, { x: 0, y: 0 });
  run.screen.wait(1);
  expect(run.find('bank_task_view')?.worldPosition.x).toBeLessThan(750);
  await run.runUntil(() => isOnScreen('bank_view'));
  // Eight taps at intervals of 0.18 seconds keep the button busy for about 1.4 seconds, and none
  // of them may start a purchase.
  for (let tap = 0; tap < 8; tap++) {
    run.finger.tap('buttons/buy_btn');
    run.screen.wait(0.18);
  }
  expect(SDKManager.Pay.isBuying).toBe(false);
  // After half a second without a tap the next one counts as intended, so the same button now has
  // to sell.
  run.screen.wait(0.5);
  run.finger.tap('buttons/buy_btn');
  await run.tapThroughRewards();
  expect([bills, gained()]).toEqual([[600], 150]);
});

test.each([
  [
    'the limited gift',
    'limit_gift_view',
    async () => {
      const giftWindow = Entry.require(LimitGiftViewController);
      // The window is triggered only if its art could be fetched, so the test follows the same
      // order of steps.
      if (await giftWindow.fetchArt()) giftWindow.triggerShowView();
    },
  ],
  [
    'the card for the rights',
    'store_hot_sale_quick_view',
    () => Entry.require(StoreHotSaleQuickViewController).showRightsWhenOnlineIntervalEnough(),
  ],
])(
  '%s opens by itself, and a player who is tapping buys nothing there by accident',
  async (_, name, open) => {
    // Not awaited, because the window's arrival is watched on the screen below.
    open();
    await run.runUntil(() => isOnScreen(name));
    const button = `${name}/panel/buy_btn`;
    // Five taps, a quarter of a second apart, stand for a player who was already tapping when the
    // window arrived.
    for (let tap = 0; tap < 5; tap++) {
      run.finger.tap(button);
      run.screen.wait(0.25);
    }
    expect(SDKManager.Pay.isBuying).toBe(false);
    run.screen.wait(0.5);
    run.finger.tap(button);
    await run.runUntil(() => bills.length === 1);
  },
);

test('a piggy bank with gifts opens at each start, and again before the next start only if it has just become full', async () => {
  const bankWindow = Entry.require(BankViewController);
  BankController.instance.tryAddScore(9000, { x: 0, y: 0 });
  PopupJudge.request('BankViewTask');
  await run.runUntilShown('bank_view');
  run.finger.tap('bank_view/panel/close_btn');
  await run.runUntil(() => !isOnScreen('bank_view'));
  // The next start shows the gifts again, because they are still unclaimed.
  expect(PopupJudge.isStillDue('BankViewTask')).toBe(true);
  // The predicate is read directly after each trigger, so each answer belongs to its own trigger:
  // false for LIMIT and true for LIMIT_FIRST.
  const hasNews = [BankTriggerType.LIMIT, BankTriggerType.LIMIT_FIRST].map((trigger) => {
    bankWindow.tryAutoShowView(trigger);
    return popups.BankNewsTask?.predicate();
  });
  expect(hasNews).toEqual([false, true]);
});

test("the piggy bank's window returns after a gift was claimed in front of it, but not if the player has changed the page", async () => {
  BankController.instance.tryAddScore(9000, { x: 0, y: 0 });
  Entry.require(BankViewController).displayView(BankTriggerType.MAIN);
  await run.runUntilShown('bank_view');
  run.finger.tap('buttons/claim_btn');
  // Waits for the window to go before waiting for it to come back. Otherwise the window that is
  // still open would pass for the returned one.
  await run.runUntil(() => !isOnScreen('bank_view'));
  await run.runUntilShown('bank_view');
  run.finger.tap('buttons/claim_btn');
  run.screen.wait(0.5);
  // Leaves the page half a second after the claim, while the return of the window is still
  // pending.
  run.finger.tap('items/board');
  await run.runUntil(() => !run.find('tab_bar'));
  // Something that must not happen can't be waited for, so three seconds of game time are allowed
  // to pass before the check.
  const end = clock.time + 3;
  await run.runUntil(() => clock.time > end);
  expect(isOnScreen('bank_view')).toBe(false);
});

test('the lifelong fund follows the growth fund, and its button disappears with the last reward', async () => {
  const { playerData, shopData } = PlayerManager.instance.userData;
  playerData.level = 46;
  // Marks the growth fund as paid without a purchase, so no bill for it gets into the list.
  // Claiming everything at level 46 then finishes that fund, which makes room for the lifelong
  // one.
  shopData.growthFund.isPaied = true;
  growthFund.claimAll();
  // Notes the balance again, because the growth fund's milestones have just been paid out.
  atStart = balanceOf(ResourceType.Diamond);
  expect([growthFund.isCanShow(), lifelongFund.isCanShow()]).toEqual([false, true]);
  Entry.require(LifelongFundViewController).showView();
  await run.runUntilShown('lifelong_fund_view');
  run.tapTwice('lifelong_fund_view/panel/buy_btn');
  await run.tapThroughRewards();
  expect([bills, gained(), lifelongFund.showRedDot]).toEqual([[9800], 980, true]);
  expect(lifelongFund.getRebatAmount()).toBe(98);
  run.tapTwice('lifelong_fund_view/panel/claim_btn');
  await run.tapThroughRewards();
  // The total includes the 980 from the purchase, so the claim brought 2320. The double tap on the
  // claim button must not add to that.
  expect([gained(), lifelongFund.isCanShow()]).toEqual([3300, false]);
});

test('a late reward window waits until the player has stopped dragging', async () => {
  // The resting finger is pressed first and released last, so it is down during the whole test.
  const palm = new Finger(run.screen, 2).press({ x: 740, y: 700 });
  run.finger.press({ x: 375, y: 700 }).moveBy(60, 0);
  const end = clock.time + 4;
  await run.runUntil(() => clock.time > end - 1);
  // Requested after three seconds of dragging. The window then gets one more second in which it
  // must stay away.
  FunctionsUtils.showFullScreenRewardViewWithPbData(rewardsOf(growthFund.milestones.slice(0, 1)));
  await run.runUntil(() => clock.time > end);
  expect(isOnScreen('reward_view')).toBe(false);
  run.finger.release();
  // The reward window doesn't wait for the second finger, which belongs to the hand that holds the
  // phone.
  await run.tapThroughRewards();
  palm.release();
});

test("savings that the server doesn't know of yet are sold in full", async () => {
  const bank = BankController.instance;
  await run.stopServer();
  // The server is stopped by now, so these savings exist only in the running game.
  bank.tryAddScore(900, { x: 0, y: 0 });
  // Waits until the game retries its saves only at long intervals.
  await run.runUntil(() => run.logged.length > 0);
  run.screen.wait(20);
  await run.startServer();
  // Pays straight after the server is back, without giving the next retry time to send the savings
  // first.
  void bank.pay();
  await run.tapThroughRewards();
  expect([bills, gained()]).toEqual([[600], 150]);
});

test("if the server doesn't reply, offers block the game no longer than anything else", async () => {
  // The faults are shared by the whole test file, so they are cleared even if this test fails.
  onTestFinished(() => fileFaults.clear());
  const after = async (seconds: number) => {
    // Waits in steps of a second, because each request begins only after the previous one has
    // failed.
    for (let second = 0; second < seconds; second++) {
      run.screen.wait(1.01);
      // Hands control back to Node, so that promises settle and the next request can begin before
      // another second is played.
      await new Promise((resolve) => setImmediate(resolve));
    }
  };
  fileFaults.set(/limitgift/, 'silent');
  const opening = Entry.require(LimitGiftViewController).showLimintGiftView();
  await after(10);
  // If the window never stopped waiting for its file, this line would hang and the test would time
  // out.
  await opening;

  // The server falls silent at the moment the player agrees to pay, so the steps before that still
  // get their replies.
  const till = async (): Promise<PaymentAnswer> => {
    fileFaults.set(DefaultBaseURL, 'silent');
    return 'pay';
  };
  stubSlot(payWindows, { showPaymentWindow: till });
  void growthFund.pay();
  // Waits for the first request that meets the silence, so the 17 seconds don't start too early.
  await run.runUntil(() => fileFaults.hitCount > 0);
  await after(17);
  expect([SDKManager.Pay.isBuying, isGameLoading()]).toEqual([false, false]);

  BankController.instance.tryAddScore(900, { x: 0, y: 0 });
  void BankController.instance.pay();
  await after(17);
  // The server is still silent here. This time the player must be shown a window and not be left
  // without an answer.
  expect(isOnScreen('common_view')).toBe(true);
});

test('a limited gift with its own picture opens when that has loaded, and shows it undistorted', async () => {
  const picture = createCanvas(1200, 300).toBuffer('image/png');
  const files = createServer((request, response) => {
    response.writeHead(request.url === '/gift.png' ? 200 : 404).end(picture);
  });
  // Port 0 lets the system choose a free port. The address is known only once the server is
  // listening, so that is awaited first.
  await new Promise<void>((resolve) => files.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void files.close());
  const address = `http://127.0.0.1:${(files.address() as AddressInfo).port}`;
  const giftWindow = Entry.require(LimitGiftViewController);
  const open = (file: string) => {
    // Changes the gift's model in place, so the window reads the new picture the next time it
    // opens.
    Object.assign(limitGift.giftModel ?? {}, { animationConf: '', giftImg: `${address}/${file}` });
    return giftWindow.showLimintGiftView();
  };

  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  await open('missing.png');
  // Stays undefined until the preload has settled, which keeps a pending answer apart from a
  // negative one.
  let comesByItself: boolean | undefined;
  void popups.LimitGiftViewTask?.preload?.().then((isThere) => {
    comesByItself = isThere;
  });
  await run.runUntil(() => comesByItself === false);
  // The single tip comes from opening the window by hand. The preload for the automatic pop-up
  // fails without a second one.
  expect([giftWindow.isViewVisible, tip.mock.calls]).toEqual([false, [['UI_wlyc']]]);
  void open('gift.png');
  await run.runUntilShown('limit_gift_view');
  // If the picture is missing, 0 / 0 gives NaN and the check fails. The real picture measures 1200
  // by 300, so its ratio has to remain 4 even when it is shrunk to at most 690 wide.
  const { width = 0, height = 0 } = run.find('bg_img') ?? {};
  expect([width / height, width <= 690]).toEqual([4, true]);
});

test('the limited gift is sold at its exact price, and as often as it says', async () => {
  for (let time = 0; time < 2; time++) {
    void Entry.require(LimitGiftViewController).showLimintGiftView();
    // The player has opened this window and waited for it, so a tap on its button counts as
    // intended as soon as the window has arrived.
    await run.runUntil(() => isOnScreen('limit_gift_view'));
    // This tap comes while the window is still arriving and must not buy. The double tap 0.3
    // seconds later must buy once.
    run.finger.tap('limit_gift_view/panel/buy_btn');
    expect(SDKManager.Pay.isBuying).toBe(false);
    run.screen.wait(0.3);
    run.tapTwice('limit_gift_view/panel/buy_btn');
    await run.tapThroughRewards();
  }
  // Two rounds give two bills of 1880 and 2 * 280 = 560 diamonds, after which no gift is left to
  // buy.
  expect([bills, gained(), limitGift.buyableGift]).toEqual([[1880, 1880], 560, null]);
});
