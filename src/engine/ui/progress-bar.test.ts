/*
 * Checks that tweening `progress` alone moves the bar, with no other call to refresh it, and that
 * values beyond 1 count as 1.
 */
import { expect, it } from 'vitest';
import { tween } from '../motion/tween';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { ProgressBar } from './progress-bar';

it('grows from a round cap to its full length, and is hidden at 0', () => {
  const node = new Node('progress');
  const bar = new Node('bar').setSize(300, 30);
  const progress = node.addChild(bar).addComponent(ProgressBar);
  node.parent = stage.root;
  expect(bar.active).toBe(false);
  tween(progress).to(0.2, { progress: 1 }).start();
  clock.runFrame(0.1);
  // Half the time gives the cap of 30 plus half of the other 270, so 165.
  expect([bar.active, bar.width]).toEqual([true, 165]);
  clock.runFrame(0.1);
  expect(bar.width).toBe(300);
  for (const [value, width] of [
    [0.001, 30.27],
    [7, 300],
  ] as const) {
    progress.progress = value;
    expect(bar.width).toBeCloseTo(width, 5);
  }
});
