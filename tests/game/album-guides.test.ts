/*
 * Plays the guides of the card album by following their finger, and compares the ids of the steps
 * with the expected order. `begin` restarts the game with the card events and marks the guides
 * under test as unseen. A test then asks for the unlock guide or takes cards, and `followGuides`
 * lets the game run until the steps stop coming.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { MailViewController } from '../../src/activities/mail/mail-view-controller';
import { CardViewController } from '../../src/cards/album/card-view-controller';
import { CardBoxController } from '../../src/cards/boxes/card-box-controller';
import { CardController } from '../../src/cards/model/card-controller';
import { PrefUtils } from '../../src/core/pref-utils';
import { clock, timers } from '../../src/engine';
import { type CheckerName, checkerGuides, GuidePrefKey } from '../../src/guide/guide-defines';
import { PlatformManager } from '../../src/platform/platform-manager';
import { expNeededAt } from '../../src/player/levels';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { followGuideHand, forcedStep, isAwaitingTouch } from '../../tools/bot/follow-guide';
import { runUntilSettled } from '../support/run-until-settled';
import { GameRun } from './start-game';

const cards = () => CardController.instance;

/** Starts the main game during a card season. The player hasn't seen the given guides yet. */
async function begin(...guides: readonly CheckerName[]): Promise<GameRun> {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('cards');
  await run.runUntilShown('tab_bar');
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = 18;
  cards().setupCurMatchData();
  for (const name of guides) {
    // A guide leaves its trace in two places, the set of finished guides and the stored number of
    // its starts, so both are reset.
    playerData.finishGuides.delete(name);
    PrefUtils.setString(GuidePrefKey.StartCount + checkerGuides[name], '0');
  }
  // Stays true unless the introduction itself is under test, so `begin('ClickCardTabChecker')`
  // sets it to true.
  cards().userCardData.hadGuide = !guides.includes('CardIntroChecker');
  return run;
}

/**
 * Follows the guides' finger until none has appeared for 15 seconds. Returns the ids of all steps.
 */
async function followGuides(run: GameRun): Promise<string[]> {
  const steps: string[] = [];
  // The limit of 15 seconds doesn't apply to the first step, because `last` is only set after it.
  await run.runUntil(forcedStep);
  let last = clock.time;
  for (;;) {
    // While a step exists, only its readiness for a touch ends the wait, however long that takes.
    // The time counts only while there is no step.
    await run.runUntil(() => {
      const step = forcedStep();
      return step ? isAwaitingTouch(step) : clock.time > last + 15;
    });
    if (!forcedStep()) return steps;
    // The step can vanish during this second. The list then gets 'broken off' instead of an id,
    // and the comparison in the test fails.
    run.screen.wait(1);
    steps.push(forcedStep()?.configModel.id ?? 'broken off');
    followGuideHand(run.finger);
    run.screen.wait(0.1);
    last = clock.time;
  }
}

test.each([
  ['three pages of rules', true, ['210045', '210045']],
  ["two pages of rules if cards can't be given away", false, ['210045']],
])(
  'a guide leads from the new album tab through %s',
  async (_, canShare, lastPages) => {
    const run = await begin(
      'ClickCardTabChecker',
      'CardIntroChecker',
      'CardIntroNextChecker',
      'CardIntroCloseChecker',
    );
    vi.spyOn(PlatformManager.instance.platform, 'enableShare').mockReturnValue(canShare);
    onTestFinished(() => void vi.restoreAllMocks());
    expect(run.controller(CardViewController).tryStartUnlockGuide()).toBe(true);
    // If sharing is possible, step 210045 comes twice, which makes five steps. Otherwise it comes
    // once, which makes four.
    expect(await followGuides(run)).toEqual(['210042', '210043', '210044', ...lastPages]);
    expect([cards().userCardData.hadGuide, run.logged]).toEqual([true, []]);
  },
  90_000,
);

test('the guide to a new tab waits until a window is closed that opened at the same time as the tab', async () => {
  const run = await begin('ClickCardTabChecker');
  const window = run.controller(MailViewController);
  run.controller(CardViewController).tryStartUnlockGuide();
  // Opens in the same moment as the guide was requested, since the game doesn't run between the
  // two calls.
  window.showView();
  // Three seconds are enough for a guide that ignores the window to give itself away.
  await runUntilSettled(run, timers.sleep(3));
  expect(forcedStep()).toBeUndefined();
  window.hideView();
  // The guide is only delayed, not lost: it has to come without another request.
  await run.runUntil(forcedStep);
}, 90_000);

test('the guide to a new tab does not interrupt the building of an object that was bought at the same time', async () => {
  const run = await begin('ClickCardTabChecker');
  const { userResData } = PlayerManager.instance;
  userResData.setResourceByType(ResourceType.Star, 99);
  // One point below what the next level needs, so the experience for the object raises the level.
  // The window of the new level then shows that the building is over.
  userResData.setResourceByType(ResourceType.Exp, expNeededAt(18) - 1);
  const [next = ''] = RoomInfoProvider.mainRoom.nextToBuildObjectIds();
  run.controller(CardViewController).tryStartUnlockGuide();
  // Not awaited, because the purchase can only proceed while `runUntil` below lets the game run.
  void run.controller(RoomViewController).buyByShortcut(next, { x: 300, y: 500 });
  // Either one ends the wait, and the next line makes sure that it wasn't the guide.
  await run.runUntil(() => forcedStep() || run.find('up_level_view'));
  expect(forcedStep()).toBeUndefined();
}, 90_000);

test.each([
  [['133000918'], ['210046', '210047', '210096']],
  // The second box is opened before the reward window of the first one closes.
  [
    ['134000110', '134000618'],
    ['210047', '210096'],
  ],
])(
  "after a player gets the first card, one of %s, a guide leads to the card's energy",
  async (ids, steps) => {
    const run = await begin('MainCardFirstOpenChecker', 'SeasonCardFirstOpenChecker');
    const tabs = run.controller(TabViewController);
    tabs.unlockBarItemAtIndex(TabStage.Card);
    run.finger.tap('items/board');
    await run.runUntilShown('ware_house_entry');
    for (const group of cards().getMainGroupDatas()) group.setUnlock();
    // All cards are taken before the game runs on, so with two ids, both rewards are pending at
    // once.
    for (const id of ids) CardBoxController.instance.takeCard(id);
    await run.tapThroughRewards();
    expect(await followGuides(run)).toEqual(steps);
    // The guide collects the energy of a single card. With two cards, the other one stays
    // unclaimed, so the number is 1 in both cases.
    const claimed = ids.filter((id) => cards().getCardData(id)?.isRewarded());
    expect([claimed.length, run.logged]).toEqual([1, []]);
  },
  90_000,
);
