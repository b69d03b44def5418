/*
 * Moves one labelled node through the listed positions, lets a `Flicker` check after each step,
 * and compares its number of faults at the end. All cases share one stage.
 */
import { beforeAll, expect, test } from 'vitest';
import { Label, Node, stage } from '../../src/engine';
import { openScreen } from '../../src/engine/host/node/open-screen';
import { Flicker } from './flicker';

beforeAll(async () => {
  await openScreen();
});

/**
 * Each case lists the position of a node in each frame. Null means that the node is hidden in that
 * frame.
 */
test.each([
  ['is in another place for one frame', [0, 0, 300, 0], 1],
  ['disappears for one frame', [0, 0, null, 0], 1],
  ['appears and then jumps for one frame', [null, 0, 300, 0], 1],
  ['stops and then jumps for one frame', [-9, 0, 300, 1], 1],
  ['jumps back and forth', [0, 300, 0, 300], 1],
  ['moves, and disappears for one frame', [0, 300, null, 300], 1],
  ['falls like the fast curtain, and rises at once', [1000, 500, 110, 0, 110, 430], 0],
  ['moves and stays there', [0, 0, 300, 300], 0],
])('a node that %s (positions %j) has %i faults', (_, places, faults) => {
  const node = new Node('cloth');
  node.addComponent(Label).string = 'cloth';
  node.parent = stage.root;
  const flicker = new Flicker();
  for (const place of places) {
    // Compares with null, because 0 is a visible position.
    node.active = place !== null;
    // In 0, 300, null, 300, the hidden third frame gets y = 0.
    node.y = place ?? 0;
    flicker.checkFrame();
  }
  // Comes before the expectation, so that a failed case leaves no node on the shared stage.
  node.destroy();
  expect(flicker.faults.size).toBe(faults);
});
