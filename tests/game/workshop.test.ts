import { expect, test } from 'vitest';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { isGuideDue } from '../../src/guide/guide-gates';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { beginEvents } from '../support/event-runs';

const event = () => WorkshopController.instance;
const record = () => event().workshopData.record;
const hasSeenPass = () => passWindowOf('workshop').view?.isValid() ?? false;

test('by touch: joins, is guided into a shift, is paid after an absence, and is shown the pass', async () => {
  const session = await beginEvents({ seed: 5, driver: TouchDriver, events: ['workshop'] });
  const play = (isOver: () => boolean) => session.playUntil(() => isOver() || session.played > 500);
  await play(() => record().taskCompleteTimes >= 4 && passOf('workshop').level > 1);
  expect([event().inLoopTaskTime(), isGuideDue('WorkshopGuideChecker')]).toEqual([true, false]);
  // The new level waits for the end of the shift.
  expect(hasSeenPass()).toBe(false);

  await session.comeBackAfter(900);
  await play(() => record().dayTaskOpenCount === 2);
  expect([record().dayTaskOpenCount, record().taskCompleteTimes]).toEqual([2, 0]);
  expect(hasSeenPass()).toBe(true);
});
