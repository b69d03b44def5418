/*
 * Checks that two parts of the page view agree: a path that controls reports can be passed to
 * reach, and leads to the same point.
 */
import { expect, test } from 'vitest';
import { Button, Node, stage } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { createPageView } from './page-view';

// The path starts at the panel, because the name of the stage's root is left out.
test('a control can be found by the path that `controls` reports', async () => {
  const screen = await openScreen();
  const panel = new Node('panel');
  const button = new Node('close_btn');
  button.setSize(100, 50);
  button.addComponent(Button);
  panel.addChild(button);
  stage.root.addChild(panel);
  screen.wait(1);
  const canvas = { getBoundingClientRect: () => ({ left: 0, top: 0 }) };
  const page = createPageView(canvas as HTMLCanvasElement);
  const [control] = page.controls();
  expect(control?.path).toBe('panel/close_btn');
  expect(page.reach('panel/close_btn')).toEqual({ x: control?.x, y: control?.y });
});
