/*
 * Lets the bot play two runs of the event, each of which counts as played after four completed
 * tasks.
 */
import { expect, test } from 'vitest';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { playTwoRuns } from '../support/event-runs';

const event = () => WorkshopController.instance;
const done = () => event().workshopData.record.taskCompleteTimes;
const orders = () => TaskManager.instance.getTaskHandler(TaskType.WorkshopTask)?.getDoingTasks();

test('the bot works shifts through two runs of the event despite simulated failures, and is paid for the last shift of each run', async () => {
  await playTwoRuns({
    name: 'workshop',
    level: 11,
    event,
    hasPlayed: () => done() >= 4,
    // Ignores the moment at which it is called, so the same must hold for a new run and for a
    // closed one. The handler has to exist in both cases, because undefined isn't equal to an
    // empty list.
    expectNothingLeft: () =>
      expect([orders(), done(), event().isParticipated]).toEqual([[], 0, false]),
  });
});
