/*
 * Lets the snow run on an opened screen for two equal spans and checks that flakes keep falling
 * while the number of nodes levels off.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Frame, Node, Sprite, stage } from '../engine';
import { openScreen, type Screen } from '../engine/host/node/open-screen';
import { SnowVfx } from './snow-vfx';

let screen: Screen;
beforeAll(async () => {
  screen = await openScreen();
});
afterAll(() => stage.destroyRenderer());

test('snow falls without end and reuses its flakes', () => {
  const sky = new Node('sky');
  stage.root.addChild(sky);
  const snow = sky.addComponent(SnowVfx);
  const frames = [{ name: 'a' }, { name: 'b' }] as unknown as Frame[];
  snow.spriteFrames = frames;
  const falling = () => sky.children.filter(({ active }) => active).length;
  screen.wait(60);
  // Without reuse, the second wait would roughly double this count.
  const made = sky.children.length;
  screen.wait(60);
  expect([falling() > 3, sky.children.length < made * 1.5]).toEqual([true, true]);
  const looks = new Set(sky.children.map((flake) => flake.component(Sprite).frame));
  // Both frames must have been picked, and no flake may lack one.
  expect(looks).toEqual(new Set(frames));
});
