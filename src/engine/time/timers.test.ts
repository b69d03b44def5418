import { beforeEach, describe, expect, it, vi } from 'vitest';
import { faults } from '../base/errors';
import { Clock } from './clock';
import { Timers } from './timers';

let clock: Clock;
let timers: Timers;
let calls: string[];

const log = (name: string) => () => {
  calls.push(`${name}@${clock.time.toFixed(1)}`);
};
const wait = (seconds: number, frames = 10): void => {
  for (let i = 0; i < Math.round(seconds * frames); i++) clock.runFrame(1 / frames);
};

beforeEach(() => {
  clock = new Clock();
  timers = new Timers(clock);
  calls = [];
});

describe('timers', () => {
  it.each([
    ['delay', () => timers.delay(0.3, log('a')), ['a@0.3']],
    ['delay of nothing', () => timers.delay(0, log('a')), ['a@0.1']],
    ['next frame', () => timers.nextFrame(log('a')), ['a@0.1']],
    ['loop', () => timers.loop(0, 0.4, log('a')), ['a@0.1', 'a@0.4', 'a@0.8']],
    ['loop of every frame', () => timers.loop(0.8, 0, log('a')), ['a@0.8', 'a@0.9', 'a@1.0']],
    [
      'loop until its condition holds',
      () => timers.loopUntil(0.2, 0.3, log('a'), () => calls.length === 2),
      ['a@0.2', 'a@0.5'],
    ],
    ['condition that holds before', () => timers.loopUntil(0, 0, log('a'), () => true), ['a@0.1']],
  ])('%s', (_name, start, expected) => {
    expect(start()).toBeGreaterThan(0);
    expect(calls).toEqual([]);
    wait(1);
    expect(calls).toEqual(expected);
  });

  it('makes calls in the order in which they were added, and those that a call adds in a later frame', () => {
    timers.delay(0.2, log('first'));
    timers.delay(0.1, log('early'));
    timers.delay(0.2, () => timers.nextFrame(log('next')));
    timers.delay(0.2, log('last'));
    wait(0.4);
    expect(calls).toEqual(['early@0.1', 'first@0.2', 'last@0.2', 'next@0.3']);
  });

  it('makes a call for the next frame only after promises that a touch has resolved', () => {
    clock.on('input', () => clock.time < 0.2 && timers.nextFrame(log('next')));
    wait(0.4);
    expect(calls).toEqual(['next@0.2']);
  });

  it('keeps a loop in step with its start, and makes only one call for a long frame', () => {
    timers.loop(1, 1, log('a'));
    for (const delta of [0.9, 0.2, 3.1, 0.7, 0.1]) clock.runFrame(delta);
    expect(calls).toEqual(['a@1.1', 'a@4.2', 'a@5.0']);
  });

  it("can cancel a timer during its own call or another one, and ignores handles that aren't valid", () => {
    const own = timers.loop(0, 0, () => {
      calls.push('own');
      if (calls.length === 3) timers.cancel(own);
    });
    timers.delay(0.5, () => timers.cancel(victim));
    const victim = timers.delay(0.5, log('victim'));
    wait(1);
    for (const handle of [own, victim, 0, -1, 999, undefined, null]) timers.cancel(handle);
    expect(calls).toEqual(['own', 'own', 'own']);
  });

  it('continues after a call that throws', async () => {
    const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
    timers.delay(0.2, () => {
      throw new Error('oops');
    });
    const slept = timers.sleep(0.2).then(log('awake'));
    wait(0.2);
    await slept;
    expect(calls).toEqual(['awake@0.2']);
    expect(report).toHaveBeenCalledOnce();
    report.mockRestore();
  });
});
