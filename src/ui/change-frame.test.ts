import { expect, it } from 'vitest';
import { Frame, Node, Sprite, stage } from '../engine';
import { openScreen } from '../engine/host/node/open-screen';
import { changeFrame } from './change-frame';

it('leaves nothing of the last frame behind, and shows it only to who has seen it', async () => {
  const screen = await openScreen();
  const [rose, jade] = ['rose', 'jade'].map((name) =>
    Object.assign(Object.create(Frame.prototype), { name }),
  );
  const sprite = new Node('wall').setSize(40, 40).addComponent(Sprite);
  changeFrame(sprite, rose);
  stage.root.addChild(sprite.node);
  changeFrame(sprite, jade);
  expect(sprite.node.children).toEqual([]);
  screen.wait(0.1);
  changeFrame(sprite, rose);
  expect([sprite.frame, sprite.node.children.length]).toEqual([rose, 1]);
  screen.wait(0.3);
  expect(sprite.node.children).toEqual([]);
});
