/*
 * Tests the buttons over the room and the drawer with simulated taps and waits on one shared
 * screen. `beforeAll` shows the main view once, so a test's changes carry over to the next one.
 * That is why tests close the drawer, restore the screen's size and put settings back. The last
 * test leaves the buttons hidden and the screen resized, so a test placed after it would start
 * from there.
 */
import '../../../tools/content/component-classes';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioManager } from '../../core/audio-manager';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { attachDuringTest, stubSlot } from '../../core/stub-port';
import { Button, Label, Node, stage } from '../../engine';
import { runUntil } from '../../engine/host/node/until';
import { playerFeature } from '../../player/feature';
import { DecorateViewController } from '../decorate/decorate-view-controller';
import { drawerLinks, drawerPorts, hostDrawnButtons } from '../drawer/ports';
import { mainScreenFeature } from '../main-screen-feature';
import { settings } from '../settings/settings';
import { ViewHarness } from '../view-harness';
import { MainViewController } from './main-view-controller';
import { mainPorts } from './ports';

let harness: ViewHarness;
let main: MainViewController;

beforeAll(async () => {
  Logger.divert(() => {});
  harness = await ViewHarness.create((path) =>
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  await AssetBundleInfoChecker.start();
  await harness.start(playerFeature, mainScreenFeature);
  main = harness.entry.getOrCreate(MainViewController);
  main.showView();
  // The view's prefab loads asynchronously, so `main.view` isn't usable right after `showView`.
  await runUntil(() => main.view?.isValid());
  harness.screen.wait(0.5);
});
// Lets movements end that the previous test has started, and keeps its last tap from counting as
// the first half of a double tap.
beforeEach(() => harness.screen.wait(0.5));
afterAll(() => harness.destroy());

/**
 * Returns the first match in the whole tree, including inactive nodes, so tests can also check
 * that something is hidden. It throws for an unknown name, so that a renamed node fails with a
 * clear message.
 */
const find = (name: string) => {
  for (const node of stage.root.walk()) if (node.name === name) return node;
  throw new Error(`There is no "${name}".`);
};
const outside = { x: 10, y: 500 };

it("a double tap on the record button starts one recording and doesn't end it", () => {
  const recorder = { start: vi.fn(), stopAndCheckLength: vi.fn(), share: vi.fn() };
  stubSlot(mainPorts, { recorder });
  const button = find('record_btn');
  // The view decides in `onInit` whether this button is visible, which was before the stub
  // recorder existed. So the test switches the button on itself.
  button.active = true;
  harness.screen.wait(0.5);
  harness.finger.tap(button);
  harness.screen.wait(0.2);
  harness.finger.tap(button);
  expect([recorder.start.mock.calls.length, main.isRecording]).toEqual([1, true]);
  button.active = false;
});

it('the drawer can be reversed while it moves, and tells each caller of hideView when it has closed', () => {
  const heard: string[] = [];
  harness.finger.tap('drawer_btn');
  harness.screen.wait(0.1);
  // This callback belongs to a closing that is reversed 0.1 seconds later. It must not be called
  // while the drawer is open again, but it isn't dropped either: it is heard at the next real
  // closing, before "closed".
  main.view?.drawer.hideView(() => heard.push('half open'));
  harness.screen.wait(0.1);
  main.openDrawer();
  harness.screen.wait(0.5);
  expect([find('drawer').active, heard]).toEqual([true, []]);

  harness.finger.tap('sound');
  expect(AudioManager.instance.isAudioOn).toBe(false);
  harness.finger.tap(outside);
  harness.screen.wait(0.5);
  // The drawer is already closed here, so the callback has to be called immediately, without
  // another wait.
  main.view?.drawer.hideView(() => heard.push('closed'));
  expect([find('drawer').active, heard]).toEqual([false, ['half open', 'closed']]);
});

it('of two quick taps next to the drawer, the first closes it and the second presses no button there', () => {
  const pressed = vi.fn();
  const button = new Node('entrance').setSize(90, 90);
  main.view?.node.addChild(button);
  // At the bottom of the view, the button gets a tap only if nothing above it takes the touch.
  button.siblingIndex = 0;
  button.worldPosition = outside;
  button.addComponent(Button).onTouchEnd = pressed;
  main.openDrawer();
  const pressedAfter = (seconds: number) => {
    harness.screen.wait(seconds);
    harness.finger.tap(outside);
    return pressed.mock.calls.length;
  };
  // The elements are evaluated from left to right, so `isOpen` is read between the two taps. The
  // first tap closes the drawer, and the second, 0.28 seconds later, must still not reach the
  // button. After another 0.5 seconds, a tap does.
  expect([pressedAfter(0.5), main.view?.drawer.isOpen, pressedAfter(0.28)]).toEqual([0, false, 0]);
  expect(pressedAfter(0.5)).toBe(1);
  button.destroy();
});

it("a double tap on the drawer's button opens the drawer and doesn't close it again", () => {
  // The taps go to a fixed point, as those of a finger would, whatever lies there once the drawer
  // has opened.
  const { x, y } = find('drawer_btn').worldPosition;
  // The second tap comes 0.25 seconds after the first and must be ignored. The third comes 0.5
  // seconds after the second and closes the drawer.
  for (const pause of [0.25, 0.5]) {
    harness.finger.tap({ x, y });
    harness.screen.wait(pause);
  }
  expect(main.view?.drawer.isOpen).toBe(true);
  harness.finger.tap({ x, y });
  expect(main.view?.drawer.isOpen).toBe(false);
});

it("if the phone is turned while the drawer opens, the mask still gets dark and the host's buttons find their places", () => {
  const placed: number[] = [];
  attachDuringTest(hostDrawnButtons, {
    show: ({ avatar }) => void placed.push(avatar.worldPosition.x),
    // Emptying the list here means that a single entry proves one placement since the buttons were
    // last hidden.
    hide: () => void placed.splice(0),
  });
  const { width, height } = stage.size;
  main.openDrawer();
  harness.screen.wait(0.1);
  harness.screen.host.resize(width * 1.2, height);
  harness.screen.wait(0.5);
  expect([find('drawer_view').child('mask').opacity, placed]).toEqual([
    153,
    [find('avatar').worldPosition.x],
  ]);
  harness.screen.host.resize(width, height);
  // There is no wait before this check: the buttons must have their new place as soon as the size
  // has changed.
  expect(placed).toEqual([find('avatar').worldPosition.x]);
  harness.finger.tap('drawer_close');
});

it('the drawer shows only available entries that a feature has linked, and hides exchange codes during a review', () => {
  const opened: string[] = [];
  const link = (name: string) => ({ open: () => void opened.push(name) });
  // All three entries are linked, but `notice` drops out because of its own `isShown`, and the
  // exchange code because of `isInReview`. Only "kefu" is left.
  const notice = { ...link('notice'), isShown: () => false };
  stubSlot(drawerLinks, { notice, kefu: link('kefu'), exchangeCode: link('code') });
  stubSlot(drawerPorts, { isInReview: () => true });
  main.openDrawer();
  harness.screen.wait(0.5);
  const shown = main.view?.drawer
    .getNodeWithName('content')
    ?.children.filter(({ active }) => active);
  expect(shown?.map(({ name }) => name)).toEqual(['kefu']);
  harness.finger.tap('kefu');
  expect([opened, main.view?.drawer.isOpen]).toEqual([['kefu'], true]);
  harness.finger.tap('drawer_close');
  expect(main.view?.drawer.isOpen).toBe(false);
});

it("a tap on the player's id shows whether the phone has copied it", async () => {
  main.openDrawer();
  harness.screen.wait(0.5);
  for (const [isCopied, told] of [
    [false, 'login_not_copied'],
    [true, 'login_copied'],
  ] as const) {
    stubSlot(drawerPorts, { copyText: async () => isCopied });
    harness.finger.tap('copy_btn');
    // The text appears only after the promise of `copyText` has resolved. The check below that it
    // has vanished also matters for the second round, which would otherwise find the old text
    // still active.
    await runUntil(() => find('copied').active);
    expect(find('copied').getComponent(Label)?.string).toBe(told);
    harness.screen.wait(2);
    expect(find('copied').active).toBe(false);
  }
  harness.finger.tap('drawer_close');
});

it("in the drawer, a tap on the avatar opens the decorations, and a tap on a setting's icon toggles the setting", () => {
  main.openDrawer();
  harness.screen.wait(0.5);
  const wasOn = settings.music.isOn;
  harness.finger.tap(find('music_row').child('icon').worldPosition);
  expect(settings.music.isOn).toBe(!wasOn);
  settings.music.isOn = wasOn;
  const show = vi.spyOn(Entry.require(DecorateViewController), 'showView');
  // Replaces the real method, so that the decorations don't open over the screen that the next
  // tests use.
  show.mockImplementation(() => {});
  harness.finger.tap('look_btn');
  harness.screen.wait(0.5);
  expect([main.view?.drawer.isOpen, show.mock.calls.length]).toEqual([false, 1]);
});

it('the buttons over the room follow the latest of hideUI and showUI, even if they are still moving', () => {
  const { x: home } = find('menu');
  main.hideUI(true);
  harness.screen.wait(0.1);
  // Both calls come while the buttons are still on their way out. If the interrupted position were
  // taken for their home, the last check of this test would fail.
  main.showUI(true);
  main.hideUI(true);
  harness.screen.wait(0.5);
  expect(find('menu').x).toBeGreaterThan(stage.size.width / 2);
  main.showUI(true);
  harness.screen.wait(0.5);
  expect(find('menu').x).toBeCloseTo(home);
});

it('hidden buttons stay off the screen if the phone is turned while a window covers them', () => {
  main.hideUI(false);
  // Stands in for a window that covers the view. The size changes while the view is inactive, so
  // the position off the screen has to fit the new width once the view is active again.
  find('main_view').active = false;
  stage.fit = 'height';
  harness.screen.host.resize(1624, 750);
  find('main_view').active = true;
  expect(find('menu').x).toBeGreaterThan(stage.size.width / 2);
});
