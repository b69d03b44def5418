/*
 * Checks that packs tied to the scratch event get their purchase limit back when a different run
 * starts, and that a granted order is reported only for such a pack. Both packs have the same
 * limit and go through the same purchases, so any difference between them comes from `actType`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startOffer } from '../../../tests/support/offer-rules';
import { ActivityType } from '../../activities/activity-type';
import { runActivities } from '../../activities/run-activities';
import { GiftModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { stubSlot } from '../../core/stub-port';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { orderGranted } from '../fulfilment/ports';
import { countPurchase, purchasesLeft } from '../gift-packs/pack-rules';
import { activityPackFeature } from './feature';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH;

afterEach(() => Entry.instance?.destroy());

test('a new run renews the scratch packs, and only their orders are reported', () => {
  startOffer(activityPackFeature);
  GiftModel.replaceModels([
    { id: 'scratch', limitNum: 2, actType: ActivityType.Scratch },
    { id: 'other', limitNum: 2 },
  ]);
  const packs = GiftModel.modelsArray;
  const report = vi.fn();
  stubSlot(playerPorts, { report });
  runActivities(type);
  for (const pack of packs) {
    countPurchase(pack);
    orderGranted.emit(pbMsg.PayOrder.create({ pid: pack.id }));
  }
  expect(report.mock.calls).toEqual([
    ['pack_effect', { activity_name: 'scratch', current_resource_num: 0, pack_type: 'scratch' }],
  ]);
  // Starting the same run again must leave the quotas alone: a limit of 2 minus one purchase is
  // still 1. With `activityId` 7 it is a new run, so the scratch pack returns to 2.
  runActivities(type);
  expect(packs.map(purchasesLeft)).toEqual([1, 1]);
  runActivities({ type, activityId: 7 });
  expect(packs.map(purchasesLeft)).toEqual([2, 1]);
});
