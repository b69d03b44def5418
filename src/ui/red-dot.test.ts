/*
 * Puts `RedDot` badges on a stage and checks when they show, when the manager stops counting them
 * and how they take turns to hop. The checks for `StoreFree` and `FreePower` are replaced by
 * lookups in the set `on`. The hop queue outlives a single test, so the stage is emptied before
 * each one.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest';
import { overrideSlot } from '../core/port';
import { Node, stage } from '../engine';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { RedDot } from './red-dot';
import { RedDotManager, RedDotType, redDots } from './red-dot-manager';

const { StoreFree, FreePower, Unclaimed, LITTLE_SHOP } = RedDotType;
let screen: Screen;
const on = new Set<RedDotType>();

beforeAll(async () => {
  screen = await openScreen();
  for (const type of [StoreFree, FreePower]) overrideSlot(redDots, { [type]: () => on.has(type) });
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  on.clear();
});

function dotOf(...types: RedDotType[]): RedDot {
  const dot = new Node('red_dot').setSize(24, 24).addComponent(RedDot);
  // `start` registers the dot under the types it has by then, so they are set before the node
  // joins the stage.
  dot.types = types;
  dot.node.parent = stage.root;
  screen.wait(0);
  return dot;
}

it('a red dot shows while something waits for any of its types, whichever type was refreshed', () => {
  on.add(StoreFree);
  const dots = [dotOf(StoreFree, FreePower), dotOf(Unclaimed), dotOf(LITTLE_SHOP)];
  const shown = () => dots.map((dot) => dot.isOn);
  expect(shown()).toEqual([true, true, false]);
  RedDotManager.sendRedDotRefresh([FreePower]);
  expect(shown()).toEqual([true, true, false]);
  on.clear();
  // `StoreFree` is what changed, but the first dot also has `FreePower`, so this refresh makes it
  // check both.
  RedDotManager.sendRedDotRefresh([FreePower]);
  expect(shown()).toEqual([false, true, false]);
  dots[1]?.clear();
  dots[2]?.add(Unclaimed);
  expect(shown()).toEqual([false, false, true]);
});

it("destroyed dots don't count any more, even if they were never on the screen", () => {
  const early = new Node('early').addComponent(RedDot);
  // Without a parent the dot doesn't start, so `add` has to register it.
  early.add(Unclaimed);
  const seen = dotOf(Unclaimed);
  expect(RedDotManager.getRedDotActive(Unclaimed, '1')).toBe(true);
  early.node.destroy();
  seen.node.destroy();
  RedDotManager.sendRedDotRefresh([Unclaimed]);
  expect(RedDotManager.getRedDotActive(Unclaimed)).toBe(false);
});

it('only one dot hops at a time, and it returns to its place if it is hidden meanwhile', () => {
  const dots = [dotOf(Unclaimed), dotOf(Unclaimed)];
  const moved = () => dots.map((dot) => dot.node.scaleY !== 1);
  screen.wait(0.3);
  expect(moved()).toEqual([true, false]);
  // A hop takes 0.4 + 0.3 + 0.2 + 0.2 + 0.15 + 0.8 = 2.05 seconds, so the second dot is now 0.3
  // seconds into its squat.
  screen.wait(2.05);
  expect(moved()).toEqual([false, true]);
  if (dots[1]) dots[1].node.active = false;
  expect(dots[1]?.node).toMatchObject({ scaleY: 1, y: 0 });
  screen.wait(0.3);
  expect(moved()).toEqual([true, false]);
});
