import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ShopModel } from '../../src/config/models';
import { RewardAdSpot } from '../../src/platform/ads/ad-define';
import { earnByVideoOrCoupon } from '../../src/platform/ads/watch-video';
import { purchase } from '../../src/platform/pay/purchase';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { GameRun } from './start-game';

let run: GameRun;

beforeEach(async () => {
  run = await GameRun.start();
});
afterEach(() => run.close());

const row = () => ShopModel.getModelById('1090201')!;
const buy = () => purchase(pbMsg.EnPayPointType.POINT_SHOP, row(), { details: '' });

/**
 * Seconds for which the game ignores taps on a price that has just appeared under the finger,
 * because the player hasn't seen it yet.
 */
const GLANCE = 0.8;

/** Taps these buttons as soon as they appear, and returns the result of the work. */
async function tapAndWait(work: Promise<boolean>, ...buttons: string[]): Promise<boolean> {
  let result: boolean | undefined;
  void work.then((ended) => {
    result = ended;
  });
  for (const button of buttons) {
    await run.runUntil(() => run.find(button));
    run.screen.wait(GLANCE);
    run.finger.tap(button);
  }
  await run.runUntil(() => result !== undefined);
  return result as boolean;
}

test('only a payment in the payment window delivers goods, whatever was cancelled or failed before', async () => {
  const before = balanceOf(ResourceType.Diamond);
  expect(await tapAndWait(buy(), 'till_cancel_btn')).toBe(false);
  expect(await tapAndWait(buy(), 'till_fail_btn')).toBe(false);

  await run.stopServer();
  await run.startServer({ standIns: false });
  expect(await tapAndWait(buy(), 'closed/ok_btn')).toBe(false);

  await run.stopServer();
  await run.startServer();
  expect(balanceOf(ResourceType.Diamond)).toBe(before);
  run.server.faults.planFault({ id: pbMsg.EnMid.MID_NC_IAP_BUY, lost: 'request' });
  expect(await tapAndWait(buy(), 'green_btn', 'till_pay_btn')).toBe(true);
  expect(balanceOf(ResourceType.Diamond)).toBe(before + Number(row().itemsnum));
});

test('only a video that plays to its end is rewarded', async () => {
  const grant = vi.fn();
  const watch = () => earnByVideoOrCoupon(RewardAdSpot.VideoGetPower, grant);
  expect(await tapAndWait(watch(), 'video_close_btn')).toBe(false);
  run.screen.wait(6);
  expect(await tapAndWait(watch(), 'video_fail_btn')).toBe(false);
  expect(grant).not.toHaveBeenCalled();
  expect(await tapAndWait(watch())).toBe(true);
  expect(grant).toHaveBeenCalledOnce();
});
