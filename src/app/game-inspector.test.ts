import { expect, onTestFinished, test } from 'vitest';
import { Button, Node, stage, strayTaps } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { createGameInspector } from './game-inspector';

async function openPanel() {
  const screen = await openScreen();
  const panel = new Node('panel');
  const node = new Node('close_btn');
  node.setSize(100, 50);
  const button = node.addComponent(Button);
  panel.addChild(node);
  stage.root.addChild(panel);
  onTestFinished(() => panel.destroy());
  screen.wait(1);
  const canvas = { getBoundingClientRect: () => ({ left: 0, top: 0 }) };
  return { screen, panel, button, page: createGameInspector(canvas as HTMLCanvasElement) };
}

test('a control can be found by the path that `controls` reports', async () => {
  const { page } = await openPanel();
  const [control] = page.controls();
  expect(control?.path).toBe('panel/close_btn');
  expect(page.reach('panel/close_btn')).toEqual({ x: control?.x, y: control?.y });
});

test('`reach` finds a button that costs something only when the game would accept a tap on it', async () => {
  const { screen, panel, button, page } = await openPanel();
  strayTaps.noteSurprise(panel, true);
  screen.wait(0.5);
  expect(page.reach('close_btn')).not.toBeNull();
  button.deliberate = true;
  expect(page.reach('close_btn')).toBeNull();
  screen.wait(0.5);
  expect(page.reach('close_btn')).not.toBeNull();
});
