import { beforeAll, expect, it } from 'vitest';
import type { Finger } from '../host/node/finger';
import { openScreen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { Toggle, ToggleGroup } from './toggle';

let finger: Finger;

beforeAll(async () => {
  ({ finger } = await openScreen());
});

it('tells what the player chose, and nothing that code sets', () => {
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
  finger.tap('tab1');
  finger.tap('tab2');
  expect([heard, group.selectedIndex]).toEqual([[false, 2], 2]);
  expect(marks.map((mark) => mark.active)).toEqual([false, false, true]);
});
