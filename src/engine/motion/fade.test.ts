import { expect, it } from 'vitest';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { isTouchable } from '../touch/hit-test';
import { fade, fadeOutAndDestroy } from './fade';

it('completes a fade that is requested every frame, reverses it half-way, and leaves a node hidden that other code deactivated', () => {
  const node = new Node('bubble');
  stage.root.addChild(node);
  clock.runFrame(0.02);
  const run = (isShown: boolean, frames: number) => {
    for (let frame = 0; frame < frames; frame++) {
      fade(node, isShown);
      clock.runFrame(0.02);
    }
  };
  run(false, 4);
  const half = node.opacity;
  expect(half).toBeGreaterThan(50);
  expect(half).toBeLessThan(200);
  run(true, 1);
  expect(node.opacity).toBeGreaterThanOrEqual(half);
  run(true, 8);
  expect(node.opacity).toBe(255);
  run(false, 9);
  expect(node.active).toBe(false);

  run(true, 1);
  node.active = false;
  clock.runFrame(0.3);
  expect(node.active).toBe(false);
});

it('never shows a node that is created and hidden in the same frame', () => {
  clock.runFrame(0.02);
  const mark = new Node('mark');
  stage.root.addChild(mark);
  fade(mark, false);
  expect(mark.active).toBe(false);
});

it('never shows a node that is created between two frames and hidden at the start of the next one', () => {
  clock.runFrame(0.02);
  const mark = new Node('mark');
  stage.root.addChild(mark);
  clock.once('update', () => fade(mark, false));
  clock.runFrame(0.02);
  expect(mark.active).toBe(false);
});

it('shows a node without a fade if its window opens in the same frame', () => {
  const window = new Node('window');
  const mark = new Node('mark');
  window.addChild(mark);
  stage.root.addChild(window);
  fade(mark, false);
  expect(mark.active).toBe(false);
  clock.runFrame(0.02);
  fade(mark, true);
  clock.runFrame(0.02);
  expect(mark.opacity).toBeLessThan(100);
  window.active = false;
  window.active = true;
  fade(mark, true);
  expect(mark.opacity).toBe(255);
});

it('changes a node at once while the page around it is transparent', () => {
  const [page, mark] = [new Node('page'), new Node('mark')];
  page.addChild(mark);
  stage.root.addChild(page);
  clock.runFrame(0.02);
  page.opacity = 0;
  fade(mark, false);
  expect(mark.active).toBe(false);
  fade(mark, true);
  expect(mark.opacity).toBe(255);
});

it('keeps touches away from a node as soon as it begins to fade out', async () => {
  const button = new Node('buy');
  stage.root.addChild(button);
  clock.runFrame(0.02);
  fade(button, false);
  expect(isTouchable(button)).toBe(false);
  fade(button, true);
  await Promise.resolve();
  expect(isTouchable(button)).toBe(true);
});

it('destroys a node after it has faded out, or at once if nobody sees it', () => {
  const place = new Node('place');
  const seen = new Node('seen');
  const unseen = new Node('unseen');
  stage.root.addChild(place);
  place.addChild(seen);
  clock.runFrame(0.02);
  fadeOutAndDestroy(seen);
  clock.runFrame(0.02);
  expect(seen.isValid).toBe(true);
  clock.runFrame(0.2);
  expect(seen.isValid).toBe(false);
  place.active = false;
  place.addChild(unseen);
  fadeOutAndDestroy(unseen);
  expect(unseen.isValid).toBe(false);
});
