/*
 * Checks when a new frame on a sprite fades and when it appears at once. The sprites stand on a
 * stage whose time moves on with `screen.wait`, and bare `Frame` objects with names serve as
 * pictures.
 */
import { expect, it } from 'vitest';
import { clock, Frame, Node, Sprite, stage } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { crossfadeFrame, setFrameAndFadeInIfLate } from './change-frame';

it('a crossfade keeps the old frame for a moment, but only if the player has seen it', async () => {
  const screen = await openScreen();
  const [rose, jade] = ['rose', 'jade'].map((name) =>
    Object.assign(Object.create(Frame.prototype), { name }),
  );
  const sprite = new Node('wall').setSize(40, 40).addComponent(Sprite);
  crossfadeFrame(sprite, rose);
  stage.root.addChild(sprite.node);
  // Nothing has been drawn since the sprite joined the stage, so jade replaces rose without a
  // fading copy.
  crossfadeFrame(sprite, jade);
  expect(sprite.node.children).toEqual([]);
  screen.wait(0.1);
  crossfadeFrame(sprite, rose);
  expect([sprite.frame, sprite.node.children.length]).toEqual([rose, 1]);
  screen.wait(0.3);
  expect(sprite.node.children).toEqual([]);
});

it("a first frame fades in unless it was already loaded, and the sprite's colour stays the same", async () => {
  const screen = await openScreen();
  const rose = Object.assign(Object.create(Frame.prototype), { name: 'rose' });
  const sprite = new Node('hat').setSize(40, 40).addComponent(Sprite);
  sprite.color = '#CCCCCC';
  stage.root.addChild(sprite.node);
  screen.wait(0.1);
  const asked = clock.drawSteps;
  screen.wait(1 / 60);
  // At most one draw step lies between request and arrival, so the frame counts as already loaded.
  setFrameAndFadeInIfLate(sprite, rose, asked);
  expect([sprite.frame, sprite.color]).toEqual([rose, '#CCCCCC']);
  // The second rose arrives 0.1 seconds into the first fade of 0.15, while the colour is still
  // partly transparent. The new fade must aim at the stored #CCCCCC, not at that passing value.
  for (const frame of [null, rose, null, rose]) {
    setFrameAndFadeInIfLate(sprite, frame);
    screen.wait(0.05);
  }
  expect(sprite.color).toMatch(/^#CCCCCC[1-9A-F]/i);
  screen.wait(0.3);
  expect(sprite.color.toUpperCase()).toMatch(/^#CCCCCC(FF)?$/);
});
