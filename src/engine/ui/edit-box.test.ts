/*
 * Follows an edit box from the tap that opens the host's text field, through typing, to closing by
 * the player or by a covering window.
 */
import { expect, it } from 'vitest';
import { Label } from '../draw/text/label';
import { openScreen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { EditBox } from './edit-box';
import { TouchBlocker } from './touch-blocker';

it('opens a text field at its place, and shows what the player has written', async () => {
  const screen = await openScreen({ width: 375, height: 812 });
  const node = new Node('box').setSize(400, 80).setPosition(375, 1000);
  // `addChild` returns the node it was called on, so `children[0]` is the label, and the `EditBox`
  // below lands on `node`.
  const label = node.addChild(new Node('label')).children[0]!.addComponent(Label);
  const hint = new Node('hint');
  const box = node.addChild(hint).addComponent(EditBox);
  box.placeholder = hint;
  box.maxLength = 4;
  node.parent = stage.root;
  const heard: string[] = [];
  node
    .on('text-changed', (text) => heard.push(text))
    .on('text-entered', (text) => heard.push(text));

  screen.finger.tap(node);
  const entry = screen.host.textEntry!;
  // At half scale the centre (375, 1000) is 187.5 from the left and 500 above the bottom: 812 -
  // 500 - 20 = 292.
  expect(entry.area).toEqual({ x: 87.5, y: 292, width: 200, height: 40 });
  // The keyboard makes the screen smaller.
  screen.host.resize(375, 600);
  screen.wait(0.1);
  expect(entry.area).toEqual({ x: 87.5, y: 80, width: 200, height: 40 });
  entry.onChange('桂花巷子口');
  expect([label.string, hint.active]).toEqual(['', false]);
  entry.onClose();
  expect([label.string, box.text, heard]).toEqual([
    '桂花巷子',
    '桂花巷子',
    ['桂花巷子', '桂花巷子'],
  ]);
  // Setting the text from code brings the hint back but emits no event.
  box.text = '';
  expect([hint.active, heard.length]).toEqual([true, 2]);

  screen.finger.tap(node);
  screen.host.textEntry?.onChange('桂花');
  screen.wait(0.1);
  expect(screen.host.textEntry).not.toBeNull();
  // Centred on the root's corner, it reaches 750 across and 1500 up, and so covers the box.
  new Node('window').setSize(1500, 3000).addComponent(TouchBlocker).node.parent = stage.root;
  screen.wait(0.1);
  expect([screen.host.textEntry, label.string]).toEqual([null, '桂花']);
});
