/*
 * Checks that a countdown started while the game's clock ran ten hours fast keeps its normal
 * length once the clock is corrected. Three starter functions each begin one countdown and return
 * a function that reads its remaining seconds. The shared test body calls a starter under the
 * wrong clock, then reads the same countdown at the right time and at its end. The starters rely
 * on the offer and the two activities that are set up before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { runActivities } from '../../src/activities/run-activities';
import type { BaseItem } from '../../src/board/model/base-item';
import type { BoardData } from '../../src/board/model/board-data';
import { boardRulesFeature } from '../../src/board/model/feature';
import { MachineType } from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { ShopModel } from '../../src/config/models';
import { TickManager } from '../../src/core/tick-manager';
import { ChefController } from '../../src/events/chef/chef-controller';
import { chefFeature } from '../../src/events/chef/feature';
import { machinesOn } from '../../src/events/chef/machine';
import { workshopFeature } from '../../src/events/workshop/feature';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { passFeature } from '../../src/passcard/model/feature';
import { payFeature } from '../../src/platform/pay/feature';
import { SDKManager } from '../../src/platform/sdk-manager';
import { pbMsg } from '../../src/protocol/messages';
import { countPurchase, isForVideo, videoCdCount } from '../../src/store/shop/goods';
import type { Good } from '../../src/store/shop/shop-defines';
import { ordersFeature } from '../../src/tasks/feature';
import { startOffer } from '../support/offer-rules';

const { ACTIVITY_TYPE_CHEF, ACTIVITY_TYPE_WORKSHOP } = pbMsg.EnActivityType;
const HOUR = 3600;
const [BROCCOLI, CHEESE] = ['1620015', '1620025'];

function cook(): () => number {
  const board = ChefController.instance.userChefData.board as BoardData;
  const oven = machinesOn(board).find(({ type }) => type === MachineType.OVEN)!;
  for (const id of [BROCCOLI, CHEESE]) oven.data.putItem(ItemFactory.createItem(id) as BaseItem);
  return () => oven.data.curWorkCdTime;
}

function openShift(): () => number {
  const { workshopData } = WorkshopController.instance;
  WorkshopController.instance.tryOpenTask();
  return () => workshopData.taskInterval;
}

/**
 * Counting a purchase starts this cooldown. The good needs a CDTime above zero, since the test
 * would otherwise have no length to measure.
 */
function takeFreeEnergy(): () => number {
  const good = ShopModel.modelsArray.find((one) => isForVideo(one) && one.CDTime > 0) as Good;
  countPurchase(good);
  return () => videoCdCount(good);
}

beforeEach(() => {
  const features = [boardRulesFeature, ordersFeature, payFeature, passFeature];
  startOffer([...features, workshopFeature, chefFeature], 16);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  runActivities(ACTIVITY_TYPE_CHEF, ACTIVITY_TYPE_WORKSHOP);
  WorkshopController.instance.participate();
});

test.each([
  ['a dish', cook],
  ["the fairy's shift", openShift],
  ["the shop's free energy", takeFreeEnergy],
])('%s lasts no longer when it began by a clock that was ahead', (_, begin) => {
  const now = TickManager.timestamp;
  TickManager.syncTimestamp(now + 10 * HOUR);
  const secondsLeft = begin();
  const length = secondsLeft();
  // A countdown that reads 0 from the start would satisfy both later checks, so it has to fail
  // here.
  expect(length).toBeGreaterThan(0);
  // The clock goes back by 36000 seconds. If the countdown were just a fixed end time, it would
  // now read 36000 + length.
  TickManager.syncTimestamp(now);
  expect(secondsLeft()).toBe(length);
  TickManager.syncTimestamp(now + length);
  expect(secondsLeft()).toBe(0);
});
