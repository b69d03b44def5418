/*
 * Runs a countdown and a once-a-second callback against the game clock, which each test first sets
 * to 1000. The nodes are built by hand, so the harness gets a loader that rejects every prefab.
 */
import { expect, it, vi } from 'vitest';
import { Logger } from '../core/logger';
import { TickManager } from '../core/tick-manager';
import { clock as frames, Label, Node } from '../engine';
import { ChildView } from './child-view';
import { Clock } from './clock';
import { ViewHarness } from './view-harness';

it('a clock counts down in seconds of the game clock, then says that the time is over', async () => {
  Logger.divert(() => {});
  const harness = await ViewHarness.create(async () => Promise.reject(new Error('no prefabs')));
  TickManager.syncTimestamp(1000);
  const node = new Node('clock');
  const label = new Node('time_label').addComponent(Label);
  node.addChild(label.node).addChild(new Node('over_label'));
  const clock = new Clock();
  clock.bindNode(node);
  const seen = () => (label.node.active ? label.string : 'over');

  // The end is 1002. After 1.25 seconds the clock says 1001, so one second is left; after 2.5 it
  // says 1002, and the next check shows the other node.
  clock.setTimeOutByWhatTime(TickManager.timestamp + 2);
  const shown = [seen()];
  for (let second = 0; second < 2; second++) {
    harness.screen.wait(1.25);
    shown.push(seen());
  }
  expect(shown).toEqual(['2秒', '1秒', 'over']);

  clock.setTimeOutByWhatTime(TickManager.timestamp + 90);
  expect(seen()).toBe('1分');
  // The countdown compares timestamps instead of counting its own ticks, so the next check, due
  // within 0.2 seconds, notices the jump.
  TickManager.syncTimestamp(TickManager.timestamp + 3600);
  harness.screen.wait(0.25);
  expect(seen()).toBe('over');
  harness.destroy();
});

it('eachSecond skips no second, even if some frames take long', async () => {
  const harness = await ViewHarness.create(async () => Promise.reject(new Error('no prefabs')));
  TickManager.syncTimestamp(1000);
  class Part extends ChildView {}
  const part = new Part();
  part.bindNode(new Node('part'));
  const seen: number[] = [];
  part.eachSecond(() => seen.push(TickManager.timestamp));

  let now = 0;
  const steadyTime = vi.spyOn(frames, 'steadyTime').mockImplementation(() => now);
  for (let frame = 0; now < 20_000; frame++) {
    // Every fortieth frame takes 250 ms instead of 16.
    now += frame % 40 === 39 ? 250 : 16;
    frames.runFrameAt(now);
  }
  steadyTime.mockRestore();
  // An empty list would pass the comparison below, so the length is checked first.
  expect(seen.length).toBeGreaterThan(17);
  expect(seen).toEqual(seen.map((_, index) => 1001 + index));
  part.vm_destroy();
  harness.destroy();
});
