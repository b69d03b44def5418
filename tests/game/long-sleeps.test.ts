import { expect, test } from 'vitest';
import { Entry } from '../../src/core/entry';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import { LimitGiftViewController } from '../../src/store/limit-gift/limit-gift-view-controller';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { beginEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const DAY = 86_400;

test('a game that is never closed offers the gift of each weekend, in a window of its own', async () => {
  const session = await beginEvents(
    { seed: 1, events: [], keepsBooks: false, driver: TouchDriver },
    12,
  );
  const sleep = async (seconds: number) => {
    session.driver.hide();
    session.world.skip(seconds);
    session.driver.show();
    await passSeconds(session, 5);
  };
  // From a Monday.
  await sleep(4 * DAY);
  const first = limitGift.onOffer?.pid;
  const gift = Entry.require(LimitGiftViewController);
  void gift.showLimintGiftView();
  await passSeconds(session, 5);
  expect([first !== undefined, gift.isViewVisible]).toEqual([true, true]);

  await sleep(7 * DAY);
  const second = limitGift.onOffer?.pid;
  expect([second !== undefined, second === first, gift.isViewVisible]).toEqual([
    true,
    false,
    false,
  ]);
});
