/*
 * Puts a failing hook, listener, timer or tween next to healthy ones, and checks that the failures
 * reach `faults.report` while the healthy ones carry on. The failing part is added first, so that
 * an escaping error would be noticed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { tween } from '../motion/tween';
import { Component } from '../scene/component';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { timers } from '../time/timers';
import { faults } from './errors';

// Destroys the nodes while `report` is still mocked, because hooks that throw during destruction
// are reported too.
afterEach(() => {
  stage.root.destroyAllChildren();
  vi.restoreAllMocks();
});

const fail = (): never => {
  throw new Error('broken');
};

class Broken extends Component {
  override onLoad = fail;
  override onEnable = fail;
  override start = fail;
  override onDisable = fail;
  override onDestroy = fail;
}

const stubborn = {
  get x() {
    return 0;
  },
  set x(_: number) {
    fail();
  },
};

// The listener fails twice: when the node becomes active on the stage and when it is destroyed.
// The tween would last 9 seconds, but its first error ends it, hence one report.
test.each<[string, failures: number, (node: Node) => void]>([
  ['hooks of a component', 5, (node) => node.attach(new Broken())],
  ['a listener', 2, (node) => node.on('active-changed', fail)],
  ['a timer', 1, () => timers.delay(0, fail)],
  ['what a tween moves', 1, () => tween(stubborn).to(9, { x: 1 }).start()],
])('an error in %s is reported and stops nothing else', (_, failures, add) => {
  const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
  const node = new Node('parent');
  add(node);
  const child = new Node();
  const heard = vi.fn();
  node.on('active-changed', heard).addChild(child);
  const moved = { x: 0 };

  stage.root.addChild(node);
  tween(moved).to(0.1, { x: 1 }).start();
  expect([child.activeInHierarchy, heard.mock.calls.length]).toEqual([true, 1]);
  // Nine frames make 0.15 seconds, enough for the healthy tween's 0.1.
  for (let frame = 0; frame < 9; frame++) clock.runFrame(1 / 60);
  expect(moved.x).toBe(1);
  node.destroy();
  expect([child.isValid, heard.mock.calls.length]).toEqual([false, 2]);
  expect(report.mock.calls.length).toBe(failures);
});
