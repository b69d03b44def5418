/*
 * Checks that live events keep their dates, seasons and ids when a server restarts, gets another
 * calendar or runs with a wrong clock. Each restart makes a new `RunBook` on the same in-memory
 * store, so only what was stored carries over. Time is passed in as a day number, which `at`
 * converts, and `dayOf` converts a run's start or end back. Order matters: the book ignores stored
 * runs far ahead of its last update, so tests update it before they ask.
 */
import { describe, expect, onTestFinished, test } from 'vitest';
import { CALENDAR_START, type ScheduleName, schedules } from '../content/calendar';
import { DAY } from '../src/core/calendar-time';
import { MemoryDatabase } from '../tools/bot/memory-database';
import { Calendar } from './calendar';
import { RunBook } from './run-book';
import { Store } from './store/store';

/** Noon on the first day of a 28-day cycle. The rose pass has just opened for five days. */
const NOON = CALENDAR_START + 28 * 30 * DAY + 7 * 3600;
const at = (day: number) => NOON + day * DAY;
const { regular, empty } = Calendar;
const ROSE = schedules.rose.type;
/** The seasons of the card event. A release can add new ones. */
const seasons = schedules.cards.param as string[];

/** Simulates a server that is restarted several times with the same store. */
class Host {
  private readonly store = new Store(new MemoryDatabase(new Map()));
  book!: RunBook;

  /**
   * The new book has seen no time yet, so its first update runs even on the day of the previous
   * start, and reads the stored runs.
   */
  async start(calendar: Calendar, now: number): Promise<this> {
    this.book = new RunBook(this.store, calendar);
    return this.updateAt(now);
  }
  async updateAt(now: number): Promise<this> {
    await this.book.updateIfNewDay(now);
    return this;
  }
  /**
   * Returns the id of the rose pass's run that is open at that time, and the days on which it
   * starts and ends.
   */
  findRosePass(now: number) {
    const run = this.book.findOpenRun(ROSE, now);
    return run && { id: run.activityId, from: dayOf(run.startTime), to: dayOf(run.endTime) };
  }
}
/**
 * Days begin seven hours before noon, and runs start and end then. The start of day 0 gives
 * floor(-0.29) + 1 = 0, and the start of day 5 gives floor(4.71) + 1 = 5.
 */
const dayOf = (time: number) => Math.floor((time - at(0)) / DAY) + 1;
const events = (day: number, ...names: ScheduleName[]) => Calendar.openingToday(names, at(day));

describe('a run that has begun', () => {
  test.each([
    ['the same calendar', () => regular],
    ['other events', () => events(2, 'scratch')],
    ['the same event, asked for again', () => events(2, 'rose')],
  ])('continues until its planned end after a restart with %s', async (_, calendar) => {
    const host = await new Host().start(regular, at(0));
    const begun = host.findRosePass(at(0));
    expect(begun).toMatchObject({ from: 0, to: 5 });
    await host.start(calendar(), at(2));
    expect(host.findRosePass(at(2))).toEqual(begun);
    await host.updateAt(at(4));
    expect(host.findRosePass(at(4))).toEqual(begun);
    await host.updateAt(at(5));
    expect(host.findRosePass(at(5))).toBeNull();
    expect(host.book.runById(begun?.id ?? 0)).not.toBeNull();
    for (const id of [0, -1, Number.NaN, (begun?.id ?? 0) + 100]) {
      expect(host.book.runById(id)).toBeNull();
    }
  });

  test('is followed by the next run as if the server had never been restarted', async () => {
    const host = await new Host().start(events(0, 'rose', 'cards'), at(0));
    // Each of these calendars would open the events afresh on its own day, yet the runs stored on
    // day 0 go on.
    for (const day of [1, 3]) await host.start(events(day, 'rose', 'cards'), at(day));
    await host.updateAt(at(6));
    expect(host.findRosePass(at(6))).toMatchObject({ from: 6, to: 11 });
    const seen = [];
    for (const day of [0, 28, 56]) {
      await host.updateAt(at(day));
      seen.push(host.book.shownRun(schedules.cards.type, at(day))?.activityParam);
    }
    expect(seen).toEqual([0, 1, 2].map((turn) => seasons[turn % seasons.length]));
  });

  test('is followed by the next season, even if a release has added one', async () => {
    const host = await new Host().start(regular, at(84));
    // This changes the list in `schedules` itself. A season chosen by the cycle's number alone
    // could now jump: day 84 begins cycle 33, and in a list that grows from four to five, 33 % 4 =
    // 1 becomes 33 % 5 = 3. The next season must follow from the stored run instead.
    seasons.push('s9999');
    onTestFinished(() => void seasons.pop());
    const seen = [];
    for (const day of [84, 112, 140]) {
      await host.start(regular, at(day));
      seen.push(host.book.findOpenRun(schedules.cards.type, at(day))?.activityParam ?? '');
    }
    const first = seasons.indexOf(seen[0] ?? '');
    expect(seen).toEqual([0, 1, 2].map((turn) => seasons[(first + turn) % seasons.length]));
  });

  test('is closed by an empty calendar, and never opens again', async () => {
    const host = await new Host().start(events(0, 'rose'), at(0));
    const begun = host.findRosePass(at(0));
    await host.start(empty, at(0.1));
    expect(host.findRosePass(at(0.1))).toBeNull();
    expect(host.book.runsToSettle(at(0.1))).toMatchObject([{ activityId: begun?.id, days: 5 }]);
    expect(host.book.shownNextOrLastRuns(at(0.1))).toMatchObject([{ activityId: begun?.id }]);
    await host.start(events(0, 'rose'), at(0.2));
    const next = host.findRosePass(at(0.2));
    // Both restarts are still on day 0, so the new run has the same dates as the closed one, and
    // only its higher id tells them apart.
    expect(next).toMatchObject({ from: 0, to: 5 });
    expect(next?.id).toBeGreaterThan(begun?.id ?? 0);
  });

  test.each([400, -400, 10])(
    'is found again after the server ran with a clock that was wrong by %i days',
    async (days) => {
      const host = await new Host().start(regular, at(0));
      const runs = host.book.shownNextOrLastRuns(at(0));
      await host.start(regular, at(days));
      // With the clock ahead, runs of day 0 can count as over. They are then marked as settled or,
      // if a later run of their type is stored, removed.
      await host.book.markSettledAndPrune(host.book.runsToSettle(at(days)));
      expect(host.findRosePass(at(0))).not.toEqual(host.findRosePass(at(days)));
      await host.start(regular, at(0.1));
      // A run that was marked meanwhile also has `isSettled`, which `toMatchObject` lets pass. A
      // removed one has to come from the calendar again with the same id.
      expect(host.book.shownNextOrLastRuns(at(0.1))).toMatchObject(runs);
    },
  );

  test("doesn't block other runs if it began while the clock was ahead", async () => {
    const host = await new Host().start(events(0, 'rose'), at(400));
    const wrong = host.findRosePass(at(400));
    await host.start(events(0, 'rose'), at(0));
    const now = host.findRosePass(at(0));
    expect(now).toMatchObject({ from: 0, to: 5 });
    expect(now?.id).not.toBe(wrong?.id);
    // This is 2.6 hours before day 0 begins. The run is less than a day ahead, so the book still
    // knows it, but doesn't show it yet.
    await host.updateAt(at(-0.4));
    expect([host.findRosePass(at(-0.4)), host.findRosePass(at(0))]).toEqual([null, now]);
  });
});

// A pass opened on day -3 ends on day 2, which leaves three days of the calendar's run from day 0
// to 5, so that run begins late. Opened on day -2, it ends on day 3 and leaves only two, and the
// next run is expected on day 28.
test.each([
  ['rose', -3, 'late', { from: 2, days: 3 }],
  ['rose', -2, 'at its next turn', { from: 28, days: 5 }],
  ['cards', -10, 'at its next turn', { from: 28, days: 27 }],
] as const)(
  "while the %s run from day %i is still open, the calendar's own run begins %s",
  async (name, opened, _, expected) => {
    const { type } = schedules[name];
    const host = await new Host().start(events(opened, name), at(opened));
    const first = host.book.shownRun(type, at(opened));
    let day = opened;
    const isOn = () => host.book.shownRun(type, at(day))?.activityId === first?.activityId;
    // `day` increases only after the book was updated for the next day, so `isOn` asks about a
    // time that the book has seen.
    for (await host.start(regular, at(day)); isOn(); day++) await host.updateAt(at(day + 1));
    const next = host.book.shownNextOrLastRuns(at(day)).find((run) => run.type === type);
    expect({ from: dayOf(next?.startTime ?? 0), days: next?.days }).toEqual(expected);
  },
);

test('a store that lacks a run, such as a restored backup, gives it the same id again', async () => {
  const [host, restored] = [new Host(), new Host()];
  await host.start(regular, at(0));
  await restored.start(regular, at(3));
  // The second host has nothing stored and first starts on day 3, so the id and dates can't depend
  // on when a server first saw the run.
  expect(restored.findRosePass(at(3))).toEqual(host.findRosePass(at(3)));
});

test('the list of stored runs stays short over the years', async () => {
  const values = new Map<string, Uint8Array>();
  const book = new RunBook(new Store(new MemoryDatabase(values)), regular);
  for (let day = 0; day < 800; day++) {
    expect(await book.updateIfNewDay(at(day))).toBe(true);
    expect(await book.updateIfNewDay(at(day) + 60)).toBe(false);
    await book.markSettledAndPrune(book.runsToSettle(at(day)));
  }
  // Adds up the bytes of all stored values. Without the daily pruning, the list would grow with
  // every cycle, of which 800 days have more than 28.
  const size = [...values.values()].reduce((sum, { length }) => sum + length, 0);
  expect(size).toBeLessThan(10_000);
  expect(new Set(book.shownNextOrLastRuns(at(800)).map(({ type }) => type)).size).toBe(
    Object.keys(schedules).length,
  );
});
