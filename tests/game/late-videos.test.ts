import { expect, test } from 'vitest';
import { runActivities } from '../../src/activities/run-activities';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { AdGiftBoxController } from '../../src/store/ad-gift-box/ad-gift-box-controller';
import { SignInController } from '../../src/store/sign-in/sign-in-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { playOn } from '../support/host-driver';
import { passSeconds } from '../support/shopper';

/** Longer than the game waits for a video to come up. */
const TOO_LONG = 32;

const boxes = () => AdGiftBoxController.instance;

test.each([
  ['a gift box', () => boxes().openBox(0), () => boxes().boxes.map(({ id }) => id)],
  ['a missed day', () => SignInController.instance.makeUp(0), () => balanceOf(ResourceType.Power)],
] as const)('%s: a video that comes when another has earned it is not needed', async (...what) => {
  const [, earn, state] = what;
  const { session, standIn } = await playOn('android');
  PlayerManager.instance.userData.playerData.level = 12;
  // The event opened 86,400 seconds ago, which is one day, so its first day can already be missed.
  runActivities({ type: pbMsg.EnActivityType.ACTIVITY_TYPE_SIGN_IN, opensIn: -86_400 });
  boxes().refresh();
  const before = state();
  standIn?.next('video', 'late');
  void earn();
  await passSeconds(session, TOO_LONG);
  expect(state()).toEqual(before);
  void earn();
  await passSeconds(session, 1);
  const earned = state();
  expect(earned).not.toEqual(before);
  standIn?.catchUp();
  await passSeconds(session, 1);
  expect(state()).toEqual(earned);
});
