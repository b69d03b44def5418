/*
 * Tests the basic services of the core: the registry of managers, events, timers, time formats,
 * random numbers, ids and the queue of operations. Each test creates the objects it needs, while
 * the stage, the host and the clock are shared, so `beforeEach` clears the stage and sets a new
 * host. Time passes only through `clock.runFrame` or a replaced `wallTime`, which makes the
 * expected seconds and ids independent of the real clock.
 */
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { clock, registered, setHost, stage } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { BaseManager } from './base-manager';
import { formatActivityButtonTime, formatTime, formatTimeWithoutUnit } from './durations';
import { Entry } from './entry';
import { EventManager } from './event-manager';
import { EventName } from './event-name';
import { GameUtils } from './game-utils';
import { Logger } from './logger';
import { RandomGenerator } from './random-generator';
import { SerialQueue } from './serial-queue';
import { TimerManager } from './timer-manager';

beforeEach(() => {
  stage.root.destroyAllChildren();
  setHost(new NodeHost());
  Logger.divert(() => {});
});

describe('Entry', () => {
  // The registered name differs from the class name on purpose here: the error message below
  // contains "TestBase", not "Base".
  @registered('TestBase')
  class Base extends BaseManager {}
  @registered('TestDerived')
  class Derived extends Base {
    seconds = 0;
    protected override onUpdate(delta: number): void {
      this.seconds += delta;
    }
  }

  it('finds only the exact class, and creates one instance of each', () => {
    const entry = stage.root.addComponent(Entry);
    for (const type of [Derived, Derived]) entry.getOrCreate(type);
    const derived = Entry.getManager(Derived);
    clock.runFrame(0.5);
    // One frame of half a second must count once. An instance that was updated twice would show 1.
    expect(derived?.seconds).toBe(0.5);
    // Derived extends Base and is running, but a search for Base must not return it.
    expect(Entry.getManager(Base)).toBeNull();
    expect(() => Entry.require(Base)).toThrow('TestBase is not running');
    entry.destroy();
    expect(Entry.getManager(Derived)).toBeNull();
  });
});

describe('EventManager', () => {
  it('a listener that is removed during an event is skipped, and a new one only gets the next event', () => {
    const events = new EventManager();
    const heard: string[] = [];
    const first = events.addListener(
      EventName.NEW_MERGE_ITEM,
      () => {
        heard.push('first');
        events.removeListener(EventName.NEW_MERGE_ITEM, first);
        // `third` is declared further down. That works because this listener first runs at
        // `dispatchEvent`, when `third` already has its value.
        events.removeListener(EventName.NEW_MERGE_ITEM, third);
        events.addListener(EventName.NEW_MERGE_ITEM, () => heard.push('late'), null);
      },
      null,
    );
    events.addListener(
      EventName.NEW_MERGE_ITEM,
      (what: string) => heard.push(`second ${what}`),
      null,
    );
    const third = events.addListener(EventName.NEW_MERGE_ITEM, () => heard.push('third'), null);
    events.dispatchEvent(EventName.NEW_MERGE_ITEM, 'now');
    expect(heard).toEqual(['first', 'second now']);
    // The handle 0 belongs to none of these listeners, so removing it must leave both remaining
    // ones in place.
    events.removeListener(EventName.NEW_MERGE_ITEM, 0);
    events.dispatchEvent(EventName.NEW_MERGE_ITEM, 'again');
    // Skips the two entries of the first event. 'late' comes last because it was added after the
    // second listener.
    expect(heard.slice(2)).toEqual(['second again', 'late']);
  });
});

it.each<[string, (timer: TimerManager, act: () => void, done: () => boolean) => number, number[]]>([
  ['nextFrameCall', (timer, act) => timer.nextFrameCall(act), [1]],
  ['loopCallWithoutDelay', (timer, act) => timer.loopCallWithoutDelay(3, act), [1, 3, 6, 9]],
  ['loopCallUntil', (timer, act, done) => timer.loopCallUntil(2, 3, act, done), [2, 5]],
  [
    'loopCallUntilWithDelay',
    (timer, act, done) => timer.loopCallUntilWithDelay(3, act, done),
    [3, 6],
  ],
])('TimerManager.%s calls its function in the right seconds', (_name, start, expected) => {
  const timer = new TimerManager();
  const calls: number[] = [];
  // The loop below raises this only after each frame, so a call in the first frame is noted as
  // second 1.
  let second = 1;
  // The last function ends the two `Until` loops after two calls. Without it, the loop that starts
  // at 2 would also call at 8, and the other at 9.
  const handle = start(
    timer,
    () => calls.push(second),
    () => calls.length === 2,
  );
  for (; second < 10; second++) clock.runFrame(1);
  // `loopCallWithoutDelay` has no condition that ends it, so it needs to be cancelled here.
  timer.cancel(handle);
  expect(calls).toEqual(expected);
});

it('formats durations as briefly as a button needs', () => {
  // A full day is still shown in hours, as 24. Days appear in the example of 25 hours. The arrow
  // functions keep `map` from passing its index as a second argument.
  expect([59, 3600, 86_400, 90_000].map((s) => formatTime(s))).toEqual([
    '0分',
    '1时0分',
    '24时0分',
    '1天1时',
  ]);
  // Unlike `formatTime`, this shows seconds below a minute, and changes to days at exactly 24
  // hours.
  expect([59, 60, 86_400].map((s) => formatActivityButtonTime(s))).toEqual([
    '59秒',
    '1分',
    '1天0时',
  ]);
  // One second less than 7 days. With `true` as the second argument, only one unit is shown and it
  // is rounded up, so the player sees 7 days instead of 6.
  const justBought = 7 * 86_400 - 1;
  expect([59, 3600, justBought].map((s) => formatActivityButtonTime(s, true))).toEqual([
    '59秒',
    '1时',
    '7天',
  ]);
  // Hours are left out below one hour, and may have more than two digits.
  expect([5, 3605, 360_000].map((s) => formatTimeWithoutUnit(s))).toEqual([
    '00:05',
    '01:00:05',
    '100:00:00',
  ]);
  expect([59, 3600, 360_000].map(GameUtils.formatSeconds)).toEqual([
    '00:59',
    '01:00:00',
    '100:00:00',
  ]);
});

it('continues a saved random sequence exactly', () => {
  const generator = new RandomGenerator(1);
  // Multiplying by 2 ** 31 turns the fractions into whole numbers without rounding, so they can be
  // compared exactly. The first one is the starting seed itself.
  const values = [1, 2, 3, 4].map(() => generator.random() * 2 ** 31);
  expect(values).toEqual([1, 1103527590, 377401575, 662824084]);
  // A generator that is created with this seed continues the sequence after its fourth value.
  expect(generator.seed).toBe(1147902781);
});

it.each([1_800_000_000_000, -28_800_000])(
  "creates ids in the expected format when the device's clock shows %i ms",
  (time) => {
    // The second time is negative: eight hours before 1970 in UTC. Ids must keep their length and
    // digits even then.
    const wallTime = vi.spyOn(clock, 'wallTime').mockReturnValue(time);
    onTestFinished(() => wallTime.mockRestore());
    // 32 hexadecimal digits without hyphens: 12 digits, a fixed 4, 3 digits, one from 8 to f, and
    // 15 more.
    expect(GameUtils.UUID()).toMatch(/^[0-9a-f]{12}4[0-9a-f]{3}[89a-f][0-9a-f]{15}$/);
  },
);

it('converts camel case to snake case', () => {
  // The capital at the start gets no underscore before it.
  expect(GameUtils.camelCaseToUnderScore('MainView')).toBe('main_view');
});

it('runs queued operations one at a time, and continues after a failure', async () => {
  const queue = new SerialQueue();
  const done: string[] = [];
  const operation = (name: string, fail = false) => ({
    name,
    run: async () => {
      done.push(`${name} begins`);
      await null;
      // The failure comes after 'a begins' is noted, so 'a ends' must be missing from the result.
      if (fail) throw new Error(name);
      done.push(`${name} ends`);
    },
  });
  queue.enqueue(operation('a', true));
  queue.enqueue(operation('b'));
  // `enqueue` must return before the first operation begins, even if the queue is empty.
  expect(done).toEqual([]);
  // Operations run in order, so when this one runs, both earlier ones are over. If the failure of
  // 'a' blocked the queue, this would never resolve.
  await new Promise((resolve) => queue.enqueue({ name: 'last', run: () => resolve(null) }));
  expect(done).toEqual(['a begins', 'b begins', 'b ends']);
});
