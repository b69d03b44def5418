/*
 * Plays through the life of gift pack offers: how they start, block one another, end and come
 * back, and how quotas are renewed. The tests move the clock with passHours and change the
 * player's data, then ask the controller what is on offer. Purchases are mostly counted directly
 * with countPurchase, without going through payment.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { GiftModel } from '../../config/models';
import { PayFailCode } from '../../platform/pay/pay-define';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { ResourceType, UseType } from '../../player/resource-type';
import { giftPacksFeature } from './feature';
import { GiftPackController } from './gift-pack-controller';
import { GiftBoxTriggerType, type Pack } from './pack-define';
import { countPurchase, purchasesLeft } from './pack-rules';

const packs = () => GiftPackController.instance;
/**
 * The cast hides a missing row: a misspelt name gives undefined.
 */
const named = (name: string) => GiftModel.modelsArray.find((row) => row.giftname === name) as Pack;
const levelOffer = () => packs().startDueOffer([GiftBoxTriggerType.Level])?.giftname;

/** Lets the energy run out several times, and returns the name of the pack that is then offered. */
function runOutOfEnergy(times: number): string | undefined {
  const { userResData } = PlayerManager.instance;
  // Each round spends the last unit, so energy reaches 0 once per round. Starting an offer clears
  // the counters; otherwise they carry over to the next call.
  for (let time = 0; time < times; time++) {
    userResData.setResourceByType(ResourceType.Power, 1);
    userResData.minusResource(ResourceType.Power, 1, UseType.None);
  }
  return packs().startDueOffer(GiftPackController.allPowerGiftType)?.giftname;
}

beforeEach(() => {
  // Without payment, no pack is due or buyable, and every offer below would be undefined.
  vi.spyOn(PaySDKManager.prototype, 'hasPay', 'get').mockReturnValue(true);
  startOfferRules(giftPacksFeature, 14);
});

it('offers the packs for levels one at a time, and each of them only once', () => {
  // The second call finds nothing because the first offer is still running.
  expect([levelOffer(), levelOffer()]).toEqual(['gift_starter', undefined]);
  passHours(47);
  expect(packs().showGiftBoxRedDot).toBe(true);
  // The offer ends after 48 hours exactly, since a pack is buyable only before its end time.
  passHours(1);
  expect(packs().giftBoxs).not.toContain(named('gift_starter'));
  // The controller reacts to a new day by looking for the next level pack, so no level-up is
  // needed.
  playerHooks.dayBegan.emit(0);
  expect(packs().giftBoxs).toContain(named('gift_shopkeeper'));
  // A level pack that has been offered once is never due again, however long the player waits.
  passHours(1000);
  expect(levelOffer()).toBeUndefined();
});

it("doesn't offer a pack whose quota has become 0", () => {
  runOutOfEnergy(3);
  // Uses up the first pack, which would otherwise block the other energy packs while on offer.
  countPurchase(named('gift_energy_first'));
  expect(runOutOfEnergy(8)).toBe('gift_energy');
  // A new release sets the quota to 0 while the pack is on offer.
  Object.assign(named('gift_energy'), { limitNum: 0 });
  expect(packs().giftBoxs).not.toContain(named('gift_energy'));
  expect(packs().showGiftBoxRedDot).toBe(false);
  passHours(100);
  expect(runOutOfEnergy(8)).toBe('gift_energy_great');
});

it('keeps the offer of a pack that only a later release knows', () => {
  const { shopData } = PlayerManager.instance.userData;
  // The trigger time 1 is long past, but the id has no table row, and resetGiftBoxs removes only
  // packs that have one.
  shopData.setGiftBoxById('139999', 1);
  packs().resetGiftBoxs();
  expect(shopData.showGiftBoxs.map(({ id }) => id)).toContain('139999');
});

it('offers an energy pack after energy has run out often enough, and then waits before offering the same pack again', () => {
  // The shortages add up over both calls: 2 are too few, 2 + 1 = 3 are enough.
  expect([runOutOfEnergy(2), runOutOfEnergy(1)]).toEqual([undefined, 'gift_energy_first']);
  countPurchase(named('gift_energy_first'));
  expect(runOutOfEnergy(8)).toBe('gift_energy');
  countPurchase(named('gift_energy'));
  // Three hours are less than the waiting time of gift_energy, so another pack gets its turn.
  passHours(3);
  expect(runOutOfEnergy(8)).toBe('gift_energy_great');
  // Long enough for that wait to pass and for the offer of gift_energy_great to end, which would
  // block a new one.
  passHours(100);
  expect(runOutOfEnergy(8)).toBe('gift_energy');
  expect(purchasesLeft(named('gift_energy'))).toBe(2);
});

// Each test starts on a Wednesday at 10:00 in UTC+8.
it.each([
  ['gift_daily', 14],
  ['gift_weekly', 4 * 24 + 14],
])('renews the quota of %s after %i hours', (name, hours) => {
  const pack = named(name);
  for (let time = 0; time < pack.limitNum; time++) countPurchase(pack);
  // From Wednesday 10:00, 14 hours lead to midnight, and 4 × 24 + 14 = 110 hours to the start of
  // Monday. One hour earlier, the pack is still sold out.
  passHours(hours - 1);
  expect(packs().isPackOffered(pack.id)).toBe(false);
  passHours(1);
  expect(purchasesLeft(pack)).toBe(pack.limitNum);
});

it("a pack that was paid for before midnight doesn't use up the quota of the new day", async () => {
  const pack = named('gift_daily');
  vi.spyOn(PaySDKManager.prototype, 'pay').mockResolvedValue(PayFailCode.None);
  // 0.01 hours are 36 seconds, so the payment happens 36 seconds before midnight, and the step of
  // 0.02 hours below ends 36 seconds after it.
  passHours(13.99);
  expect(await packs().buy(pack)).toBe(true);
  passHours(0.02);
  // Counts the first purchase only now, on the new day; the quota of 1 must still be whole
  // afterwards.
  countPurchase(pack);
  expect(purchasesLeft(pack)).toBe(1);
  expect(await packs().buy(pack)).toBe(true);
  countPurchase(pack);
  expect(purchasesLeft(pack)).toBe(0);
});
