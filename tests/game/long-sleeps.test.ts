import { afterEach, beforeEach, expect, test } from 'vitest';
import { limitGift } from '../../src/store/limit-gift/limit-gift';
import type { Session } from '../../tools/bot/session';
import { beginShopping, passSeconds } from '../support/shopper';

const DAY = 86_400;

let session: Session;

beforeEach(async () => {
  session = await beginShopping(12);
});
afterEach(() => session.end());

async function sleep(seconds: number): Promise<void> {
  session.driver.hide();
  session.world.skip(seconds);
  session.driver.show();
  await passSeconds(session, 5);
}

test('a game that is never closed offers the gift of each weekend', async () => {
  // From a Monday.
  await sleep(4 * DAY);
  const first = limitGift.onOffer?.pid;
  await sleep(7 * DAY);
  const second = limitGift.onOffer?.pid;
  expect([Boolean(first), Boolean(second), first === second]).toEqual([true, true, false]);
});
