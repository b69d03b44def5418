/*
 * Drags and then taps a finger on a node that holds a reward icon, and counts how often the
 * reward's details open. Each case gives a function that prepares the node `place` and the
 * expected number of calls, 0 or 1. A disabled button counts as doing nothing, because its
 * `interactable` is false rather than missing.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Scope } from '../../core/port';
import { stubSlot } from '../../core/stub-port';
import {
  Button,
  type Component,
  Node,
  ScrollView,
  Sprite,
  stage,
  TouchBlocker,
} from '../../engine';
import { createTestFrame } from '../../engine/draw/test-colors';
import { Finger } from '../../engine/host/node/finger';
import { openScreen } from '../../engine/host/node/open-screen';
import { pbMsg } from '../../protocol/messages';
import { rewardDetails, rewardPictures } from './reward-define';
import { explainRewardsOnTap } from './reward-help';
import { setRewardPicture } from './reward-manager';

const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;

const has =
  (component: new () => Component, looks = {}) =>
  (place: Node) =>
    void Object.assign(place.addComponent(component), looks);

test.each([
  ['on a panel', has(TouchBlocker), 1],
  [
    'next to its background',
    (place: Node) => {
      const sheet = new Node('sheet').setSize(200, 200);
      sheet.addComponent(TouchBlocker);
      // Index 0 puts the sheet below the list. The touch hits the sheet, and the reward is found
      // in a sibling above it.
      place.addChild(sheet, 0);
    },
    1,
  ],
  ['in a list', has(ScrollView), 1],
  [
    'in a list that the tap stops',
    (place: Node) => {
      has(ScrollView)(place);
      place.on('capture-start', (finger) => void finger.claim());
    },
    0,
  ],
  ['on a disabled button', has(Button, { interactable: false }), 1],
  ['on a button', has(Button), 0],
  ['where any tap does something', (place: Node) => void place.on('touch-end', () => {}), 0],
  [
    'that is scrolled out of view',
    (place: Node) => {
      has(TouchBlocker)(place);
      // The list now clips every point, so the icon counts as invisible although its bounds
      // contain the tap.
      Object.assign(place.child('list'), { clip: () => false });
    },
    0,
  ],
])(
  'a tap on a reward %s explains the reward only if the tap does nothing else',
  async (_, lay, told) => {
    const screen = await openScreen();
    const scope = new Scope();
    // The listener sits on the shared stage root and would otherwise also handle the taps of later
    // cases.
    onTestFinished(() => scope.dispose());
    // True means that details were opened, so no tip with the reward's name follows.
    const tell = vi.fn(() => true);
    stubSlot(rewardDetails, { [type]: tell });
    stubSlot(rewardPictures, { [type]: async () => createTestFrame(['r']) });
    explainRewardsOnTap(scope);
    const [place, list, icon] = [new Node('place'), new Node('list'), new Node('icon')];
    stage.root.addChild(place);
    place.addChild(list);
    list.addChild(icon);
    for (const node of [place, icon]) node.setSize(100, 100);
    lay(place);
    const reward = pbMsg.RewardItem.create({ type, itemId: 'plant', amount: 1 });
    await setRewardPicture(icon.addComponent(Sprite), reward);

    const finger = new Finger(screen);
    // A drag is not a tap. If it explained the reward too, `tell` would have one call too many.
    finger.drag(place, { x: place.worldPosition.x + 30, y: place.worldPosition.y });
    screen.wait(1);
    finger.tap(place);
    expect(tell.mock.calls).toEqual(Array(told).fill([reward]));
    place.destroy();
  },
);
