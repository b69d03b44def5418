/*
 * Imitates a player who keeps tapping one spot while a window opens. The first test opens each
 * window to find its buttons, then opens it again for each button under a tapping finger, while
 * spies record payments, videos and spending instead of letting them happen. The second test
 * checks the other side: a reward window outlasts taps that were already under way, but closes on
 * later ones. Both advance the game clock by hand.
 */
import { setImmediate } from 'node:timers/promises';
import { expect, it, onTestFinished, vi } from 'vitest';
import { boardHooks } from '../../src/board/model/ports';
import { Scope } from '../../src/core/port';
import { Button, clock, type Point, rectContains, stage } from '../../src/engine';
import { AdSDKManager } from '../../src/platform/ads/ad-sdk-manager';
import { PayFailCode } from '../../src/platform/pay/pay-define';
import { PaySDKManager } from '../../src/platform/pay/pay-sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import type { AnyViewController } from '../../src/ui';
import { RewardType } from '../../src/ui/reward/reward-define';
import { RewardViewController } from '../../src/ui/reward/reward-view-controller';
import { controllersByWindow } from '../support/controllers-by-window';
import { onlyPopups, startWithEvent } from '../support/quiet-player';
import {
  isOnlyReachedByPlay,
  needsRealObject,
  sampleParameterFor,
} from '../support/window-samples';
import { GameRun } from './start-game';

/** Seconds between two taps. Pressing and lifting the finger takes another frame each. */
const GAPS = [0.17, 0.45, 0.3, 0.45, 0.2, 0.45];
/**
 * Taken off each gap twice, for pressing and for lifting: of a gap of 0.45 seconds, about 0.417
 * are left to pass.
 */
const FRAME = 1 / 60;

/** Whether the window opens only before the game starts, when there is nothing below it to tap. */
const opensBeforeGame = (name: string): boolean => name === 'PlayerChoiceView';

/** Lets time pass in long frames, because the test opens many windows. */
function pass(seconds: number): void {
  // Rounding up keeps each frame at 0.1 seconds or less: 0.417 seconds become five frames of about
  // 0.083.
  const frames = Math.ceil(seconds / 0.1);
  for (let frame = 0; frame < frames; frame++) clock.runFrame(seconds / frames);
}

/**
 * Prevents payments, videos and the loss of diamonds and stars. Calls `lose` for each of them, and
 * when the double bet changes.
 */
function preventLosses(lose: (what: string) => void): void {
  vi.spyOn(PaySDKManager.instance, 'pay').mockImplementation(async ({ price }) => {
    lose(`¥${price}`);
    return PayFailCode.Dismissed;
  });
  vi.spyOn(AdSDKManager.instance, 'showRewardAd').mockImplementation(async () => {
    lose('a video');
    return 'closed';
  });
  vi.spyOn(PlayerManager.instance.userResData, 'minusResource').mockImplementation(
    (type, amount) => {
      // A price of 0 is no loss. The balance remains untouched in each case, so one window cannot
      // use up what the next one needs.
      if (type === ResourceType.Diamond && amount > 0) lose('diamonds');
      if (type === ResourceType.Star && amount > 0) lose('stars');
      return false;
    },
  );
  const scope = new Scope();
  // This change is only noticed, not prevented, and the listener has to be removed with the test.
  scope.add(boardHooks.doubleBetChanged, () => lose('the double bet'));
  onTestFinished(() => scope.dispose());
}

it('a player who continues to tap while a window opens never pays for anything in it', async () => {
  const run = await startWithEvent('all', 20);
  onTestFinished(() => run.close());
  const { userResData } = PlayerManager.instance;
  // With plenty of both, no purchase fails for want of diamonds or stars and so escapes notice.
  userResData.setResourceByType(ResourceType.Diamond, 9999);
  userResData.setResourceByType(ResourceType.Star, 9999);
  PlayerManager.forceSync();

  const windows = [...controllersByWindow()].filter(
    ([name]) => !isOnlyReachedByPlay(name) && !opensBeforeGame(name),
  );
  const open = async (name: string, window: AnyViewController) => {
    let isSettled = false;
    window.showView(sampleParameterFor(name) as never, () => {
      isSettled = true;
    });
    await run.runUntil(() => isSettled);
  };
  const closeAll = () => {
    // Closes all visible windows of the list, because a tap may have opened a different one.
    for (const [, window] of windows) if (window.isViewVisible) window.hideView();
    pass(0.6);
  };
  /**
   * Returns the positions of all buttons in a window that sells something. Buttons with the same
   * name count once.
   */
  const placesIn = ({ view }: AnyViewController): Map<string, Point> => {
    const buttons = view?.isValid() ? view.node.getComponentsInChildren(Button) : [];
    // A window without a deliberate button gets no places, so the loop below skips it.
    if (!buttons.some(({ deliberate }) => deliberate)) return new Map();
    const seen = buttons.filter(
      ({ node }) =>
        node.activeInHierarchy &&
        rectContains(stage.root.localBounds, node.worldPosition.x, node.worldPosition.y),
    );
    // Copies the coordinates, because they are used after the window has closed. Of several
    // buttons with one name, the last position counts.
    return new Map(seen.map(({ node }) => [node.name, { ...node.worldPosition }]));
  };

  const losses = new Set<string>();
  let place = '';
  // `place` is read at the moment of a loss, so it has to be set before the first tap of each
  // round.
  preventLosses((what) => losses.add(`${place}: ${what}`));
  for (const [name, window] of windows.filter(([name]) => !needsRealObject(name))) {
    await open(name, window);
    pass(0.3);
    const places = placesIn(window);
    closeAll();
    for (const [button, point] of places) {
      place = `${name}, ${button}`;
      // The first tap lands before the window opens, and the six that follow cover about two
      // seconds after it has opened.
      run.finger.tap(point);
      await open(name, window);
      for (const gap of GAPS) {
        run.finger.tap(point);
        // Lets promises started by the tap continue before game time moves on.
        await setImmediate();
        pass(gap - 2 * FRAME);
      }
      closeAll();
    }
  }
  expect([...losses]).toEqual([]);
});

it('a reward window stays open long enough for a player who was tapping when it appeared', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  await run.runUntilShown('tab_bar');
  const chest = run.controller(RewardViewController);
  const drum = (seconds: number) => {
    for (let time = 0; time < seconds; time += 0.2) {
      run.finger.tap(stage.middle);
      pass(0.2 - 2 * FRAME);
    }
  };
  // The finger is already tapping before the reward is requested. A call with 0.6 makes three
  // taps, and one with 0.8 makes four.
  drum(0.6);
  const energy = pbMsg.RewardItem.create({
    type: pbMsg.EnRewardType.REWARD_TYPE_POWER,
    amount: 5,
  });
  chest.showRewardView(RewardType.COMMON, [energy]);
  await run.runUntil(() => run.find('reward_view'));
  drum(0.8);
  expect(chest.isViewVisible).toBe(true);
  drum(0.8);
  // The same taps that did nothing in the first 0.8 seconds close the window in the next 0.8.
  expect(chest.isViewVisible).toBe(false);
});
