/*
 * Plays the scratch card by touch and checks coins, prizes, lessons, videos, packs and the end of
 * the event. A test usually starts a run with the event, opens the card, and scratches under a
 * chosen random number. It then compares the controller's data with what the screen shows. The
 * run's time has to move on between a touch and its visible result, so most steps wait for a
 * condition such as isUndisturbed. In these tests, allRewardConsume is 16 on a fresh card and
 * falls by one with each scratched field.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { SCRATCH_WELCOME_COINS } from '../../content/tables/tunables';
import { isInBoard } from '../../src/activities/pages';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, random } from '../../src/engine';
import { ScratchController } from '../../src/events/scratch/scratch-controller';
import { ScratchViewOpenType, TICKET } from '../../src/events/scratch/scratch-define';
import {
  ActivityGiftpackViewController,
  ScratchViewController,
} from '../../src/events/scratch/scratch-windows';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import type { VideoEnd } from '../../src/platform/ads/ad-define';
import { GameAdManager } from '../../src/platform/ads/game-ad-manager';
import { adWindows } from '../../src/platform/ads/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf, mainBoard } from '../../tools/bot/board-snapshot';
import { followGuideHand } from '../../tools/bot/follow-guide';
import { markGuidesUnseen, openBoard } from '../support/play-by-touch';
import { startWithEvent } from '../support/quiet-player';
import type { GameRun } from './start-game';

const event = () => ScratchController.instance;
const view = (run: GameRun) => run.controller(ScratchViewController).shownView;

/** Whether the player sees this field without foil. */
const isOpen = (run: GameRun, grid: number) => run.find(`grid_${grid}/foil`) === null;

/**
 * Registers the closing with the current test, so a run ends even if an expectation fails.
 */
async function start(): Promise<GameRun> {
  const run = await startWithEvent('scratch', 16);
  onTestFinished(() => run.close());
  return run;
}

async function openCard(run: GameRun): Promise<void> {
  run.controller(ScratchViewController).showView(ScratchViewOpenType.MAIN);
  await run.runUntilShown('scratch_view');
}

/** Runs `touch` with a fixed random number: 0 finds the big prize, and 0.9 a small one. */
function withLuck(luck: number, touch: () => void): void {
  // The number holds only while `touch` runs. A prize that was drawn in a later frame would get
  // ordinary luck, so the draw must happen during the touch itself.
  const spy = vi.spyOn(random, 'next').mockReturnValue(luck);
  touch();
  spy.mockRestore();
}

test('a stroke costs one coin, even if it crosses several fields, and no coin can be spent while the big prize is shown', async () => {
  const run = await start();
  await openCard(run);
  withLuck(0.9, () => {
    run.finger.drag('grid_0', 'grid_3');
    run.tapTwice('grid_5');
  });
  withLuck(0, () => run.finger.tap('grid_6').tap('grid_7'));
  // The three coins are one for the stroke, one for the double tap on field 5 and one for field 6.
  // The tap on field 7 is free, because field 6 has just shown the big prize.
  expect(event().scratchCoinCount).toBe(SCRATCH_WELCOME_COINS - 3);

  await run.tapThroughRewards();
  await run.runUntilShown('common_info_view');
  run.tapTwice('yes_btn');
  await run.runUntil(() => view(run)?.isUndisturbed);
  // Accepting the offer deals a fresh card of 16 fields, and the coins stay as they were.
  expect([event().allRewardConsume, event().scratchCoinCount]).toEqual([
    16,
    SCRATCH_WELCOME_COINS - 3,
  ]);
  expect(run.logged).toEqual([]);
});

test('a button that is tapped while a field is being scratched works right after that', async () => {
  const run = await start();
  await openCard(run);
  // Both taps come without a pause, so the second one arrives while the first field is still busy.
  withLuck(0.9, () => run.finger.tap('grid_0').tap('rule'));
  await run.runUntilShown('scratch_rule_view');
});

test('the status bar counts a prize only after the player has seen it', async () => {
  const run = await start();
  event().addCoin(40);
  await openCard(run);
  const shown = () => Number(run.find('power_label')?.component(Label).string);
  const before = shown();
  withLuck(0.2, () => run.finger.tap('grid_0'));
  run.screen.wait(0.2);
  // With 0.2 the prize is one unit of energy. The balance has it at once, but the label must still
  // show the old number.
  expect([shown(), balanceOf(ResourceType.Power)]).toEqual([before, before + 1]);
  await run.runUntil(() => view(run)?.isUndisturbed && shown() > before);

  run.finger.tap('all_reward');
  await run.runUntilShown('common_info_view');
  withLuck(0.2, () => run.finger.tap('yes_btn'));
  await run.runUntil(() => event().needRefresh);
  run.screen.wait(1);
  // The rest of the card is already paid, but its rewards haven't been shown. The label may
  // therefore contain just the first prize.
  expect(shown()).toBe(before + 1);
  await run.tapThroughRewards();
  await run.runUntil(() => shown() === balanceOf(ResourceType.Power));

  await run.runUntil(() => view(run)?.isUndisturbed);
  withLuck(0.2, () => run.finger.tap('grid_0'));
  // Closing the window interrupts the display of the prize. The label lags behind at first and
  // must catch up without the window.
  view(run)?.viewController.hideView();
  expect(shown()).toBeLessThan(balanceOf(ResourceType.Power));
  await run.runUntil(() => shown() === balanceOf(ResourceType.Power));
});

test('the question whether to scratch everything closes with the event', async () => {
  const run = await start();
  event().addCoin(40);
  await openCard(run);
  run.finger.tap('all_reward');
  await run.runUntilShown('common_info_view');
  // Moves the clock to the moment when the event closes. Both the question and the card below it
  // must go.
  TickManager.syncLocalTime(TickManager.timestamp + event().activity!.intervalToClose());
  await run.runUntil(() => !run.find('common_info_view') && !run.find('scratch_view'));
});

test('scratching everything pays once, even if the window is closed in the middle', async () => {
  const run = await start();
  // Tops the welcome coins up to exactly 40, enough for two full cards of 16 fields.
  event().addCoin(40 - SCRATCH_WELCOME_COINS);
  const takeAll = async () => {
    // The double tap must not open a second question or pay twice.
    run.tapTwice('all_reward');
    await run.runUntilShown('common_info_view');
    run.finger.tap('yes_btn');
    await run.runUntil(() => event().needRefresh);
  };
  await openCard(run);
  await takeAll();
  await run.tapThroughRewards();
  await run.runUntil(() => view(run)?.isUndisturbed);
  await takeAll();
  // Half a second later the second card is still being shown, and the window closes in the middle
  // of it.
  run.screen.wait(0.5);
  run.finger.tap('close_btn');
  await run.tapThroughRewards();

  await openCard(run);
  const { scratchCoinCount, allRewardConsume, scratchData } = event();
  // Two cards cost 32 of the 40 coins, which leaves 8. They gave 2 × 16 = 32 rewards, and a fresh
  // card with 16 hidden fields is waiting.
  expect([scratchCoinCount, allRewardConsume, scratchData.rewardConfigs.length]).toEqual([
    8, 16, 32,
  ]);
  expect([view(run)?.isUndisturbed, run.logged]).toEqual([true, []]);
});

test('in the lesson, rubbing scratches the first field, and the rules appear next', async () => {
  const run = await start();
  // Makes the lesson count as unseen, so it starts when the card opens.
  PlayerManager.instance.userData.playerData.finishGuides.delete('ScratchChecker');
  await openCard(run);
  await run.runUntilShown('tutorial_view');
  withLuck(0.9, () => run.finger.drag('grid_0', 'grid_1'));
  await run.runUntilShown('scratch_rule_view');
  // The stroke reaches the second field too, but 15 hidden fields show that the lesson let it
  // scratch just one.
  expect([event().allRewardConsume, isGuideRunning()]).toEqual([15, false]);
});

test('a player who has won the big prize and hesitates gets no lesson about scratching', async () => {
  const run = await start();
  await openCard(run);
  await run.runUntil(isGuideRunning);
  withLuck(0, () => run.finger.tap('grid_0'));
  await run.tapThroughRewards();
  await run.runUntilShown('common_info_view');
  // The player declines the new card, so the finished one stays open. Waiting six seconds gives a
  // lesson the time to begin wrongly.
  run.finger.tap('no_btn');
  await run.runUntil(() => view(run)?.isUndisturbed);
  run.screen.wait(6);
  await run.runUntil(() => true);
  expect(isGuideRunning()).toBe(false);
});

test('no lesson begins under the offers that a player has quickly opened', async () => {
  const run = await start();
  markGuidesUnseen('ScratchChecker');
  await openBoard(run);
  await run.runUntilShown('scratch_entrance');
  run.finger.tap('scratch_entrance');
  await run.runUntil(() => run.find('scratch_view'));
  // A tenth of a second leaves the lesson no time to start before the packs cover the card.
  run.screen.wait(0.1);
  run.finger.tap('scratch_view/panel/package');
  await run.runUntilShown('activity_giftpack_view');
  expect([isGuideRunning(), event().allRewardConsume]).toEqual([false, 16]);
});

test('a new card costs a video three times a day and diamonds after that, and a double tap pays once', async () => {
  const run = await start();
  await openCard(run);
  const diamonds = balanceOf(ResourceType.Diamond);
  const dealt = () => event().scratchData.normalRefreshTimes;
  // The second number is the total paid so far, not the price. The fourth card costs 2 diamonds
  // and the fifth 6 - 2 = 4.
  for (const [sign, paid] of [
    ['refresh_ad', 0],
    ['refresh_ad', 0],
    ['refresh_ad', 0],
    ['refresh_diamond', 2],
    ['refresh_diamond', 6],
  ] as const) {
    const before = dealt();
    expect(run.find(sign)).not.toBeNull();
    run.tapTwice('refresh');
    await run.runUntilShown('common_info_view');
    run.tapTwice('yes_btn');
    await run.runUntil(() => dealt() > before && view(run)?.isUndisturbed);
    // Both buttons were tapped twice, so a difference of exactly one card shows that the second
    // taps did nothing.
    expect([dealt() - before, diamonds - balanceOf(ResourceType.Diamond)]).toEqual([1, paid]);
  }
  expect([event().scratchCoinCount, run.logged]).toEqual([SCRATCH_WELCOME_COINS, []]);
});

// Columns: hidden fields before the video ends, whether the player scratches meanwhile, and then
// the hidden fields and the state of fields 0 and 2. An untouched card goes from 15 to a new 16; a
// touched one stays at 14.
test.each([
  ['is visibly replaced', 15, false, [16, false, false]],
  ['stays if the player has scratched it meanwhile', 14, true, [14, true, true]],
])('a card whose video ends late %s', async (_, hidden, isTouched, expected) => {
  const run = await start();
  await openCard(run);
  withLuck(0.9, () => run.finger.drag('grid_0', 'grid_1'));
  await run.runUntil(() => view(run)?.isUndisturbed);
  let end = (_: VideoEnd): void => {};
  // Keeps the promise's resolve function in `end`, so the test itself decides when the video is
  // over.
  const playStandIn = () =>
    new Promise<VideoEnd>((resolve) => {
      end = resolve;
    });
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  run.finger.tap('refresh');
  await run.runUntilShown('common_info_view');
  run.finger.tap('yes_btn');
  await run.runUntil(() => GameAdManager.instance.isWatching);
  // The video hasn't reported its end yet. The game stops waiting by itself, and the card becomes
  // usable before the late report.
  await run.runUntil(() => !GameAdManager.instance.isWatching);
  if (isTouched) withLuck(0.9, () => run.finger.drag('grid_2', 'grid_3'));
  await run.runUntil(() => view(run)?.isUndisturbed);
  expect(event().allRewardConsume).toBe(hidden);
  end('watched');
  const told = clock.time;
  // Gives the late report three seconds of game time to take effect, or to be ignored.
  await run.runUntil(() => clock.time > told + 3);
  expect([event().allRewardConsume, isOpen(run, 0), isOpen(run, 2)]).toEqual(expected);
});

test('the big prize is always shown, even if the player closes the window at once', async () => {
  const run = await start();
  await openCard(run);
  await run.runUntil(() => view(run)?.isUndisturbed);
  withLuck(0, () => run.finger.tap('grid_5'));
  // Hides the window in the same moment, before the prize could be seen. The rewards must appear
  // without it.
  run.controller(ScratchViewController).hideView();
  await run.tapThroughRewards();
  expect(view(run)).toBeNull();
});

test('if the host never reports the end of a video, the card can be used again after the next touch', async () => {
  const run = await start();
  await openCard(run);
  // This promise stays open for good, like a host that doesn't report back.
  stubSlot(adWindows, { playStandInVideo: () => new Promise<VideoEnd>(() => {}) });
  run.finger.tap('refresh');
  await run.runUntilShown('common_info_view');
  run.finger.tap('yes_btn');
  await run.runUntil(() => GameAdManager.instance.isWatching);
  run.screen.wait(30);
  run.finger.tap('grid_0');
  await run.runUntil(() => view(run)?.isUndisturbed);
  withLuck(0.9, () => run.finger.tap('grid_0'));
  // One of two touches on field 0 has scratched it. The first one merely freed the card, or fewer
  // than 15 fields would be hidden.
  expect(event().allRewardConsume).toBe(15);
});

test.each([
  [SCRATCH_WELCOME_COINS, false],
  [0, true],
])(
  'whether a player who leaves the card with %i coins is offered packs: %s',
  async (coins, isOffered) => {
    const run = await start();
    PlayerManager.instance.userResData.setResourceByType(ResourceType.ScratchCoin, coins);
    await openCard(run);
    const packs = vi.spyOn(run.controller(ActivityGiftpackViewController), 'showView');
    // Waiting on the open card must not bring up the packs, not even without coins. The offer
    // comes when the player leaves.
    run.screen.wait(91);
    expect(packs).not.toHaveBeenCalled();
    run.finger.tap('close_btn');
    run.screen.wait(8);
    if (isOffered) await run.runUntilShown('activity_giftpack_view');
    expect(packs.mock.calls.length).toBe(Number(isOffered));
  },
);

test("the card's pass leads to the board, where its points can be earned", async () => {
  const run = await start();
  // Takes the pass's rewards beforehand, so that the button leads to the board.
  passOf('scratch').getAllRewards();
  passOf('scratch').firstOpen = false;
  await openCard(run);
  run.finger.tap('pass_card');
  await run.runUntilShown('pass_card_view');
  run.tapTwice('collectBtn');
  await run.runUntil(() => isInBoard() && !view(run));
});

test("if the event's end closes the card, a tip says so", async () => {
  const run = await start();
  await openCard(run);
  const tips = vi.spyOn(TipsManager.instance, 'show');
  // Goes one second past the end, so the event is surely over at the next check.
  TickManager.syncTimestamp(TickManager.timestamp + (event().activity?.intervalToClose() ?? 0) + 1);
  await run.runUntil(() => tips.mock.calls.some(([text]) => text === 'UI_national_end'));
  expect(view(run)).toBeNull();
});

test('the lesson about the first ticket costs no energy, and gives only one ticket even if the app is killed', async () => {
  const run = await start();
  markGuidesUnseen('ScratchItemBornChecker');
  event().scratchData.startViewOpen = true;
  // With a single unit of energy, any cost of the lesson would show up in the balance below.
  PlayerManager.instance.userData.resData.setResourceByType(ResourceType.Power, 1);
  const ticket = () => mainBoard().gameBoard.boardGrids.find(({ item }) => item?.itemId === TICKET);
  await openBoard(run);
  await run.runUntil(() => followGuideHand(run.finger) && ticket());
  expect(balanceOf(ResourceType.Power)).toBe(1);

  // Removes the ticket and saves, as if it had been used. After the restart, an empty board must
  // not make the lesson give another one.
  ticket()!.item = null;
  PlayerManager.forceSync();
  await run.open();
  await openBoard(run);
  run.screen.wait(2);
  expect([isGuideRunning(), ticket()]).toEqual([false, undefined]);
});

test('coins from a pack that arrive after the event has closed are exchanged for energy', async () => {
  const run = await start();
  TickManager.syncLocalTime(TickManager.timestamp + event().activity!.intervalToClose());
  await run.runUntil(() => event().scratchCoinCount === 0);
  const before = balanceOf(ResourceType.Power);
  event().addCoin(10);
  // Each late coin becomes 8 units of energy, so 10 coins give 80, and the coin count stays at 0.
  expect([event().scratchCoinCount, balanceOf(ResourceType.Power)]).toEqual([0, before + 80]);
});
