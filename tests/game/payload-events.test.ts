/*
 * Plays the events whose points are carried by items on the boards, mainly balloon and butterfly,
 * and checks their windows, lessons and passes. The long tests let a bot play until a condition
 * holds or a time limit is reached, then end the event and check that nothing of it is left. The
 * short ones open a board, bring about one situation directly, such as a payload on an item, a
 * lesson or a banner, and watch what appears on the screen. Calls that show a banner are not
 * awaited, because the tests act while it is loading or visible.
 */
import { expect, onTestFinished, test } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { dessert, flower, fruit } from '../../content/tables/main-chains';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import type { BaseItem } from '../../src/board/model/base-item';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { clock, type Node } from '../../src/engine';
import { BalloonController } from '../../src/events/balloon/balloon-controller';
import {
  BalloonBingeViewController,
  BalloonLimitViewController,
} from '../../src/events/balloon/balloon-windows';
import { ButterFlyController } from '../../src/events/butterfly/butter-fly-controller';
import { PayloadForm } from '../../src/events/common/payload/carriers';
import { isGuideDue, isLessonRunning } from '../../src/guide/guide-gates';
import { GuideTrigger } from '../../src/guide/guide-trigger';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { CellState } from '../../src/passcard/model/pass-record';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { visibleNode } from '../../tools/bot/visible-nodes';
import { playTwoRuns, startSessionWithEvents } from '../support/event-runs';
import { fileFaults } from '../support/file-faults';
import { followGuide, markGuidesUnseen, openBoard } from '../support/play-by-touch';
import { serverClock, startGameWithRace, startWithEvent } from '../support/quiet-player';

// The event is given as a function, so that the controller is looked up while the test runs and
// not when this table is built.
test.each([
  ['balloon', () => BalloonController.instance, temperaments.paying],
  ['butterfly', () => ButterFlyController.instance, temperaments.frugal],
] as const)(
  'the bot plays two runs of the %s event despite simulated failures',
  async (name, event, temperament) => {
    await playTwoRuns({
      name,
      event,
      temperament,
      // The pass has the same name as its event, so its level shows whether the bot has really
      // earned points in a run.
      hasPlayed: () => passOf(name).level >= 2,
      expectNothingLeft() {
        const { carriers } = event();
        // Goes through all boards of the event, not just the one on the screen. Items in storage
        // are checked separately below.
        expect(carriers.boards.flatMap((board) => carriers.carriersOn(board))).toEqual([]);
        expect([carriers.storedCarriers(), event().record.send]).toEqual([[], false]);
      },
    });
  },
);

test('by touch, the bot collects balloons and butterflies at the same time, and gets past each window', async () => {
  const session = await startSessionWithEvents({
    seed: 3,
    driver: TouchDriver,
    events: ['balloon', 'butterfly'],
    temperament: temperaments.paying,
  });
  // Fills the board so that rare balloons and butterflies soon appear, and also a binge (minutes in
  // which all items carry event points).
  const events = () => [BalloonController.instance, ButterFlyController.instance];
  // Writes directly into the records and the board, so it can be called repeatedly. It replaces
  // whatever lies in the first 21 cells.
  const stock = () => {
    for (const { record } of events()) Object.assign(record, { scorePool: 900, send: true });
    const cells = BoardController.getCurBoardData()?.gameBoard.boardGrids ?? [];
    for (const [index, grid] of cells.slice(0, 21).entries()) {
      // The first four cells get level 5. The others cycle through levels 3 to 6: index 4 gives 3
      // + 0 = 3, and index 7 gives 3 + 3 = 6. The chain changes with each cell, so index 4 is a
      // fruit, because 4 % 3 is 1.
      const level = index < 4 ? 5 : 3 + (index % 4);
      grid.item = ItemFactory.createItem(
        itemIdOf([flower, fruit, dessert][index % 3] ?? flower, level),
      );
    }
    PlayerManager.forceSync();
    session.books.open();
  };

  // Returns named results instead of a single yes or no, so that a failed comparison shows which
  // goal was missed. Both events must have had a rare carrier, but a binge in one of them is
  // enough.
  const progress = () => ({
    rare: events().every(({ record }) => record.lastColorTs > 0),
    binge: events().some(({ record }) => record.lastBingeTs > 0),
    climbed: BalloonController.instance.shownPassLevel > 2,
    guided: !isGuideDue('BalloonAppearChecker') && !isGuideDue('ButterFlyCollectChecker'),
  });
  const hasSeenAll = () => Object.values(progress()).every(Boolean);
  // A binge (minutes in which all items carry event points) starts only after some minutes of play.
  // By then, the bot may have cleared the board, so the items are put back.
  while (!hasSeenAll() && session.secondsPlayed < 900) {
    stock();
    // Fills the board again after about 100 seconds of play. No new round begins after 900
    // seconds, but a round that has begun shortly before may still run to its end.
    const next = session.secondsPlayed + 100;
    await session.playUntil(() => hasSeenAll() || session.secondsPlayed > next);
  }
  expect(progress()).toEqual({ rare: true, binge: true, climbed: true, guided: true });

  // Both events end while the app is open, in the middle of a binge.
  session.world.skipTime(BalloonController.instance.activity?.intervalToClose() ?? 0);
  // Gives the game 15 more seconds of play to notice the end and to clear away icons and
  // entrances.
  const end = session.secondsPlayed + 15;
  await session.playUntil(() => session.secondsPlayed > end);
  const left = ['balloon_icon', 'butter_fly_icon', 'balloon_entrance', 'butterfly_entrance'];
  expect(left.filter((name) => visibleNode(name))).toEqual([]);
  expect(events().map(({ activityId }) => activityId)).toEqual(['', '']);
});

test("balloons also appear on a cup's board, and leave it at the end of the event even if the player is away", async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['balloon'] }, 12);
  // Counts the carriers on all cup boards of the event, whichever board is on the screen.
  const onCups = () => {
    const { carriers } = BalloonController.instance;
    const cups = carriers.boards.filter(({ boardType }) => boardType === BoardType.CUP);
    return cups.flatMap((board) => carriers.carriersOn(board)).length;
  };
  // Requires a carrier that is still on a cup board at this moment. Otherwise the count of 0 at
  // the end would prove nothing.
  const hasPlayed = () => onCups() > 0 && passOf('balloon').passCardValue > 0;
  await session.playUntil(() => hasPlayed() || session.secondsPlayed > 900);
  expect([hasPlayed(), BoardController.curBoardType]).toEqual([true, BoardType.CUP]);

  // The event ends while the app is closed, so the clean-up has to happen at the next start.
  await session.closeAndReopenAfter(
    (BalloonController.instance.activity?.intervalToClose() ?? 0) + 60,
  );
  expect(onCups()).toBe(0);
});

test('a player who has delivered a balloon gets no more lessons about catching one', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  // Makes both lessons open again, whatever the player of this run has already seen.
  markGuidesUnseen('BalloonAppearChecker', 'BalloonCollectChecker');
  const item = BoardController.getCurBoardData()?.gameBoard.boardGrids.find(
    ({ freeItem }) => freeItem,
  )?.freeItem as BaseItem;
  BalloonController.instance.carriers.putPayloadOn(item, PayloadForm.Normal);
  expect(isGuideDue('BalloonAppearChecker')).toBe(true);
  await run.runUntilShown('balloon_entrance');
  GuideTrigger.run('BalloonCollectChecker');
  await followGuide(run, 'BalloonCollectChecker');
  // Following the lesson about collecting also settles the one about appearing, which was not
  // played itself.
  expect(isGuideDue('BalloonAppearChecker')).toBe(false);

  // A player who has delivered a balloon before the lesson appeared doesn't get the lesson, either.
  markGuidesUnseen('BalloonCollectChecker');
  // Just the lesson about collecting was reset, and that is enough to make the other one due
  // again. In the next step, a single point for the pass ends this.
  expect(isGuideDue('BalloonAppearChecker')).toBe(true);
  passOf('balloon').addExpAndUplevel(1);
  expect(isGuideDue('BalloonAppearChecker')).toBe(false);
});

// Each row pairs a pass with the popup task that shows its rules.
test.each([
  ['rose', 'MainPassCardViewRuleTask'],
  ['butterfly', 'ButterFlyRuleViewTask'],
  ['balloon', 'BalloonRuleViewTask'],
  ['pet', 'PetRuleViewTask'],
] as const)(
  "a player who has opened the %s pass already doesn't get its rules later",
  async (name, rules) => {
    const run = await startWithEvent(name, 16, rules);
    onTestFinished(() => run.close());
    const window = passWindowOf(name);
    // Checked first, so that the change to false below can be put down to the opening of the
    // window.
    expect(PopupJudge.isStillDue(rules)).toBe(true);
    window.showView(false);
    await run.runUntilShown('pass_card_view');
    window.hideView();
    expect(PopupJudge.isStillDue(rules)).toBe(false);
  },
);

test('the lesson about a binge (minutes in which all items carry event points) ends with the binge', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  markGuidesUnseen('BalloonBingeChecker');
  GuideTrigger.run('BalloonBingeChecker');
  expect(isLessonRunning()).toBe(true);
  // Announces the end of the binge by its event instead of waiting for one to run out. The lesson
  // must react to the event at once, because nothing is awaited before the check.
  EventManager.dispatch(BalloonController.instance.settings.bingeOverEvent);
  expect(isLessonRunning()).toBe(false);
});

test('while a banner is loading, the player can still use the board', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  await openBoard(run);
  fileFaults.set('balloon', 'silent');
  // Set when the promise settles, because runUntil can poll a variable but not a promise.
  let isOver = false;
  void Entry.require(BalloonLimitViewController)
    .showLimitBalloonAnimation()
    .then(() => {
      isOver = true;
    });
  await run.runUntil(() => isOver || run.find('waiting'));
  // The wait ends as soon as the banner is over or an hourglass appears, and only the first is
  // right. The hit count confirms that the fault was met.
  expect([run.find('waiting'), fileFaults.hitCount > 0]).toEqual([null, true]);
});

test('a tap on a banner does not sell the item below it', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  const board = BoardController.getCurBoardData() as BoardData;
  const cell = board.gameBoard.boardGrids.find(({ isEmpty }) => isEmpty) as GameBoardGrid;
  cell.item = ItemFactory.createItem(itemIdOf(flower, 5));
  // Selecting the cell brings up the sale button for its item.
  GameBoardView.getCurBoard()?.selectBoardGrid(cell);
  await run.runUntilShown('operate_btns/sale');
  // Copies the coordinates while the button is on the screen. The taps below use this point
  // instead of the node, so they go to whatever is on top there.
  const sale = { ...(run.find('operate_btns/sale') as Node).worldPosition };
  void Entry.require(BalloonBingeViewController).showBingeBalloonAnimation();
  await run.runUntil(() => run.find('balloon_binge_view'));
  run.screen.wait(1);
  run.finger.tap(sale);
  expect(cell.item).not.toBeNull();

  await run.runUntil(() => run.find('operate_btns/sale'));
  run.screen.wait(1);
  // The same point sells the item once the banner is gone. This proves that the first tap was
  // aimed correctly and was stopped by the banner.
  run.finger.tap(sale);
  expect(cell.item).toBeNull();
});

test("a picture of the bear that loads late on the board doesn't appear in the room", async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  await openBoard(run);
  fileFaults.set('balloon', { after: 2 });
  const news = Entry.require(BalloonLimitViewController);
  let isOver = false;
  void news.showLimitBalloonAnimation().then(() => {
    isOver = true;
  });
  // Leaves the board while the picture is still loading.
  Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Room);
  await run.runUntil(() => isOver || news.isViewVisible);
  // The wait also ends if the banner becomes visible, and then isOver would still be false. So
  // true means that the call finished without showing the bear in the room.
  expect([isOver, fileFaults.hitCount > 0]).toEqual([true, true]);
});

test('the bear covers the screen, so it waits until the player has stopped dragging an item', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  // The finger stays down after the move, so the drag is still going on when the banner is
  // requested.
  run.finger.press({ x: 375, y: 700 }).moveBy(60, 0);
  void Entry.require(BalloonLimitViewController).showLimitBalloonAnimation();
  const end = clock.time + 2;
  await run.runUntil(() => clock.time >= end);
  expect(run.find('balloon_limit_view')).toBeNull();
  run.finger.release();
  // The wait itself is the check here: the banner was held back, not dropped, so it has to appear
  // after the release.
  await run.runUntil(() => run.find('balloon_limit_view'));
});

test('the window of a pass does not open again for a level that the player has already seen there', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  await run.runUntilShown('balloon_entrance');
  const [pass, window] = [passOf('balloon'), passWindowOf('balloon')];
  // Closes the window and tells whether it has come back by itself within 4 seconds.
  const closeAndWait = async () => {
    window.hideView();
    const end = clock.time + 4;
    await run.runUntil(() => clock.time > end);
    return window.isViewVisible;
  };
  // Opens the window while the points are still flying to the event's card, but doesn't claim the
  // rewards.
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(2));
  window.showView();
  await run.runUntil(() => run.find('allMask'));
  run.screen.wait(1.6);
  // The first value says that the window stayed closed, the second that a reward is still
  // unclaimed. An unclaimed reward alone must not open the window again.
  expect([await closeAndWait(), pass.isHasUnGeted()]).toEqual([false, true]);

  // Opens the window just before it would open by itself. It must not open a second time, although
  // a reward can still be claimed.
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(3));
  // The points were added to those for level 2, so the pass is now at level 3 or above. The pause
  // lets the flight of the points get under way before the window is opened by hand.
  run.screen.wait(2);
  window.showView();
  await run.tapThroughRewards();
  expect([await closeAndWait(), pass.isHasUnGeted()]).toEqual([false, true]);
});

test('the cat in the pass collects the reward of a level that is bought after the end of play, even if the game was started only then', async () => {
  const run = await startGameWithRace('balloon');
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 300);
  // Synchronised before the clock is moved, so that the diamonds are there when the game opens.
  PlayerManager.forceSync();
  const pass = () => passOf('balloon');
  // Moves the server clock past the end of play before the game is opened, so this session never
  // sees the event running.
  serverClock.skipped += (pass().activity?.intervalToClose() ?? 0) + 60;
  await run.open();
  passWindowOf('balloon').showView();
  await run.runUntilShown('climber');
  pass().buyLevelsUpTo(2);
  await run.tapThroughRewards();
  // The reward of the bought level 2 has been collected. The one left has index 0, which is level
  // 1. The array must match in length too, so a second leftover would fail the test.
  expect(pass().cellsInState(CellState.Claimable)).toMatchObject([{ index: 0 }]);
});

test('a balloon that runs away lands on its new item, even if that has moved meanwhile', async () => {
  const run = await startWithEvent('balloon', 12);
  onTestFinished(() => run.close());
  await openBoard(run);
  const board = BoardController.getCurBoardData() as BoardData;
  // Takes three empty cells: the start of the flight, its announced target, and the cell to which
  // the item moves during the flight.
  const [from, to, later] = board.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty);
  if (!from || !to || !later) throw new Error('The board is full.');
  const item = ItemFactory.createItem(itemIdOf(flower, 5)) as BaseItem;
  to.item = item;
  const event = BalloonController.instance;
  event.carriers.putPayloadOn(item, PayloadForm.Rare);
  await run.runUntilShown('balloon_entrance');
  const layer = GameBoardView.getCurBoard()?.animationLayer.node as Node;
  event.ranAway.emit(board, from, to);
  // The runner is the newest child of the layer, so it has to be picked up straight after the
  // event, before other animations are added.
  const runner = layer.children.at(-1) as Node;
  run.screen.wait(2);
  // Moves the item in the middle of the flight, which leaves the announced target empty.
  [to.item, later.item] = [null, item];
  let place = {};
  await run.runUntil(() => {
    // The position is noted for as long as the node exists, so the last value before its removal
    // is the place of landing.
    if (runner.isValid) place = { x: runner.x, y: runner.y };
    return !runner.isValid;
  });
  expect(place).toEqual(later.center);
});
