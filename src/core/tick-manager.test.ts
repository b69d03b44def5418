/*
 * Checks the game's clock by running frames by hand and comparing what the static members of
 * `TickManager` report. Tests add an `Entry` with the managers they need, set the time as a
 * server's reply would, let frames or an absence pass, and destroy the entry at the end. That last
 * step matters because the static members read whichever game is current.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { clock, host, setHost, stage } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import type { BaseManager } from './base-manager';
import { Entry } from './entry';
import { EventManager } from './event-manager';
import { DayChangeEvent, TickManager, TickTokSecond } from './tick-manager';

beforeEach(() => {
  stage.root.destroyAllChildren();
  setHost(new NodeHost());
  // Ends a frame that an earlier test began with `runFrameAt`. Otherwise, real time would count in
  // this test.
  clock.runFrame(0);
});

/**
 * Tests whose frames add up to more than a second also need `EventManager`: the first reported
 * second counts as a new date, since `lastSecond` starts at 0, and is dispatched as an event.
 */
function entryWith(...managers: (new () => BaseManager)[]): Entry {
  const node = stage.root.addComponent(Entry);
  for (const type of managers) node.getOrCreate(type);
  return node;
}

it("follows the server's time, and reports whole seconds", () => {
  const entry = entryWith(EventManager, TickManager);
  const ticks: number[][] = [];
  const listener = (elapsed: number, now: number) => ticks.push([elapsed, now]);
  TickManager.registerTickTokListener(TickTokSecond.S, listener, null);

  // Two frames of 0.5 s make exactly 1000 ms, which is not yet more than a second. One more
  // millisecond triggers the first call, and the remainder is dropped. The 3.5 s then count as 3
  // whole seconds, while the clock stands at 4.501 s after the start.
  TickManager.syncTimestamp(1_700_000_000);
  clock.runFrame(0.5);
  clock.runFrame(0.5);
  expect(ticks).toEqual([]);
  clock.runFrame(0.001);
  clock.runFrame(3.5);
  expect(ticks).toEqual([
    [1, 1_700_000_001],
    [3, 1_700_000_004],
  ]);
  TickManager.unregisterTickTokListener(TickTokSecond.S, listener, null);
  clock.runFrame(2);
  expect(ticks).toHaveLength(2);
  entry.destroy();
  expect(TickManager.timestamp).toBe(0);
});

it.each([
  ['at once', 0],
  ['late', 4.3],
])('reports each second once while the server keeps replying, %s', (_, delay) => {
  const entry = entryWith(EventManager, TickManager);
  const START = 1_700_000_000;
  const ticks: number[] = [];
  TickManager.registerTickTokListener(TickTokSecond.S, (_, now) => ticks.push(now), null);
  TickManager.syncTimestamp(START);
  for (let frame = 1; frame <= 300; frame++) {
    clock.runFrame(0.1);
    // The reply is cut to whole seconds and is `delay` old, so the clock seems ahead by less than
    // 1 + `delay` and must not be set back. In frame 7 with a delay of 4.3, the clock is at 0.7
    // and the reply says -4: 4.7 is below 5.3.
    if (frame % 7 === 0) TickManager.syncTimestamp(START + Math.floor(frame / 10 - delay), delay);
  }
  // A call needs more than 1000 ms, so it comes every 11 frames of 0.1 s, which makes 27 calls in
  // 300 frames.
  expect(ticks.length).toBeGreaterThan(25);
  expect(new Set(ticks).size).toBe(ticks.length);
  expect(TickManager.timestamp).toBe(START + 30);
  entry.destroy();
});

it.each<[string, () => void]>([
  ['in play', () => clock.runFrame(9 * 3600)],
  [
    'during a sleep that the next reply reveals',
    () => {
      host().events.emit('hide');
      host().events.emit('show');
      // The clock is behind this reply, so it is set at once. The new date is noticed only when
      // the next full second is reported.
      TickManager.syncTimestamp(TickManager.timestamp + 9 * 3600);
    },
  ],
])('reports a new date in UTC+8 once if it begins %s', (_, pass) => {
  const entry = entryWith(EventManager, TickManager);
  const dates: number[] = [];
  EventManager.instance.addListener(DayChangeEvent, () => dates.push(TickManager.timestamp));
  // Nine hours after 20:00 it is 05:00 on the next day in UTC+8, but in UTC the date stays the
  // same, from 12:00 to 21:00.
  TickManager.syncTimestamp(Date.parse('2030-06-05T20:00:00+08:00') / 1000);
  // Each frame is longer than a second, so each one checks the date. The first reports the initial
  // date, which is discarded before the real test.
  for (let second = 0; second < 5; second++) clock.runFrame(1.01);
  dates.length = 0;
  pass();
  for (let second = 0; second < 5; second++) clock.runFrame(1.01);
  expect(dates).toHaveLength(1);
  entry.destroy();
});

// `expected` contains the seconds by which the game's clock advances, and whether it may still be
// late after that.
it.each<[string, { steady: number; device: number; reply?: number }, [number, boolean]]>([
  ['a short absence', { steady: 50, device: 50 }, [50, false]],
  ['a long absence', { steady: 300, device: 300 }, [300, true]],
  ['a sleep that the phone does not count', { steady: 0, device: 18_000 }, [0, true]],
  [
    'such a sleep after the first reply',
    { steady: 0, device: 18_000, reply: 18_000 },
    [18_000, false],
  ],
  ["a sleep in which the device's clock is set back", { steady: 0, device: -9000 }, [0, true]],
  ["a device's clock that is ahead", { steady: 50, device: 9000, reply: 50 }, [50, false]],
])(
  "counts slow frames in full, and trusts only the server's time in case of %s",
  (_, absence, expected) => {
    const { steady, device, reply } = absence;
    const entry = entryWith(EventManager, TickManager);
    // Two separate clocks, both in milliseconds, so that an absence can advance them by different
    // amounts, as when a phone sleeps.
    const now = { steady: 0, device: 5e12 };
    vi.spyOn(clock, 'steadyTime').mockImplementation(() => now.steady);
    vi.spyOn(clock, 'wallTime').mockImplementation(() => now.device);
    const frame = (milliseconds: number): void => {
      now.steady += milliseconds;
      now.device += milliseconds;
      clock.runFrameAt(now.steady);
    };
    frame(0);
    TickManager.syncTimestamp(1000);
    frame(3500);
    expect(TickManager.timeMS).toBe(1_003_500);
    frame(500);

    const played = TickManager.onlineTime;
    host().events.emit('hide');
    now.steady += steady * 1000;
    now.device += device * 1000;
    // Started before 'show', so the return to the foreground makes it yield `Infinity`. The old
    // reply then neither sets the clock back nor ends the wait for a newer one.
    const age = TickManager.startStopwatch();
    host().events.emit('show');
    // This reply belongs to a request from before the absence.
    TickManager.syncTimestamp(1004, age());
    if (reply) TickManager.syncTimestamp(1004 + reply);
    // 40 frames of 125 ms are 5 s of play. They are subtracted below, which leaves the seconds
    // that the clock gained through the absence.
    for (let count = 0; count < 40; count++) frame(125);
    expect([TickManager.timestamp - 1004 - 5, TickManager.mayClockBeLate]).toEqual(expected);
    // The absence must not count as time played, even where the game's clock includes it.
    expect(TickManager.onlineTime - played).toBeLessThanOrEqual(5);
    entry.destroy();
    vi.restoreAllMocks();
  },
);

it('each game has its own clock, even if two games run in one process', () => {
  const first = entryWith(EventManager, TickManager);
  // Asks the first game's own manager, because the static members switch to the second game once
  // that exists.
  const ownTime = () => first.find(TickManager)?.timestamp;
  TickManager.syncLocalTime(5000);
  const second = entryWith(EventManager, TickManager);
  expect([ownTime(), TickManager.timestamp]).toEqual([5000, 0]);
  TickManager.syncTimestamp(1000);
  // Advances both clocks, to 5010 and 1010, so their distance remains 4000.
  clock.runFrame(10);
  expect((ownTime() ?? 0) - TickManager.timestamp).toBe(4000);
  first.destroy();
  expect(TickManager.timestamp).toBeGreaterThan(1000);
  second.destroy();
  expect(TickManager.timestamp).toBe(0);
});

it('counts days and weeks in UTC+8', () => {
  const entry = entryWith(TickManager);
  const time = TickManager;
  expect(time.getLocalTimeDate(8, 1_700_000_000)).toMatchObject({
    hour: 6,
    minute: 13,
    second: 20,
  });
  // These are the first and last second of one day in UTC+8. The next line steps over midnight.
  expect(time.isSameDay(1_699_977_600, 1_700_063_999)).toBe(true);
  expect(time.isSameDay(1_700_063_999, 1_700_064_000)).toBe(false);
  expect([0, 1, 90_000].map((gap) => time.dateBetweenInDays(1e9, 1e9 + gap))).toEqual([0, 1, 2]);
  // Month 11 is December. Sunday, 16:00 in UTC, is already Monday, 00:00 in UTC+8.
  const monday = Date.UTC(2026, 11, 20, 16) / 1000;
  const week = 7 * 86_400;
  // The last moment is a Sunday, whose weekday is 0: it must go back 6 days to its Monday rather
  // than count as the start of a new week.
  for (const moment of [monday, monday + 3 * 86_400, monday + week - 1]) {
    TickManager.syncTimestamp(moment);
    expect([time.weekStartTime(), time.weekEndTime()]).toEqual([monday, monday + week - 1]);
  }
  entry.destroy();
});
