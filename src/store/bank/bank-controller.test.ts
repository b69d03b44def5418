/*
 * Checks the piggy bank's rules from saving to purchase, with orders of stars as the way to fill
 * it. Each test starts with a first-tier bank that holds 15 diamonds, gains 15 for a hundred stars
 * and is full at 150.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { PaySDKManager } from '../../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { BankController } from './bank-controller';
import { bankIdOf } from './bank-tier';
import { bankFeature } from './feature';

const bank = () => BankController.instance;
const deliverOrder = (stars: number) => bank().tryAddScore(stars, { x: 0, y: 0 });

beforeEach(() => {
  // Has to come before the rules start, because no bank starts while `hasPay` is false.
  vi.spyOn(PaySDKManager.prototype, 'hasPay', 'get').mockReturnValue(true);
  startOfferRules(bankFeature);
  // Zero stars add nothing, but the call starts the bank if none has started yet.
  deliverOrder(0);
});

it('fills up to its cap, and asks for attention only at its marks and when it is full', () => {
  const news: unknown[] = [];
  EventManager.instance.addListener(EventName.BANK_PROGRESS_UPDATE, (progress) =>
    news.push([bank().bankValue, progress?.showWindow, progress?.isFirstLimit]),
  );
  // The second order reaches the first gift's mark at 60 (0.4 of 150). The 9000 stars would add
  // 1350 diamonds, but the savings stop at the cap.
  for (const stars of [100, 200, 100, 9000, 100]) deliverOrder(stars);
  expect(news).toEqual([
    [30, false, false],
    [60, true, false],
    [75, false, false],
    [150, true, true],
    [150, true, false],
  ]);
});

it('gives each gift once, and only after the savings have reached it', () => {
  // A copy, because each successful claim removes its gift from the record's own list.
  const gifts = [...bank().userBankData.rewards];
  deliverOrder(300);
  const take = () => gifts.map((gift) => bank().takeBankReward(gift));
  expect([take(), take()]).toEqual([
    [true, false, false],
    [false, false, false],
  ]);
});

it("keeps what was saved during a purchase, and a second order of the same bank doesn't touch the next one", () => {
  deliverOrder(700);
  const itemId = bankIdOf(bank().userBankData);
  const rewards = [{ type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, itemId, amount: 100 }];
  const order = pbMsg.PayOrder.create({ pid: '190001', rewards });
  // The next bank's id comes from its start time. Without this gap, the repeated order would match
  // the new bank and start yet another one.
  passHours(1);
  for (let time = 0; time < 2; time++) bank().onBankBuy(order, {});
  // 120 diamonds were saved and 100 bought, so 20 move on top of the second tier's initial 45.
  expect([bank().tier?.id, bank().bankValue]).toEqual(['190002', 45 + 20]);
  // The unclaimed gifts of the first bank were combined into a single gift.
  expect(bank().claimableGifts.map(({ amount }) => amount)).toEqual([10 + 15]);
  expect(
    bank()
      .userBankData.rewards.slice(1)
      .map(({ amount }) => amount),
  ).toEqual([20, 30, 50]);
  expect(PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond)).toBe(210);
});
