/*
 * Plays both cases in which the button must wait, using real nodes and a fake host button that
 * records each show and hide in one list. The list is the whole evidence: it grows only when the
 * visible state changes, so its length shows as much as its values. Time moves only through
 * `wait`, which lets the repeating check of `keepOver` run.
 */
import { expect, it } from 'vitest';
import { Button, Node, stage, strayTaps } from '../../../engine';
import { openScreen } from '../../../engine/host/node/open-screen';
import { OverlayButton } from './overlay-button';

it('appears only when the player no longer taps on a window that closed there, and has had time to see the place', async () => {
  const { finger, wait } = await openScreen();
  const place = new Node('place').setSize(320, 88).setPosition(375, 500);
  const window = new Node('window').setSize(300, 100).setPosition(375, 450);
  for (const node of [place, window]) stage.root.addChild(node);
  place.active = false;
  window.addComponent(Button).onTouchEnd = () => {
    window.active = false;
    place.active = true;
  };

  const shown: boolean[] = [];
  const set = (isShown: boolean) => () => void shown.push(isShown);
  const button = { style: {}, show: set(true), hide: set(false), destroy() {}, onTap() {} };
  // The constructor hides the button, which records the first `false`. The check that `keepOver`
  // makes at once adds nothing, because a repeated state isn't passed on.
  const laid = new OverlayButton(button as never, () => ({ left: 0, top: 0, width: 1, height: 1 }));
  laid.keepOver(place);
  expect(shown).toEqual([false]);

  wait(1);
  finger.tap(window);
  wait(0.3);
  expect(shown).toEqual([false]);
  wait(0.4);
  expect(shown).toEqual([false, true]);

  // The button must be hidden first, since stray taps are considered only while it isn't shown.
  laid.hide();
  strayTaps.noteSurprise(place, true);
  laid.keepOver(place);
  wait(0.5);
  expect(shown).toEqual([false, true, false]);
  wait(0.5);
  expect(shown.pop()).toBe(true);
  laid.destroy();
});
