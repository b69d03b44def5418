import { expect, test } from 'vitest';
import {
  CALENDAR_START,
  races,
  rankedPasses,
  type Schedule,
  schedules,
  sideEvents,
} from '../content/calendar';
import { DAY } from '../src/core/calendar-time';
import { Calendar, readScheduleNames } from './calendar';

const HOUR = 3600;
const { regular } = Calendar;
const { chef, cup, halloween } = schedules;

/** Each hour of a cycle: one before the calendar's start, and one in ten years. */
const hours = [-40, 3650].flatMap((day) =>
  Array.from({ length: 28 * 24 }, (_, hour) => CALENDAR_START + day * DAY + hour * HOUR),
);

const openAt = (kinds: Record<string, Schedule>, time: number, hoursLeft = 0) =>
  Object.values(kinds).filter(({ type }) => {
    const run = regular.shownRun(type, time);
    return run && run.startTime <= time && run.endTime > time + hoursLeft * HOUR;
  }).length;

test('at any hour a ranked pass and a race have hours left, among three to five events', () => {
  for (const time of hours) {
    expect(openAt(rankedPasses, time, 12)).toBeGreaterThan(0);
    expect(openAt(races, time, 12)).toBeGreaterThan(0);
    expect([3, 4, 5]).toContain(openAt({ ...races, ...sideEvents }, time));
  }
});

test('those that share the centre button never hide each other while open', () => {
  for (const time of hours) {
    expect(openAt({ chef, cup, halloween }, time)).toBeLessThan(2);
  }
});

test('the list has the shown or the next run of each kind', () => {
  for (const time of hours.filter((_, index) => index % 11 === 0)) {
    const list = regular.oneRunPerType(time);
    expect(new Set(list.map(({ type }) => type)).size).toBe(Object.keys(schedules).length);
    for (const run of list) {
      expect(run.endShowTime).toBeGreaterThan(time);
      expect(run.startShowTime - time).toBeLessThan(28 * DAY);
      expect(regular.shownRun(run.type, run.startTime)).toEqual(run);
    }
  }
});

test('a tester runs the events that he names, and hears of a wrong name', () => {
  const now = CALENDAR_START + 400.7 * DAY;
  const list = Calendar.openingToday(readScheduleNames('all'), now).oneRunPerType(now);
  expect(list.filter((run) => run.startTime <= now && run.endTime > now + DAY)).toEqual(list);
  expect(readScheduleNames('candy,chef')).toEqual(['chef', 'candy']);
  expect(() => readScheduleNames('candy,cheff')).toThrow('spaceTravel');
});
