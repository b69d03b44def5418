/*
 * Tests the scratch packs together with the general pack rules. The tests change the id of the
 * running activity to begin a new run, and then read `purchasesLeft` to see which quotas were
 * renewed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { ActivityType } from '../../activities/activity-type';
import { setTestActivities } from '../../activities/set-test-activities';
import { GiftModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { stubSlot } from '../../core/stub-port';
import { PayFailCode } from '../../platform/pay/pay-define';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { orderAccepted } from '../fulfilment/ports';
import type { Pack } from '../gift-packs/pack-define';
import { buyPack, countPurchase, purchasesLeft } from '../gift-packs/pack-rules';
import { scratchPacksFeature } from './feature';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH;

afterEach(() => Entry.instance?.destroy());

test('a new run renews only the quotas of the scratch packs, and only their purchases are reported', () => {
  startOfferRules(scratchPacksFeature);
  GiftModel.replaceModels([
    { id: 'scratch', limitNum: 2, actType: ActivityType.Scratch },
    { id: 'other', limitNum: 2 },
  ]);
  const packs = GiftModel.modelsArray;
  const report = vi.fn();
  stubSlot(playerPorts, { report });
  setTestActivities(type);
  for (const pack of packs) {
    countPurchase(pack);
    // The event is emitted for both packs, but `trackViewBuySuccessEvent` reports only packs of
    // the scratch event, so a single report is expected.
    orderAccepted.emit(pbMsg.PayOrder.create({ pid: pack.id }));
  }
  expect(report.mock.calls).toEqual([
    ['pack_effect', { activity_name: 'scratch', current_resource_num: 0, pack_type: 'scratch' }],
  ]);
  // The same run again renews nothing: each pack had 2 and keeps 1. Only the new id 7 below brings
  // the scratch pack back to 2.
  setTestActivities(type);
  expect(packs.map(purchasesLeft)).toEqual([1, 1]);
  setTestActivities({ type, activityId: 7 });
  expect(packs.map(purchasesLeft)).toEqual([2, 1]);
});

test("a pack that was paid for at the end of a run doesn't use up the quota of the next run", async () => {
  startOfferRules(scratchPacksFeature);
  GiftModel.replaceModels([{ id: 'scratch', limitNum: 1, actType: ActivityType.Scratch }]);
  const [pack] = GiftModel.modelsArray as [Pack];
  // With the payment mocked, the test calls `countPurchase` itself and so chooses the run in which
  // the order arrives.
  vi.spyOn(PaySDKManager.prototype, 'pay').mockResolvedValue(PayFailCode.None);
  setTestActivities(type);
  await buyPack(pack);
  passHours(1);
  setTestActivities({ type, activityId: 7 });
  // This purchase began before run 7, so the quota stays at 1. The next one begins and is counted
  // within run 7, which leaves 0.
  countPurchase(pack);
  expect(purchasesLeft(pack)).toBe(1);
  await buyPack(pack);
  countPurchase(pack);
  expect(purchasesLeft(pack)).toBe(0);
});
