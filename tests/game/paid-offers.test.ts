import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { stubSlot } from '../../src/core/stub-port';
import { payWindows } from '../../src/platform/pay/ports';
import { purchase } from '../../src/platform/pay/purchase';
import { pay } from '../../src/player/pay';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { BankController } from '../../src/store/bank/bank-controller';
import { BankTriggerType } from '../../src/store/bank/bank-define';
import { BankViewController } from '../../src/store/bank/bank-view-controller';
import { GrowthFundViewController } from '../../src/store/funds/fund-view-controllers';
import { growthFund } from '../../src/store/funds/funds';
import { GiftPackController } from '../../src/store/gift-packs/gift-pack-controller';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { LimitGiftViewController } from '../../src/store/limit-gift/limit-gift-view-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { isSeen } from '../support/content-harness';
import { GameRun } from './start-game';

const { EnPayPointType, EnRewardType } = pbMsg;
const SATURDAY = Date.parse('2027-01-09T12:00:00+08:00');

let run: GameRun;
/** In fen, as the till asked for them. */
let bills: number[];
let atStart: number;

const gained = () => balanceOf(ResourceType.Diamond) - atStart;
const tapTwice = (path: string) => run.finger.tap(path).tap(path);

beforeEach(async () => {
  // A Saturday, on which the limited gift is on sale.
  vi.spyOn(Date, 'now').mockImplementation(() => SATURDAY + Math.round(performance.now()));
  run = await GameRun.start();
  PlayerManager.instance.userData.playerData.level = 12;
  EventManager.dispatch(EventName.UP_LEVEL);
  atStart = balanceOf(ResourceType.Diamond);
  bills = [];
  stubSlot(payWindows, {
    async till(bill) {
      bills.push(bill?.fen ?? 0);
      return 'pay';
    },
  });
}, 60_000);
afterEach(async () => {
  await run.close();
  vi.restoreAllMocks();
});

async function shown(name: string): Promise<void> {
  await run.until(() => isSeen(name));
  run.screen.wait(1);
}

async function takeRewards(): Promise<void> {
  await shown('reward_view');
  await run.until(() => {
    if (isSeen('click_btn')) run.finger.tap('click_btn');
    return !isSeen('reward_view');
  });
  run.screen.wait(1.2);
}

test('a shortage of diamonds offers a pack, which a double tap buys once', async () => {
  pay(ResourceType.Diamond, 9999);
  await shown('gift_pack_view');
  tapTwice('gift_box_item/buy_btn');
  await takeRewards();
  expect([bills, gained(), isSeen('gift_pack_view')]).toEqual([[1200], 240, false]);
  expect(GiftPackController.instance.getGitfIsValidById('130009')).toBe(false);
}, 60_000);

test('a fund pays its first milestone with the order, and the others that are reached once', async () => {
  Entry.require(GrowthFundViewController).showView();
  await shown('growth_fund_view');
  tapTwice('growth_fund_view/panel/buy_btn');
  await takeRewards();
  expect([bills, gained()]).toEqual([[6800], 680]);
  run.finger.tap('growth_fund_view/panel/claim_btn');
  await takeRewards();
  expect([gained(), growthFund.claim()]).toEqual([680 + 120 + 140, []]);
}, 60_000);

test('the piggy bank sells what it shows, and keeps its gifts for the next one', async () => {
  const bank = BankController.instance;
  bank.tryAddScore(600, { x: 0, y: 0 });
  Entry.require(BankViewController).displayView(BankTriggerType.MAIN);
  await shown('bank_view');
  tapTwice('buttons/buy_btn');
  await takeRewards();
  expect([bills, gained()]).toEqual([[600], 105]);
  expect([bank.bankValue, bank.limitScore, bank.waitingRewards.length]).toEqual([45, 450, 1]);
}, 60_000);

test('the server sells no more diamonds than a bank holds, and no gift of another week', async () => {
  const rewards = [
    pbMsg.RewardItem.create({ type: EnRewardType.REWARD_TYPE_DIAMOND, amount: 151 }),
  ];
  const orders = [
    () => purchase(EnPayPointType.PIGGY_BANK, { id: '190001', price: 6 }, { details: '', rewards }),
    () => purchase(EnPayPointType.POINT_GIFT, { id: '1400001', price: 18.8 }, { details: '' }),
  ];
  for (const order of orders) {
    let isPaid: boolean | undefined;
    void order().then((result) => {
      isPaid = result;
    });
    await run.until(() => isPaid !== undefined);
    expect([isPaid, bills, gained()]).toEqual([false, [], 0]);
  }
}, 60_000);

test('the limited gift is sold at its exact price, as often as it says', async () => {
  for (let time = 0; time < 2; time++) {
    void Entry.require(LimitGiftViewController).showLimintGiftView();
    await shown('limit_gift_view');
    tapTwice('limit_gift_view/panel/buy_btn');
    await takeRewards();
  }
  expect([bills, gained(), limitGift.onOffer]).toEqual([[1880, 1880], 560, null]);
}, 60_000);
