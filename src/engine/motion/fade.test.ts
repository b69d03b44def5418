import { expect, it } from 'vitest';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { isTouchable } from '../touch/hit-test';
import { fade, fadeOutAndDestroy } from './fade';

it('ends although it is asked for in every frame, turns back half-way, and wakes nothing that others hid', () => {
  const node = new Node('bubble');
  stage.root.addChild(node);
  clock.step(0.02);
  const run = (isShown: boolean, frames: number) => {
    for (let frame = 0; frame < frames; frame++) {
      fade(node, isShown);
      clock.step(0.02);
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
  clock.step(0.3);
  expect(node.active).toBe(false);
});

it('never shows what is made in this frame and not wanted', () => {
  clock.step(0.02);
  const mark = new Node('mark');
  stage.root.addChild(mark);
  fade(mark, false);
  expect(mark.active).toBe(false);
});

it('never shows what came between two frames and is not wanted as it starts', () => {
  clock.step(0.02);
  const mark = new Node('mark');
  stage.root.addChild(mark);
  clock.once('update', () => fade(mark, false));
  clock.step(0.02);
  expect(mark.active).toBe(false);
});

it('changes at once what opens together with its place', () => {
  const window = new Node('window');
  const mark = new Node('mark');
  window.addChild(mark);
  stage.root.addChild(window);
  fade(mark, false);
  expect(mark.active).toBe(false);
  clock.step(0.02);
  fade(mark, true);
  clock.step(0.02);
  expect(mark.opacity).toBeLessThan(100);
  window.active = false;
  window.active = true;
  fade(mark, true);
  expect(mark.opacity).toBe(255);
});

it('changes at once where its place has faded for a moment, and is not seen again as that comes back', () => {
  const [page, mark] = [new Node('page'), new Node('mark')];
  page.addChild(mark);
  stage.root.addChild(page);
  clock.step(0.02);
  page.opacity = 0;
  fade(mark, false);
  expect(mark.active).toBe(false);
  fade(mark, true);
  expect(mark.opacity).toBe(255);
});

it('is out of reach for a second tap as soon as it begins to go', async () => {
  const button = new Node('buy');
  stage.root.addChild(button);
  clock.step(0.02);
  fade(button, false);
  expect(isTouchable(button)).toBe(false);
  fade(button, true);
  await Promise.resolve();
  expect(isTouchable(button)).toBe(true);
});

it('destroys what fades away, at once where nobody sees it', () => {
  const place = new Node('place');
  const seen = new Node('seen');
  const unseen = new Node('unseen');
  stage.root.addChild(place);
  place.addChild(seen);
  clock.step(0.02);
  fadeOutAndDestroy(seen);
  clock.step(0.02);
  expect(seen.isValid).toBe(true);
  clock.step(0.2);
  expect(seen.isValid).toBe(false);
  place.active = false;
  place.addChild(unseen);
  fadeOutAndDestroy(unseen);
  expect(unseen.isValid).toBe(false);
});
