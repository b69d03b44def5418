/*
 * Checks the firefly event in two ways. The first test lets the bot play two runs and then steers
 * one match to a loss and the next to a win, reading the outcomes from the tally of the session.
 * The second wins a match while the phone is offline, lets the event close, and expects the
 * payment as mail.
 */
import { expect, test } from 'vitest';
import { decodeMessage } from '../../server/messages/endpoint';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { i18nManager } from '../../src/core/i18n-manager';
import { isBottle } from '../../src/events/firefly/bottles';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { FireflyMatchController } from '../../src/events/firefly/firefly-match-controller';
import { pbMsg } from '../../src/protocol/messages';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { playTwoRuns, startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const HOUR = 3600;

const forest = () => FireflyController.instance;
const match = () => FireflyMatchController.instance;
const data = () => forest().fireflyData;

/**
 * A request without data is decoded as an empty string, and a result that has no message id counts
 * as no save.
 */
const isSave = (data = '') => decodeMessage(data)?.body?.mid === pbMsg.EnMid.MID_NC_USER_SAVE_DATA;

test('despite simulated failures, the bot fills bottles and races in two runs of the event, and then loses and wins a match', async () => {
  const session = await playTwoRuns({
    name: 'firefly',
    level: 11,
    event: forest,
    hasPlayed: () => data().catchCount > 6 && data().matchValue > 0,
    expectNothingLeft(when) {
      expect(mainBoard().gameBoard.freeItems.filter(isBottle)).toEqual([]);
      expect(match().matchData.targetScore).toBe(0);
      if (when === 'begun') expect(data().catchCount).toBe(0);
    },
  });
  const count = (outcome: string) => session.tally.events.amount(`a firefly match ${outcome}`);
  // The reward count is read when a match is running but before `meanwhile`, so the last wait ends
  // with the payment of this match, even if it was decided while the app was closed.
  const playMatch = async (meanwhile: () => unknown) => {
    await session.playUntil(() => data().inMatching());
    const { rewardCnt } = data();
    await meanwhile();
    await session.playUntil(() => data().rewardCnt > rewardCnt);
  };

  // The player is away, so four members of the player's team compete against five rivals.
  await playMatch(() => session.closeAndReopenAfter(86_400));
  expect([count('won'), count('lost')]).toEqual([0, 1]);
  await playMatch(async () => {
    forest().tryAddMatchValue(295);
    await session.closeAndReopenAfter(600);
  });
  expect([count('won'), count('lost')]).toEqual([1, 1]);
});

test.each([
  ['an hour after the event, on a connection on which saves are slow', HOUR],
  ['long after the run', 48 * HOUR],
])('a match that was won offline is paid by mail if the app wakes up %s', async (_, late) => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['firefly'], keepsBooks: false },
    16,
  );
  data().catchCount = 3;
  void match().matchBegin();
  await passSeconds(session, 20);
  session.phone.offlineUntil = Number.POSITIVE_INFINITY;
  // The target is read once, before the first 3 points are added. The two steps together offer 3
  // points more than the target.
  for (const points of [3, match().matchData.targetScore]) {
    forest().tryAddMatchValue(points);
    await passSeconds(session, 5);
  }
  expect(match().getIsWin()).toBe(true);

  session.driver.hide();
  // The app is hidden here, not closed, so the same running app has to find out on `show` that the
  // event is over. The delay counts from the close of the event: 3600 seconds in one case, 172,800
  // in the other.
  session.world.skipTime((forest().activity?.intervalToClose() ?? 0) + late);
  session.phone.offlineUntil = 0;
  // Only saves are slow, and only in the case of one hour. Other requests get through as usual.
  session.phone.fateOf = ({ form }) => (isSave(form?.data) && late === HOUR ? 'slow' : 'fine');
  session.driver.show();
  await passSeconds(session, 60);
  session.phone.fateOf = () => 'fine';
  await session.closeAndReopenAfter(30 * HOUR);
  const titles = Mailbox.instance.mails.map(({ title }) => title);
  expect(titles).toContain(i18nManager.getLabel('mail_race_title'));
});
