/*
 * Checks the real schedules of the content hour by hour, so a changed schedule can fail a test
 * although no code has changed. The first two tests count open runs through one shared helper, and
 * the third compares the list of runs with single lookups. The last builds a calendar from a
 * tester's setting.
 */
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
import { Calendar, parseEventsSetting } from './calendar';

const HOUR = 3600;
const { regular } = Calendar;
const { chef, cup, halloween } = schedules;

/** Every hour of two 28-day cycles: one before the calendar's start, and one ten years after it. */
const hours = [-40, 3650].flatMap((day) =>
  Array.from({ length: 28 * 24 }, (_, hour) => CALENDAR_START + day * DAY + hour * HOUR),
);

const openAt = (kinds: Record<string, Schedule>, time: number, hoursLeft = 0) =>
  Object.values(kinds).filter(({ type }) => {
    // A run may be shown before and after it can be played, so its own times decide. With 12 hours
    // left to go, a run that ends in exactly 12 hours doesn't count.
    const run = regular.shownRun(type, time);
    return run && run.startTime <= time && run.endTime > time + hoursLeft * HOUR;
  }).length;

test('at any hour, a ranked pass and a race stay open for 12 more hours, and three to five races and side events are open', () => {
  for (const time of hours) {
    expect(openAt(rankedPasses, time, 12)).toBeGreaterThan(0);
    expect(openAt(races, time, 12)).toBeGreaterThan(0);
    expect([3, 4, 5]).toContain(openAt({ ...races, ...sideEvents }, time));
  }
});

test('events that share the centre button are never open at the same time', () => {
  for (const time of hours) {
    expect(openAt({ chef, cup, halloween }, time)).toBeLessThan(2);
  }
});

test('the list has one run of each type: the shown one, or else the next', () => {
  // Steps of 11 hours still reach every hour of the day, because 11 and 24 share no factor.
  for (const time of hours.filter((_, index) => index % 11 === 0)) {
    const list = regular.shownOrNextRuns(time);
    expect(new Set(list.map(({ type }) => type)).size).toBe(Object.keys(schedules).length);
    for (const run of list) {
      expect(run.endShowTime).toBeGreaterThan(time);
      expect(run.startShowTime - time).toBeLessThan(28 * DAY);
      // Calculated again from its own start, a run must come out identical, including its id.
      expect(regular.shownRun(run.type, run.startTime)).toEqual(run);
    }
  }
});

test('a tester can name the events that run, and the error for a wrong name lists the valid ones', () => {
  // The events open at the start of day 400, so they have been open for 0.7 days.
  const now = CALENDAR_START + 400.7 * DAY;
  const list = Calendar.openingToday(parseEventsSetting('all'), now).shownOrNextRuns(now);
  expect(list.filter((run) => run.startTime <= now && run.endTime > now + DAY)).toEqual(list);
  // The names come back in the order of the schedules, not of the text.
  expect(parseEventsSetting('candy,chef')).toEqual(['chef', 'candy']);
  expect(() => parseEventsSetting('candy,cheff')).toThrow('spaceTravel');
});
