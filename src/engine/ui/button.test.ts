/*
 * Checks when a press on a button becomes a click, a fail or nothing, and how the button's size
 * follows it. The callbacks write into `heard`, and `screen.wait` moves the clock on which click
 * gaps and tweens depend.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest';
import { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { tween } from '../motion/tween';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { Button } from './button';
import { uiSound } from './ui-sound';

let screen: Screen;
let finger: Finger;
let node: Node;
let button: Button;
const heard: string[] = [];
const takeHeard = (): string[] => heard.splice(0);

beforeAll(async () => {
  screen = await openScreen();
});

beforeEach(() => {
  stage.root.destroyAllChildren();
  finger = screen.finger;
  uiSound.play = () => {};
  node = new Node('ok_btn').setSize(200, 100).setPosition(375, 500);
  button = node.addComponent(Button);
  node.parent = stage.root;
  button.onTouchEnd = () => heard.push('click');
  button.onTouchFail = () => heard.push('fail');
  // Separates this test's taps from those of the test before, since the clock and the memory of
  // stray taps are shared.
  screen.wait(1);
  takeHeard();
});

it('clicks with its sound when the finger is lifted over it, but not twice within 0.2 s', () => {
  uiSound.play = (name) => heard.push(name);
  node.on('clicked', () => heard.push('clicked'));
  finger.tap('ok_btn');
  finger.tap('ok_btn');
  expect(takeHeard()).toEqual(['button', 'click', 'clicked']);
  screen.wait(0.2);
  // The button spans 275 to 475. A lift at 480 still counts as over it, one at 525 doesn't.
  finger.press(node).moveBy(105, 0).release();
  expect(takeHeard()).toEqual(['button', 'click', 'clicked']);
  finger.press(node).moveBy(150, 0).release();
  expect(takeHeard()).toEqual(['fail']);
});

it('ignores the second of two taps if another button has appeared under it', () => {
  const other = new Node('price').setSize(200, 100).setPosition(405, 500);
  other.addComponent(Button).onTouchEnd = () => heard.push('bought');
  button.onTouchEnd = () => void stage.root.addChild(other);
  const point = { x: 375, y: 500 };
  finger.tap(point);
  // Longer than `clickGap`, and the new button has no click of its own yet, so only the stray tap
  // check can refuse the next tap.
  screen.wait(0.3);
  finger.tap(point);
  expect(takeHeard()).toEqual([]);
  finger.tap({ x: 425, y: 500 });
  expect(takeHeard()).toEqual(['bought']);
  screen.wait(0.4);
  finger.tap(point);
  expect(takeHeard()).toEqual(['bought']);
});

it('can end the press without a click when the finger drags', () => {
  button.cancelOnDrag = true;
  // The larger axis counts, not the diagonal of about 14, and exactly 10 is still within the
  // limit.
  finger.press(node).moveBy(10, 10).release();
  expect(takeHeard()).toEqual(['click']);
  screen.wait(0.2);
  // Moving back doesn't revive the press, because the finger was already removed from it.
  finger.press(node).moveBy(11, 0).moveBy(-11, 0).release();
  expect(takeHeard()).toEqual(['fail']);
});

it('accepts a tap while the hand that holds the phone rests on it', () => {
  const hand = new Finger(screen, 2);
  hand.press(node);
  finger.tap(node);
  hand.release();
  expect(takeHeard()).toEqual(['click']);
});

it('keeps clicking while two thumbs tap in turn, although one of them always touches it', () => {
  button.clickGap = 0;
  const thumbs = [finger, new Finger(screen, 2)] as const;
  thumbs[0].press(node);
  // A lift clears both thumbs, so the next lift belongs to no press. Beats 1, 3, 5 and 7 click,
  // and the last lift makes five. It comes 0.18 s after beat 7, which the usual gap of 0.2 would
  // refuse.
  for (let beat = 1; beat < 9; beat++) {
    thumbs[beat % 2]?.press(node);
    screen.wait(0.02);
    thumbs[(beat + 1) % 2]?.release();
    screen.wait(0.08);
  }
  thumbs[0].release();
  expect(takeHeard()).toHaveLength(5);
});

it('shrinks together with its followers, and keeps a size that other code sets meanwhile', () => {
  const icon = new Node('icon').setScale(1, 0.5);
  icon.parent = stage.root;
  button.followers = [icon];
  button.pressedScale = 0.9;
  finger.press(node);
  screen.wait(0.1);
  expect([node.scaleX, icon.scaleX, icon.scaleY]).toEqual([0.9, 0.9, 0.45]);
  finger.release();
  screen.wait(0.2);
  expect([node.scaleX, icon.scaleY]).toEqual([1, 0.5]);

  tween(node).to(0.3, { scaleX: 2, scaleY: 2 }).start();
  screen.wait(0.15);
  // Taps halfway through the tween: the squeeze must neither stop it nor restore an outdated
  // scale.
  finger.tap(node);
  screen.wait(0.5);
  expect([node.scaleX, node.scaleY]).toEqual([2, 2]);

  // Only one scale changes, as when a card turns over.
  tween(node).to(0.3, { scaleX: 1 }).start();
  finger.tap(node);
  screen.wait(0.5);
  expect([node.scaleX, node.scaleY]).toEqual([1, 2]);
});

it.each<[string, () => void]>([
  ['not interactable', () => (button.interactable = false)],
  ['disabled', () => (button.enabled = false)],
  ['hidden', () => (node.active = false)],
  ['destroyed', () => node.destroy()],
])('ends its press when it becomes %s under the finger', (_name, change) => {
  finger.press(node);
  screen.wait(0.1);
  change();
  finger.release();
  screen.wait(0.2);
  expect(takeHeard()).toEqual(['fail']);
  expect(node.scaleX).toBe(1);
  // Taps a point instead of the node, which may be destroyed by now.
  finger.tap({ x: 375, y: 500 });
  expect(takeHeard()).toEqual([]);
});
