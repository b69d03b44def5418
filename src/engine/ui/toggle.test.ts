/*
 * Drives toggles, tab groups and switches with simulated fingers, and compares the player's taps
 * with values set by code. The tests share one screen and don't remove their nodes, so each puts
 * its nodes at a place of its own.
 */
import { beforeAll, expect, it } from 'vitest';
import { Finger } from '../host/node/finger';
import { openScreen, type Screen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { Button } from './button';
import { Toggle, ToggleGroup } from './toggle';

let screen: Screen;
let finger: Finger;

beforeAll(async () => {
  screen = await openScreen();
  ({ finger } = screen);
});

it('reports what the player has chosen, but nothing that code sets', () => {
  const tabs = new Node('tabs').setPosition(100, 500);
  const group = tabs.addComponent(ToggleGroup);
  const marks = [0, 1, 2].map((index) => {
    const node = new Node(`tab${index}`).setSize(100, 100).setPosition(index * 150, 0);
    const mark = new Node('mark');
    node.addChild(mark).addComponent(Toggle).checkMark = mark;
    node.parent = tabs;
    return mark;
  });
  tabs.parent = stage.root;
  const heard: unknown[] = [];
  group.onSelect = (index) => heard.push(index);
  group.toggles[1]!.onToggle = (checked) => heard.push(checked);

  group.selectedIndex = 1;
  expect([heard, marks.map((mark) => mark.active)]).toEqual([[], [false, true, false]]);
  // This tab is already checked and `allowNone` is false, so the tap changes nothing. The tap on
  // the next tab first unchecks this one, which adds `false`, and then reports index 2.
  finger.tap('tab1');
  finger.tap('tab2');
  expect([heard, group.selectedIndex]).toEqual([[false, 2], 2]);
  expect(marks.map((mark) => mark.active)).toEqual([false, false, true]);
});

it('ignores a thumb that was already holding a button when the other thumb chose a tab', () => {
  const tabs = new Node('tabs').setPosition(100, 700);
  tabs.addComponent(ToggleGroup);
  const tab = new Node('other_tab').setSize(100, 100);
  tab.addComponent(Toggle);
  const row = new Node('row').setSize(100, 100).setPosition(400, 900);
  let clicks = 0;
  row.addComponent(Button).onTouchEnd = () => clicks++;
  stage.root.addChild(tabs.addChild(tab)).addChild(row);

  // The tap on the tab cancels all touches, so the later release of this finger must not count as
  // a click.
  const other = new Finger(screen, 2).press('row');
  finger.tap('other_tab');
  other.release();
  expect(clicks).toBe(0);
  screen.wait(1);
  other.tap('row');
  expect(clicks).toBe(1);
});

it('slides the knob of a switch after a tap, but moves it at once if code sets the value', () => {
  const node = new Node('switch').setSize(96, 88).setPosition(300, 300);
  const knob = new Node('knob').setPosition(22, 0);
  stage.root.addChild(node).addChild(knob);
  const toggle = node.addComponent(Toggle);
  toggle.knob = knob;
  // A listener may set the same value again.
  toggle.onToggle = (checked) => {
    // Does nothing, because the value is stored before the listener is called. Showing the state
    // again would stop the slide and put the knob at its end.
    toggle.checked = checked;
  };
  // The knob's first x of 22 sets its reach, and an unchecked toggle puts it at −22.
  expect(knob.x).toBe(-22);
  toggle.checked = true;
  expect(knob.x).toBe(22);
  finger.tap(node);
  screen.wait(0.05);
  expect(Math.abs(knob.x)).toBeLessThan(21);
  screen.wait(0.2);
  expect(knob.x).toBe(-22);
});
