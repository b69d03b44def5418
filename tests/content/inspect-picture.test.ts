/*
 * Spoils one small node at a time on a stage of 750 by 1334 and compares the kinds of fault that
 * the inspection reports with the expected ones. Each row pairs these kinds with a function that
 * does the damage; the first row leaves the text intact and expects none. The host has to be set
 * and the stage opened before the fonts and texts load.
 */
import '../../src/engine/host/node/environment';
import { expect, test } from 'vitest';
import { Button, Label, Node, Sprite, setHost, stage } from '../../src/engine';
import { PictureHost } from '../../tools/picture/content';
import { inspectScreen } from '../../tools/picture/inspect';

const host = new PictureHost({ width: 750, height: 1334 });
setHost(host);
await stage.open();
await host.loadBundlesFontsAndTexts();

const write = (node: Node, settings: Partial<Label>) =>
  Object.assign(node.addComponent(Label), { string: '桂花小巷', ...settings });

test.each<[faults: string[], spoil: (node: Node) => unknown]>([
  [[], (node) => write(node, {})],
  [['raw text'], (node) => write(node, { string: 'gift_title' })],
  [['missing glyph'], (node) => write(node, { string: '𠀀' })],
  [
    ['cut text'],
    (node) => write(node, { overflow: 'shrink', smallestSize: 26 }).node.setSize(60, 40),
  ],
  [['tiny text'], (node) => write(node.setScale(0.5), {})],
  [['text off the screen'], (node) => write(node.setPosition(740, 600), {})],
  [['button without a handler'], (node) => node.addComponent(Button)],
  [
    ['button off the screen'],
    (node) =>
      node
        .setPosition(375, 1330)
        .on('clicked', () => {})
        .addComponent(Button),
  ],
  [['sprite without a frame'], (node) => node.addComponent(Sprite)],
  [
    ['sprite without a frame', 'text wider than its plate'],
    (node) => {
      node.addComponent(Sprite).type = 'sliced';
      node.addChild(write(new Node('text'), {}).node);
    },
  ],
])('the inspection of a picture finds %j', (expected, spoil) => {
  const node = new Node('part').setSize(60, 40).setPosition(375, 600);
  stage.root.addChild(node);
  spoil(node);
  const { faults } = inspectScreen([]);
  // All rows share one stage, so the node leaves it before the assertion. Otherwise the faults of
  // a failing row would show up in later ones.
  node.removeFromParent().destroy();
  expect(faults.map((fault) => fault.split(':')[0])).toEqual(expected);
});
