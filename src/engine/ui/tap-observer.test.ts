/*
 * Checks with finger input that a TapObserver hears a tap although a TouchBlocker keeps the same
 * touch from the node beneath.
 */
import { expect, it } from 'vitest';
import { openScreen } from '../host/node/open-screen';
import { Node } from '../scene/node';
import { stage } from '../stage';
import { TapObserver } from './tap-observer';
import { TouchBlocker } from './touch-blocker';

it('sees a tap that another node takes, but no drag', async () => {
  const screen = await openScreen();
  const heard: string[] = [];
  const node = (name: string): Node => {
    const made = new Node(name).setSize(750, 750).setPosition(375, 375);
    made.parent = stage.root;
    return made;
  };
  node('beneath').on('touch-start', () => heard.push('beneath'));
  node('window').addComponent(TouchBlocker);
  const observer = node('observer').addComponent(TapObserver);
  observer.onTap = () => heard.push('tap');

  // The drag ends 81 units from its start, over the limit of 10, so it adds nothing to `heard`.
  screen.finger.tap({ x: 9, y: 9 }).drag({ x: 9, y: 9 }, { x: 90, y: 9 });
  expect(heard).toEqual(['tap']);
});
