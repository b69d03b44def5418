/*
 * Plays the mid-autumn event in a running game: taps and drags go in through a finger, time is
 * moved on, and results are read from the player's data, the scene and the run's log. A test
 * starts a run, which leads to the main board, and enters the mini board's window from there if it
 * needs it. Boards are looked up at each use, so the helpers still work after the game was
 * reopened. Items are put straight into cells to reach a state without playing up to it.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { dropItem } from '../../src/board/model/drag-items';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { MergeItemModel } from '../../src/config/models';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { Label, ScrollView } from '../../src/engine';
import { MidAutumnController } from '../../src/events/mid-autumn/mid-autumn-controller';
import { MidAutumnActivityViewController } from '../../src/events/mid-autumn/mid-autumn-windows';
import { BASE_ITEM_ID } from '../../src/events/mid-autumn/user-mini-board-data-model';
import { rankControllers } from '../../src/passcard/rank/rank-view-controllers';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { TaskView } from '../../src/tasks/task-view';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { followGuideHand, forcedStep } from '../../tools/bot/follow-guide';
import { startWithEvent } from '../support/quiet-player';
import { cell, itemsOn } from '../support/small-tables';
import type { GameRun } from './start-game';

const [FULL_MOON, CAKE, SPARKS] = ['1740014', '1740015', '10221'];
const WINDOW = 'mid_autumn_activity_view';

const event = () => MidAutumnController.instance;
const mini = () => event().userMiniBoardData.board as BoardData;
const energy = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Power);

/**
 * The close is registered before the walk to the board, so the run is closed even if the entrance
 * never shows up.
 */
async function start(): Promise<GameRun> {
  const run = await startWithEvent('midAutumn', 14);
  onTestFinished(() => run.close());
  await toBoard(run);
  return run;
}

async function toBoard(run: GameRun): Promise<void> {
  run.finger.tap('items/board');
  await run.runUntilShown('mid_atum_entrance');
  run.screen.wait(1);
}

async function enter(run: GameRun): Promise<void> {
  run.finger.tap('mid_atum_entrance');
  await run.runUntilShown(WINDOW);
}

/**
 * Overwrites whatever the cell held. The data changes even if that board has no view at the
 * moment. The cell is returned so that two of them can be handed to dropItem.
 */
function putOnCell(board: BoardData, place: string, itemId: string) {
  const grid = cell(board, place);
  grid.item = ItemFactory.createItem(itemId);
  GameBoardView.findByType(board.boardType)?.showChanges();
  return grid;
}

/**
 * Takes the first item whose butterflynum is above zero, puts it into two neighbouring cells and
 * drops one on the other, so a single merge earns the moon.
 */
function earnMoon(): void {
  const { id = '' } = MergeItemModel.modelsArray.find((row) => row.butterflynum > 0) ?? {};
  dropItem(mainBoard(), putOnCell(mainBoard(), '3,4', id), putOnCell(mainBoard(), '3,3', id));
}

/**
 * The cast hides a missing view, so this needs the mini board on the screen, after enter.
 */
const pointOf = (place: string) =>
  (GameBoardView.findByType(BoardType.AUTUMN) as GameBoardView).toScreen(
    cell(mini(), place).center,
  );

test('a guide leads from the first moon through the mini board and back, even if the app is killed', async () => {
  const run = await start();
  const { finishGuides } = PlayerManager.instance.userData.playerData;
  // Makes the event's guides unfinished again, so that they can start. A Set allows removing the
  // current entry during the loop.
  for (const name of finishGuides) if (name.startsWith('MidAutumn')) finishGuides.delete(name);
  earnMoon();
  const steps = new Set<string | undefined>();
  const follow = (isDone: () => boolean) =>
    run.runUntil(() => {
      // The step is read before the hand is followed, because the tap may already move the guide
      // on to the next one.
      const step = forcedStep();
      if (followGuideHand(run.finger)) steps.add(step?.configId);
      return isDone();
    });
  await follow(() => steps.has('210098'));
  run.screen.wait(2);
  await run.open();
  await run.runUntilShown('tab_bar');
  await toBoard(run);
  await enter(run);
  await follow(() => steps.has('210101') && !forcedStep());
  await run.runUntil(() => !run.find(WINDOW));
  // The set keeps the order in which steps were first followed: four before the restart and two
  // after it, so the guide has to resume in the reopened game.
  expect([...steps].join(' ')).toBe('210095 220002 220003 210098 210100 210101');
  expect([BoardController.curBoardType, run.logged]).toEqual([BoardType.MAIN, []]);
});

test("a moon flies to the rabbit and is counted when it arrives, even if the rabbit's card was scrolled away", async () => {
  const run = await start();
  const count = run.find('redDot/count')?.component(Label);
  const scroll = TaskView.instantiate?.node.component(ScrollView);
  scroll?.scrollTo({ x: scroll.maxOffset.x });
  run.screen.wait(0.5);
  earnMoon();
  await run.runUntil(() => run.find('item_fly_in'));
  // Stops just before the landing, when the moon is level with the rabbit to within half a unit
  // but the count still says 1. A missing rabbit becomes NaN, which makes the check fail.
  run.screen.wait(2.07);
  const [moon, rabbit] = ['item_fly_in', 'rabbit'].map((name) => run.find(name)?.worldPosition.x);
  expect(moon).toBeCloseTo(rabbit ?? Number.NaN, 0);
  expect(count?.string).toBe('1');
  await run.runUntil(() => !run.find('item_fly_in'));
  expect(count?.string).toBe('2');
});

test('the rules of the ranking lead to the board from the second time on, as long as the event is open', async () => {
  const run = await start();
  await enter(run);
  run.finger.tap('rank_button');
  await run.runUntilShown('rank_rule_view');
  run.finger.tap('rank_rule_view/sheet/hint');
  run.screen.wait(1);
  expect(run.find('step_8')).toBeNull();
  run.finger.tap('rank_rule_view/sheet/hint');
  await run.runUntil(() => !run.find('rank_rule_view'));
  run.screen.wait(1);
  run.finger.tap('rank_view/panel/tip');
  await run.runUntilShown('step_8');
  run.tapTwice('step_8');
  await run.runUntil(() => !run.find('rank_view') && !run.find(WINDOW));
  expect([BoardController.curBoardType, run.logged]).toEqual([BoardType.MAIN, []]);

  // One second past the closing time, even a later showing of the rules has to come without
  // step_8.
  TickManager.syncTimestamp(TickManager.timestamp + (event().activity?.intervalToClose() ?? 0) + 1);
  Entry.require(rankControllers.rule.midAutumn).showView();
  await run.runUntilShown('rank_rule_view');
  expect(run.find('step_8')).toBeNull();
});

test('each of two quick taps puts a moon on the board, both are still there after the app was killed, and a double tap delivers a cake once', async () => {
  const run = await start();
  event().userMiniBoardData.unclaimedData.addItem(BASE_ITEM_ID);
  await enter(run);
  run.tapTwice('add');
  // Nothing waits between the taps and this check, so both moons have to be in the data at once.
  expect([mini().gameBoard.freeItems.length, !!run.find(WINDOW)]).toEqual([4, true]);
  for (const place of ['0,4', '1,4']) putOnCell(mini(), place, FULL_MOON);
  run.screen.wait(2);
  run.finger.tap('new_level/continue').drag(pointOf('0,4'), pointOf('1,4'), 0.1);
  run.screen.wait(2);
  const items = itemsOn(mini());

  await run.open();
  await run.runUntilShown('tab_bar');
  expect(itemsOn(mini())).toEqual(items);
  await toBoard(run);
  await enter(run);
  const before = energy();
  const offered = () =>
    run.find('award_container/goods_layer/tile/amount')?.component(Label).string;
  // One delivery brings 15 energy, so a second one from the double tap would raise the difference
  // below to 30.
  run.tapTwice('goto_reward');
  await run.runUntilShown('reward_view');
  // The window shows the next prize only after the player has seen this one.
  expect([energy() - before, offered(), run.logged]).toEqual([15, '×15', []]);
  const told = vi.spyOn(TipsManager.instance, 'show');
  await run.tapThroughRewards();
  expect(told).toHaveBeenCalledWith('reward_in_lane');
  expect(offered()).not.toBe('×15');
});

test('if the run ends while a finger drags a prize, it is paid once, and the final window opens at once', async () => {
  const run = await start();
  await enter(run);
  const board = mini();
  putOnCell(mini(), '0,4', SPARKS);
  const [from, to] = [pointOf('0,4'), pointOf('2,2')];
  run.finger.press(from).moveTo(to);
  TickManager.syncLocalTime(TickManager.timestamp + (event().activity?.intervalToClose() ?? 0));
  // The finger is still down when the event ends, so its release comes too late to move the prize.
  // It must turn up among the unclaimed items exactly once.
  await run.runUntil(() => !event().activityId);
  run.finger.release();
  await run.runUntil(() => !run.find(WINDOW));
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  expect([box.countOf(SPARKS), itemsOn(board)]).toEqual([1, {}]);
  await run.runUntilShown('mid_autumn_end_view');
  expect([BoardController.curBoardType, run.logged]).toEqual([BoardType.MAIN, []]);
});

test('no error is logged if an event removes its board while the colours change', async () => {
  const run = await start();
  await enter(run);
  EventManager.dispatch(EventName.CHANGE_ITEM_BG);
  // The view is destroyed in the same turn as the dispatch, so work that the event has put off
  // would find it gone.
  Entry.require(MidAutumnActivityViewController).destroyView();
  run.screen.wait(1);
  expect(run.logged).toEqual([]);
});

test('the final window shows everything that it pays', async () => {
  const run = await start();
  const left = [CAKE, CAKE, FULL_MOON, SPARKS, '10216', '10230'];
  // The first five items go to '0,4' up to '4,4', and the sixth, with index 5, goes to '0,3'.
  for (const [index, itemId] of left.entries())
    putOnCell(mini(), `${index % 5},${index < 5 ? 4 : 3}`, itemId);
  TickManager.syncLocalTime(TickManager.timestamp + (event().activity?.intervalToClose() ?? 0));
  await run.runUntilShown('mid_autumn_end_view');
  // Inactive children don't count. Two cakes make 4 entries, the prizes 3 and the stars 1, which
  // gives 8.
  const shown = run.find('mid_autumn_end_view/panel/goods_layer')?.children;
  // Two kinds of goods for each cake, three prizes, and the stars for the moons.
  expect(shown?.filter(({ active }) => active)).toHaveLength(8);
});
