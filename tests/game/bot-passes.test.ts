import { expect, test } from 'vitest';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PassReward } from '../../src/passcard/model/pass-define';
import { CellState } from '../../src/passcard/model/pass-record';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import type { SessionOptions } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { startSessionWithEvents } from '../support/event-runs';

const DAY = 86_400;
const rose = () => passOf('rose');
const taskPass = () => passOf('mainLine');

/**
 * Starts a session with a paying player at the level of the live events, on the first day of the
 * rose pass.
 */
const begin = (options: SessionOptions, level?: number) =>
  startSessionWithEvents({ temperament: temperaments.paying, events: ['rose'], ...options }, level);

test('a player plays a pass to its end despite simulated failures, and receives each reward once', async () => {
  const session = await begin({ seed: 3, faults: true });
  const runId = String(rose().activity?.id);
  await session.playUntil(
    () => session.secondsPlayed > 1800 || (rose().level >= 6 && rose().getPaied(PassReward.High)),
  );
  expect([rose().level >= 6, rose().getPaied(PassReward.High)]).toEqual([true, true]);

  // The player leaves with unclaimed rewards, and returns when the run is over.
  await session.playUntil(() => rose().isHasUnGeted());
  await session.closeAndReopenAfter(7 * DAY);
  const end = session.secondsPlayed + 60;
  await session.playUntil(() => session.secondsPlayed > end);
  // The bot's own account (its books) checks that everything was paid. The run's record may be
  // gone, because it is deleted after the next run.
  const record = rose().recordOf(runId);
  expect(record?.isSettled ?? true).toBe(true);
  expect(record ? rose().cellsInState(CellState.Claimable, record) : []).toEqual([]);
  await session.checkMoveToNewPhone();
});

test('a player who visits rarely catches up, and completes a whole task pass despite simulated failures', async () => {
  const session = await begin({ seed: 5, faults: true, events: [] }, 13);
  const tasks = () => MainBPController.instance;
  const factors = new Set<number>();
  let level = 0;
  await session.playUntil(() => tasks().isOpenCanPlay());
  while (tasks().isOnline()) {
    const end = session.secondsPlayed + 360;
    await session.playUntil(() => session.secondsPlayed > end);
    factors.add(tasks().RemedyFactory);
    level = taskPass().level;
    await session.closeAndReopenAfter(7 * DAY);
  }
  expect([factors.has(4), level > 3]).toEqual([true, true]);
  expect(taskPass().recordOf(tasks().id)?.isSettled).toBe(true);
  await session.checkMoveToNewPhone();
});

test('the bot collects roses by touch, and gets past every level-up', async () => {
  const session = await begin({ seed: 3, driver: TouchDriver });
  await session.playUntil(
    () => session.secondsPlayed > 600 || (rose().level >= 4 && !rose().isHasUnGeted()),
  );
  expect(rose().level).toBeGreaterThanOrEqual(4);
});
