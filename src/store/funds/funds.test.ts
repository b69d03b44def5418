/*
 * Checks when the lifelong fund comes on offer and which fund may open at a level. Each case
 * writes the payment state straight into the player's data after startOfferRules has been given
 * the level, and the funds read that data when they are asked.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { startOfferRules } from '../../../tests/support/offer-rules';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { fundsFeature } from './feature';
import { fundForPopup, growthFund, lifelongFund } from './funds';

beforeEach(() => {
  vi.spyOn(PaySDKManager.prototype, 'hasPay', 'get').mockReturnValue(true);
});

it.each([
  [29, 'claimed', 500, false],
  [30, 'claimed', 0, true],
  [30, 'paid', 500, false],
  [30, 'unpaid', 99, false],
  [30, 'unpaid', 100, true],
])(
  'at level %i, with the growth fund %s and %i yuan paid before, the lifelong fund is on offer: %s',
  (level, growth, yuan, isOffered) => {
    startOfferRules(fundsFeature, level);
    GameAdManager.userRechargeAmount = yuan;
    PlayerManager.instance.userData.shopData.growthFund.isPaied = growth !== 'unpaid';
    // Claims nothing in the unpaid cases, because claimAll returns early until the fund is bought.
    if (growth !== 'paid') growthFund.claimAll();
    expect(growthFund.isAllClaimed()).toBe(growth === 'claimed');
    expect(lifelongFund.isCanShow()).toBe(isOffered);
  },
);

it.each([
  [7, 'unpaid', growthFund],
  [8, 'unpaid', null],
  [30, 'unpaid', null],
  [31, 'unpaid', growthFund],
  [30, 'paid', growthFund],
  [31, 'claimed', lifelongFund],
])(
  "at level %i, with the growth fund %s, it is the right fund's turn to open, or the gift pack's",
  (level, growth, fund) => {
    // An unbought fund opens at odd levels: 7 % 2 is 1, but 8 % 2 is 0. A bought fund ignores
    // this, so its unclaimed rewards open it at level 30.
    startOfferRules(fundsFeature, level);
    PlayerManager.instance.userData.shopData.growthFund.isPaied = growth !== 'unpaid';
    if (growth === 'claimed') growthFund.claimAll();
    expect(fundForPopup()).toBe(fund);
  },
);
