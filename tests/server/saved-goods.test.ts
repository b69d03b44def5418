/*
 * Checks that the server decides from the player's saved record what a good contains and whether
 * it is sold. Each case restarts the server, registers a player, saves a record and then orders
 * one good. The result is compared as a pair of price and diamonds, or null for a refusal.
 */
import { expect, test } from 'vitest';
import { Calendar } from '../../server/calendar';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type Plain, pbMsg } from '../../src/protocol/messages';
import { registerPlayer, restart } from './harness';

const { EnActivityType, EnMid, EnPayPointType, EnPayType, EnRewardType } = pbMsg;

const NOW = 1_700_000_000;
/**
 * The calendar and the run's id derive from the same moment, so the id belongs to a run that this
 * calendar shows.
 */
const shopOpen = Calendar.openingToday(['littleShop'], NOW);
const thisRun = String(shopOpen.shownRun(EnActivityType.ACTIVITY_TYPE_LITTLESHOP, NOW)?.activityId);

/**
 * Orders a good for a player with this record. Returns the order's price in fen and its number of
 * diamonds, or null if it was refused.
 */
async function orderWithRecord(
  activityData: Plain<pbMsg.UserData>['activityData'],
  good: Plain<pbMsg.NcIapBuy>,
  calendar = shopOpen,
) {
  await restart({ standIns: true, calendar });
  const device = await registerPlayer();
  const data = { activityData };
  // The save has to name the areas it contains, so they are computed from the same data.
  const validData = areaNumbersIn(data);
  const save = pbMsg.NcUserSaveData.fromObject({ data, version: 1, validData });
  await device.POST(EnMid.MID_NC_USER_SAVE_DATA, save).sendAsync();
  const body = pbMsg.NcIapBuy.fromObject({ payType: EnPayType.PAY_TYPE_STAND_IN, ...good });
  const request = device.POST(EnMid.MID_NC_IAP_BUY, body);
  // A refused order may reject here. The error is dropped because the next line reads the outcome
  // from the request itself.
  await request.sendAsync().catch(() => {});
  const order = request.isSuccess && request.response?.takeResponsePart(pbMsg.NsIapBuy)?.content;
  return order ? [order.amount, order.rewards[0]?.amount] : null;
}

// The columns are the saved bank, the good, the diamonds that the order asks for, and the result.
// With 120 saved, asking for 95 still yields 120, while asking for 150 is refused.
test.each([
  ['the saved amount', { value: 120 }, '190001', 120, [600, 120]],
  ['all of it if the order asks for less', { value: 120 }, '190001', 95, [600, 120]],
  ['no more than its cap', { value: 9999 }, '190001', 150, [600, 150]],
  ['its highest tier again', { value: 1700, lastPayLevel: 4 }, '190004', 1700, [6800, 1700]],
  ['nothing if the window showed more than is saved', { value: 120 }, '190001', 150, null],
  ['nothing below its minimum', { value: 89 }, '190001', 89, null],
  ['nothing at the price of an earlier tier', { value: 150, lastPayLevel: 1 }, '190001', 150, null],
])('the piggy bank sells %s', async (_, bankData, pid, amount, expected) => {
  const rewards = [{ type: EnRewardType.REWARD_TYPE_DIAMOND, amount }];
  const good = { pointType: EnPayPointType.PIGGY_BANK, pid, rewards };
  expect(await orderWithRecord({ bankData }, good)).toEqual(expected);
});

// Each case orders 180004, so the result depends on the saved chain, its run and the calendar. An
// unknown first entry such as `gone` is passed over, but 180003 ahead of 180004 blocks the order.
test.each([
  ['its first goods', thisRun, ['180004', '180005'], shopOpen, [600, 60]],
  [
    'the first goods that the table still contains',
    thisRun,
    ['gone', '180004'],
    shopOpen,
    [600, 60],
  ],
  ['nothing further down the chain', thisRun, ['180003', '180004'], shopOpen, null],
  ['nothing from the chain of another run', '1', ['180004'], shopOpen, null],
  ['nothing while it is closed', thisRun, ['180004'], Calendar.empty, null],
])('the little shop sells %s', async (_, activityId, littleShopRewards, calendar, expected) => {
  const good = { pointType: EnPayPointType.LITTLE_SHOPE, pid: '180004' };
  const littleShopData = { activityId, littleShopRewards };
  expect(await orderWithRecord({ littleShopData }, good, calendar)).toEqual(expected);
});
