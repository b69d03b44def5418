/*
 * Plays the dream event from its rules to its settlement, partly by touch and partly through its
 * controller. `tryJoinActivity` enters the player, `tryAddValue` delivers points that light stars,
 * and a jump of the clock ends the event. Each test starts its own game and looks at moments when
 * windows, lessons and deliveries compete for the screen.
 */
import { expect, onTestFinished, test } from 'vitest';
import { DREAM_LEVEL } from '../../content/tables/tunables';
import { ViewAutoPopupFlow } from '../../src/activities/popups/view-auto-popup-flow';
import { Entry } from '../../src/core/entry';
import { clock, Label, timers } from '../../src/engine';
import { DreamActivityController } from '../../src/events/dream/dream-activity-controller';
import { DreamRuleViewController } from '../../src/events/dream/dream-windows';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { GuideManager } from '../../src/guide/guide-manager';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import {
  followGuide,
  markGuidesUnseen,
  openBoard,
  setClockAhead,
  tapRepeatedly,
} from '../support/play-by-touch';
import { startWithEvent } from '../support/quiet-player';

const CHART = 'dream_activity_view';
const dream = () => DreamActivityController.instance;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

test('by touch, a player reads the rules, follows the guides, lights a star, and is paid when the dream ends while its chart is open', async () => {
  // The names after the level are the pop-ups that this test relies on. The third test passes none
  // and opens the rules itself.
  const run = await startWithEvent('signIn', DREAM_LEVEL, 'DreamStartViewTask', 'DreamEndViewTask');
  onTestFinished(() => run.close());
  markGuidesUnseen('DreamActivityStartChecker', 'DreamToBoardChecker');
  dream().tryJoinActivity();
  await run.runUntilShown('dream_rule_view');
  run.tapTwice('ok_btn');
  await followGuide(run, 'DreamActivityStartChecker');
  await followGuide(run, 'DreamToBoardChecker');
  await run.runUntilShown('dream_entrance');

  // The second argument is the place on the screen from which the points set out.
  dream().tryAddValue(80, { x: 400, y: 500 });
  await run.runUntil(() => run.find('shooting_star'));
  await run.runUntilShown(CHART);
  // A player who continues to tap claims the chest, and presses nothing else.
  await tapRepeatedly(run, 'claim_btn');
  // One rewarded node shows that the further taps claimed nothing else, and the chart that is
  // still open shows that they did not close it either.
  expect([dream().dreamData.rewardedNodes.length, run.find('shooting_star')]).toEqual([1, null]);
  expect(run.find(CHART)).not.toBeNull();

  const before = diamonds();
  // Nobody claims these points by hand, so a reward is left for the settlement to pay.
  dream().tryAddValue(500);
  // Moves the clock by exactly the time that is left, so the event ends while the chart is open.
  setClockAhead(run, dream().dreamData.intervalToActivityEnd);
  await run.runUntil(() => !run.find(CHART) && !run.find('dream_entrance'));
  await run.tapThroughRewards();
  // Requests the pop-ups that appear at a start, because during play the game would wait for a
  // quiet moment.
  ViewAutoPopupFlow.executeGameStartProcess();
  await run.runUntilShown('dream_end_view');
  expect([diamonds() - before, dream().needSettle, run.logged]).toEqual([5, false, []]);
});

test('a lesson does not cover a reward window that opens when the rules close', async () => {
  const run = await startWithEvent('signIn', DREAM_LEVEL, 'DreamStartViewTask');
  onTestFinished(() => run.close());
  markGuidesUnseen('DreamActivityStartChecker');
  dream().tryJoinActivity();
  await run.runUntilShown('dream_rule_view');
  const bought = { type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, amount: 1 };
  // The reward is requested while the rules are still visible, so that it and the lesson both
  // become due when the rules close. A lesson on top would catch the taps, and the reward window
  // would remain.
  FunctionsUtils.showFullScreenRewardViewWithPbData([pbMsg.RewardItem.create(bought)]);
  Entry.require(DreamRuleViewController).hideView();
  await run.tapThroughRewards();
  expect(run.find('reward_view')).toBeNull();
});

test("a player who has lit a star before the rules appear doesn't get the lessons about the first star", async () => {
  const run = await startWithEvent('signIn', DREAM_LEVEL);
  onTestFinished(() => run.close());
  // Both lessons count as unseen, so only the star that is already lit can keep them away.
  markGuidesUnseen('DreamActivityStartChecker', 'DreamToBoardChecker');
  dream().tryJoinActivity();
  // The points arrive before the dream's card has loaded, and the chart still has to open.
  dream().tryAddValue(80, { x: 400, y: 500 });
  await openBoard(run);
  await run.runUntilShown(CHART);
  run.finger.tap('claim_btn');
  await run.tapThroughRewards();
  run.finger.tap('close_btn');
  await run.runUntil(() => !run.find(CHART));

  // The rules appear only now, after the first star has been lit and claimed.
  Entry.require(DreamRuleViewController).showView(undefined);
  await run.runUntilShown('dream_rule_view');
  run.finger.tap('ok_btn');
  const isTaught = () => isGuideRunning() && GuideManager.instance.runningChecker;
  const closed = clock.time;
  // Stops as soon as a lesson starts, or after three seconds of game time without one. A check
  // right after the tap would miss a lesson that starts late.
  await run.runUntil(() => isTaught() || clock.time > closed + 3);
  expect(isTaught()).toBe(false);
  run.finger.tap('dream_entrance/clickButton');
  await run.runUntilShown(CHART);
  const opened = clock.time;
  await run.runUntil(() => isTaught() || clock.time > opened + 2);
  expect(isTaught()).toBe(false);
});

test("the dream's card counts the stars of overlapping deliveries only when they arrive, even if it has just moved to the front of the event cards", async () => {
  const run = await startWithEvent('pet', DREAM_LEVEL);
  onTestFinished(() => run.close());
  dream().tryJoinActivity();
  await openBoard(run);
  await run.runUntilShown('pet_entrance');
  dream().tryAddValue(5, { x: 400, y: 500 });
  // The second delivery starts one second after the first, so that both are under way together.
  // They add up to 5 + 7 = 12.
  timers.delay(1, () => dream().tryAddValue(7, { x: 400, y: 500 }));
  const counts: number[] = [];
  await run.runUntil(() => {
    const label = run.find('dream_entrance/clickButton/foot/progressLabel');
    // `parseInt` reads only the leading digits, so a text such as '12/80' would count as 12.
    if (label) counts.push(Number.parseInt(label.component(Label).string, 10));
    return counts.at(-1) === 12;
  });
  // The first reading has to be 0. A card that counted points on departure would already show 5.
  expect(counts[0]).toBe(0);
});
