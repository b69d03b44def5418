/*
 * Checks the rules of the task pass through its controller: the tests move the clock, dispatch the
 * player's actions as events, and read back points, tasks and flags. Every test begins with a run
 * started on June 5 at 06:00, and absences are measured from there. The expected sums rest on the
 * task table, where the normal tasks of a set pay 300 points together, the high-level task 60 and
 * a fixed task 10.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { DAY } from '../../core/calendar-time';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { playerPorts } from '../../player/ports';
import { TaskDetailType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { passFeature } from '../model/feature';
import { passOf } from '../model/pass-card-controller';
import { taskPassFeature } from './feature';
import { MainBPController } from './main-bp-controller';
import { pointsFactorAfter } from './task-calendar';
import { pickDailyTasks } from './task-set';

const { POWER, STAR, OREDER, DIAMOND, MERGEOBJ, MERGECOUNT } = TaskDetailType;
const tasks = () => MainBPController.instance;
const points = () => passOf('mainLine').passCardValue;
const count = (type: TaskDetailType, amount: number, objID?: string) =>
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type, count: amount, objID });
/**
 * Progress is capped at the goal, so the excess of 1000 is dropped. A set has only three kinds of
 * normal tasks, so at least one of these events finds none to advance.
 */
const finishNormalTasks = () => {
  for (const type of [POWER, STAR, OREDER, DIAMOND]) count(type, 1000);
};

/** Sets the device's clock to a day in June. The run began on June 5 at 06:00. */
function goTo(day: number, hour: number, minute = 0): void {
  // Months count from 0, so 5 is June, and days past 30 run on into July: day 33 is July 3. The
  // clock takes seconds, hence the division.
  TickManager.syncTimestamp(new Date(2025, 5, day, hour, minute).getTime() / 1000);
  passHours(0);
}

// The clock has to be set before `beginFirstRun`, which derives the end of the run from it.
beforeEach(() => {
  startOfferRules([passFeature, taskPassFeature], 13);
  goTo(5, 6);
  tasks().beginFirstRun();
});

// The factor steps up at whole days: one second short of three days still gives 1.
test.each([
  [3 * DAY - 1, 1],
  [3 * DAY, 2],
  [4 * DAY, 2],
  [5 * DAY, 3],
  [9 * DAY, 5],
  [20 * DAY, 5],
])(
  'a set that comes %i seconds after the previous one multiplies its points by %i',
  (absence, factor) => {
    expect(pointsFactorAfter(absence)).toBe(factor);
  },
);

test.each([1, 9, 10, 29])(
  'at level %i, a set has three goals for each of three kinds of tasks, all from the same stage',
  (level) => {
    const rows = pickDailyTasks(level);
    const normal = rows.slice(0, 9);
    expect(rows.map((row) => row.taskType).join('')).toBe('33333333312');
    expect(new Set(normal.map((row) => row.taskDetail)).size).toBe(3);
    expect(new Set(normal.map((row) => row.taskLevel))).toEqual(new Set([level - (level % 10)]));
  },
);

test('a task pays only once, and the high-level task counts only after the normal ones are done', () => {
  // The high-level task is still locked here, so its count stays 0, and the 60 merges further down
  // must complete it alone.
  count(MERGECOUNT, 10);
  finishNormalTasks();
  finishNormalTasks();
  expect([points(), tasks().highLevelTask?.entry.count]).toEqual([300, 0]);
  count(MERGECOUNT, 60);
  expect(points()).toBe(300 + 60 + 10);
});

test("a finished fixed task is replaced, and a task for one item doesn't count other items", () => {
  // The fixed task is picked at random. Finishing it draws another, until one comes up that asks
  // for a certain item.
  while (tasks().fixedTask?.row.taskDetail === MERGECOUNT) count(MERGECOUNT, 1000);
  const { row, entry } = tasks().fixedTask ?? expect.unreachable();
  count(MERGEOBJ, 1, 'another');
  count(MERGEOBJ, 1, row.taskNeedItem);
  expect([entry.count, tasks().taskDatas.todayTasks.indexOf(entry)]).toEqual([1, 9]);
});

test('the tasks are renewed once a day, even if the clock jumps over 05:00', () => {
  const renewals = [
    [6, 4, 59],
    [6, 7],
    [6, 23],
    [7, 5],
    [9, 4],
  ].map(([day = 0, hour = 0, minute]) => {
    // Cleared before each step, so that the result shows only a renewal caused by that step.
    tasks().RefreshFlag = false;
    goTo(day, hour, minute);
    return tasks().RefreshFlag;
  });
  // The set of June 7 at 05:00 was due for renewal on June 8 at 05:00, so June 9 at 04:00 is
  // already late.
  expect(renewals).toEqual([false, true, false, true, true]);
});

test('a catch-up set is saved with its factor, stays for a day, and is followed by a normal set as soon as it is finished', () => {
  const report = vi.fn();
  stubSlot(playerPorts, { report });
  // The absence is 5 days and 17 hours, which gives factor 3. The next step comes 23 hours later,
  // within the day that the set stays, although 05:00 has passed.
  goTo(10, 23);
  goTo(11, 22);
  const saved = pbMsg.UserMainBpTaskData.decode(pbMsg.UserMainBpTaskData.encode(tasks().taskDatas));
  expect(saved).toMatchObject({ isRemedy: true, remedyFactor: 3 });
  finishNormalTasks();
  expect(report).toHaveBeenCalledWith(
    'main_bp_task_finish',
    expect.objectContaining({ task_score: 20, buff_multiple: 3, task_type: 2 }),
  );
  count(MERGECOUNT, 60);
  // The factor applies to the normal and high-level tasks, but not to the 10 points of the fixed
  // task: 3 * 360 + 10 = 1090.
  expect(points()).toBe(3 * (300 + 60) + 10);
  expect([tasks().RemedyFactory, tasks().getHighLevelTaskStatus()]).toEqual([1, false]);
});

test('a catch-up set that came at night stays until 05:00, so that the set after it lasts a whole day', () => {
  // An absence of 4 days and 22 hours gives factor 2. At 04:30 the next night the set is already
  // older than a day, but still in place.
  goTo(10, 4);
  goTo(11, 4, 30);
  expect(tasks().taskDatas.isRemedy).toBe(true);
  goTo(11, 5);
  expect(tasks().taskDatas.isRemedy).toBe(false);
});

test('a complete pass gets no more points and no new tasks, and announces none', () => {
  // Renews the tasks and so raises the flag while points can still be earned. Completing the pass
  // must then hide it.
  goTo(6, 6);
  passOf('mainLine').addExpAndUplevel(50_000);
  goTo(7, 6);
  finishNormalTasks();
  expect([points(), tasks().RefreshFlag]).toEqual([50_000, false]);
});

test("the run stays online for 19 hours after its end, is then paid out, and isn't offered again", () => {
  // Taken before the run closes, to check afterwards what was paid out into this record.
  const record = passOf('mainLine').passCardData;
  goTo(33, 4, 59);
  expect([tasks().isOpenCanPlay(), tasks().currentDay()]).toEqual([true, 29]);
  goTo(33, 5);
  finishNormalTasks();
  expect([tasks().isEndShow(), points()]).toEqual([true, 0]);
  // 05:00 plus 19 hours is midnight. Closing empties the tasks but keeps the id of the run, which
  // is why it can't start again.
  goTo(34, 0);
  expect([record?.normalClaimedIds.length, record?.isSettled]).toEqual([1, true]);
  expect([tasks().taskDatas.todayTasks, tasks().canStartRun()]).toEqual([[], false]);
});
