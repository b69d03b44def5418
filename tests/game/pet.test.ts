/*
 * Plays the pet event by touch on the main board: snacks are fed to a cat or delivered for an
 * order, and both pay into the pet's pass. Tests begin with start(), which leaves a board without
 * free items, then use put() to place items and order() to open a limited order. Feeding a snack
 * that the order needs raises a question, which tryToFeed() brings up. The tests cover the guides'
 * order, the expiry of orders, the question, and what closes when the event ends.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { snack } from '../../content/tables/main-chains';
import { isInBoard } from '../../src/activities/pages';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { starOrEnergyItemReplacing } from '../../src/board/model/retire-chains';
import { wareHouse } from '../../src/board/model/ware-house';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { clock } from '../../src/engine';
import { CupId } from '../../src/events/cup/cup-define';
import { PetLimitTask } from '../../src/events/pet/pet-limit-task';
import { PetPassCardController } from '../../src/events/pet/pet-pass-card-controller';
import { PetUsePromptViewController } from '../../src/events/pet/pet-windows';
import { isMainBoardTop } from '../../src/guide/conditions';
import { isGuideDue, isGuideRunning } from '../../src/guide/guide-gates';
import { GuideManager } from '../../src/guide/guide-manager';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { rankControllers } from '../../src/passcard/rank/rank-view-controllers';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { passWindowOptions } from '../../src/passcard/window/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { boardView } from '../../tools/bot/touch';
import { followGuide, markGuidesUnseen, openBoard, setClockAhead } from '../support/play-by-touch';
import { startWithEvent } from '../support/quiet-player';
import type { GameRun } from './start-game';

const PROMPT = 'pet_use_prompt_view';
const pet = () => PetPassCardController.instance;
/**
 * The points in the pet's pass, which both fed snacks and paid orders increase.
 */
const fish = () => passOf('pet').passCardValue;

/**
 * Starts the event, confirms its rules and waits on the main board for the cat's entrance. The run
 * is closed when the test finishes, even if a later step here fails.
 */
async function start(): Promise<GameRun> {
  const run = await startWithEvent('pet', 11, 'PetRuleViewTask');
  onTestFinished(() => run.close());
  await run.runUntilShown('pet_rule_view');
  run.tapTwice('ok_btn');
  await openBoard(run);
  await run.runUntilShown('pet_entrance');
  // Removes the free items, so that put() finds empty cells and no snack from the starting board
  // can trigger a guide or fill an order.
  for (const grid of mainBoard().gameBoard.boardGrids) if (grid.freeItem) grid.item = null;
  return run;
}

/**
 * Places an item in the first empty cell and announces the change, as code that reacts to the
 * board wouldn't otherwise hear of a direct assignment. The cast assumes that a cell is free; on a
 * full board the assignment would throw.
 */
function put(itemId = ''): GameBoardGrid {
  const grid = mainBoard().gameBoard.boardGrids.find(({ item }) => !item) as GameBoardGrid;
  grid.item = ItemFactory.createItem(itemId);
  announceChangeAndDiscoveries(mainBoard());
  return grid;
}

/**
 * Opens an order on the main board, waits for its card and returns its task, whose row names the
 * items it needs and what it pays.
 */
async function order(run: GameRun): Promise<PetLimitTask> {
  pet().data.hadGift = true;
  TaskManager.instance.autoOpenTasks(BoardType.MAIN);
  await run.runUntilShown('pet_limit_task_bottom');
  // It must be the first in the row of order cards, because it is open for a limited time.
  const [first] = TaskManager.instance.getSortAllDoingTasks(BoardType.MAIN);
  expect(first).toBeInstanceOf(PetLimitTask);
  return first as PetLimitTask;
}

/**
 * Taps the item until the question appears, three taps at a time, since a tap may come while the
 * board isn't ready for it. It returns with the question still open, and the caller decides how to
 * answer.
 */
async function tryToFeed(run: GameRun, grid: GameBoardGrid): Promise<void> {
  const point = boardView().toScreen(grid.center);
  await run.runUntil(() => {
    run.finger.tap(point).tap(point).tap(point);
    return run.find(PROMPT);
  });
  await run.runUntilShown(PROMPT);
}

test('guides lead from the first snack to an order, which is paid once', async () => {
  const run = await start();
  markGuidesUnseen('PetItemUseChecker', 'PetItemMergeChecker', 'PetTaskChecker');
  put(itemIdOf(snack, 1));
  await followGuide(run, 'PetItemUseChecker');
  // The first of the two taps that feed the cat has selected the snack.
  expect(boardView().selectItem?.item?.itemId).toBe(itemIdOf(snack, 1));
  // A second snack of the same level gives the merge guide a pair, and the result must be the
  // snack of level 2.
  put(itemIdOf(snack, 1));
  await followGuide(run, 'PetItemMergeChecker');
  const left = mainBoard().gameBoard.boardGrids.flatMap(({ freeItem }) => freeItem?.itemId ?? []);
  expect(left).toContain(itemIdOf(snack, 2));

  const { row } = await order(run);
  await followGuide(run, 'PetTaskChecker');
  // Fills the order completely, after which its card can be tapped to deliver it.
  for (const itemId of row.taskItems) put(itemId);
  run.screen.wait(1.5);
  run.tapTwice('pet_limit_task_bottom');
  await run.runUntilShown('pass_card_view');
  // The card was tapped twice, so a second payment would show here as twice the bonus and twice
  // the deduction. An empty log means that nothing was reported on the way.
  expect([fish(), pet().data.scorePool, run.logged]).toEqual([row.bonus, -row.deduct, []]);
});

test('an order that appears during the lesson about the first snack gets its own lesson after it', async () => {
  const run = await start();
  markGuidesUnseen('PetItemUseChecker', 'PetTaskChecker');
  put(itemIdOf(snack, 1));
  // Waits until the first lesson is really running. If the order came earlier, the test wouldn't
  // cover an order that interrupts a lesson.
  await run.runUntil(() => GuideManager.instance.runningChecker === 'PetItemUseChecker');
  await order(run);
  run.screen.wait(1);
  await followGuide(run, 'PetItemUseChecker');
  run.screen.wait(1);
  put(itemIdOf(snack, 3));
  await followGuide(run, 'PetTaskChecker');
});

test('a player who delivered an order before its lesson could appear gets none for the next order', async () => {
  const run = await start();
  markGuidesUnseen('PetTaskChecker');
  // The window that introduces the cat has to appear before the lesson.
  PlayerManager.instance.userData.activityData.runFlags = [];
  const { row } = await order(run);
  for (const itemId of row.taskItems) put(itemId);
  run.screen.wait(1.5);
  // All items are there and the order could be delivered, but the lesson still isn't due, because
  // the introduction counts as not yet shown.
  expect(isGuideDue('PetTaskChecker')).toBe(false);
  run.tapTwice('pet_limit_task_bottom');
  await run.runUntilShown('pass_card_view');
  passWindowOf('pet').hideView();
  await run.runUntil(() => !run.find('pass_card_view'));

  // Clears the time of the last order, so that the next one can open at once instead of after a
  // pause.
  pet().data.lastSendTs = 0;
  await order(run);
  run.screen.wait(2);
  // The first value shows that no window covers the board. Without it, the missing lesson could
  // simply be one that is waiting for a window to close.
  expect([isMainBoardTop(), isGuideDue('PetTaskChecker'), isGuideRunning()]).toEqual([
    true,
    false,
    false,
  ]);
});

test('the first snack gets its lesson only after the window that introduces the cat', async () => {
  const run = await start();
  markGuidesUnseen('PetItemUseChecker');
  // This window can be late if several events open at once, because some time must pass between two
  // pop-ups. The lesson has to wait for it.
  PlayerManager.instance.userData.activityData.runFlags = [];
  PopupJudge.request('PetRuleViewTask');
  put(itemIdOf(snack, 1));
  // The snack is on the board for 20 seconds with neither a lesson nor the window. Only after
  // another 110 seconds does the test expect the window, and the lesson is followed after that.
  run.screen.wait(20);
  expect([isGuideRunning(), run.find('pet_rule_view')]).toEqual([false, null]);
  run.screen.wait(110);
  await run.runUntilShown('pet_rule_view');
  run.tapTwice('ok_btn');
  await run.runUntil(() => !run.find('pet_rule_view'));
  put(itemIdOf(snack, 3));
  await followGuide(run, 'PetItemUseChecker');
});

test('an order can expire while an item is missing, even after a restart, but not while it is ready', async () => {
  const run = await start();
  const task = await order(run);
  const grids = task.row.taskItems.map((itemId) => put(itemId));
  const handler = TaskManager.instance.getTaskHandler(TaskType.PetLimitTask);
  // Sets a limit that the following wait of 3 seconds exceeds. The card must stay nevertheless,
  // since every item it asks for is on the board.
  handler?.setTaskLimitedTimeData(task, 1);
  const isThere = () => run.find('pet_limit_task_bottom') !== null;
  run.screen.wait(3);
  expect(isThere()).toBe(true);
  await run.open();
  await openBoard(run);
  run.screen.wait(3);
  expect(isThere()).toBe(true);
  // Reopening the game builds a new board, so the cells kept from before no longer belong to it.
  // The items are found again by their ids. If an id occurs twice, the second search finds the
  // second item, because the first cell has been emptied by then.
  for (const { item } of grids) {
    const grid = mainBoard().gameBoard.boardGrids.find((one) => one.item?.itemId === item?.itemId);
    if (grid) grid.item = null;
  }
  // With the items gone, the limit that passed long ago takes effect and the card disappears.
  announceChangeAndDiscoveries(mainBoard());
  run.screen.wait(3);
  expect(isThere()).toBe(false);
});

test("a snack that an order needs is fed only after a question, and can't be fed after the end of the event", async () => {
  const run = await start();
  markGuidesUnseen('PetItemUseChecker');
  const [wanted = ''] = (await order(run)).row.taskItems;
  const grid = put(wanted);
  const worth = grid.item?.itemConfig.useResnum;
  run.screen.wait(1);
  // The guide for feeding is unseen, but it must not start with a snack that the order needs, as
  // it would teach the player to feed it away.
  expect(isGuideRunning()).toBe(false);
  await tryToFeed(run, grid);
  run.finger.tap('keep_btn');
  await run.runUntil(() => !run.find(PROMPT));
  // Keeping the snack leaves it in its cell and pays nothing.
  expect([grid.item?.itemId, fish()]).toEqual([wanted, 0]);

  await tryToFeed(run, grid);
  run.tapTwice('use_btn');
  await run.runUntil(() => !grid.item);
  // Using it pays the value from the item's own configuration, once, even though the button was
  // tapped twice.
  expect(fish()).toBe(worth);

  const last = put(wanted);
  await tryToFeed(run, last);
  // Moves the clock to the end of the event while the question is still open. The question and the
  // order card must both close without an answer.
  setClockAhead(run, pet().activity?.intervalToClose() ?? 0);
  await run.runUntil(() => !run.find(PROMPT) && !run.find('pet_limit_task_bottom'));
  // The snack isn't fed: its cell now holds the item that replaces it after the event, and the
  // cat's entrance is gone.
  expect([last.item?.itemId, run.find('pet_entrance')]).toEqual([
    starOrEnergyItemReplacing(wanted),
    null,
  ]);
  expect(run.logged).toEqual([]);
});

test('a player who continues to tap where the question appears does not feed the snack by accident', async () => {
  const run = await start();
  const [wanted = ''] = (await order(run)).row.taskItems;
  await tryToFeed(run, put(wanted));
  // Copies the position while the button still exists, because the next step closes the window it
  // belongs to.
  const place = { ...run.find('use_btn')!.worldPosition };
  run.finger.tap('keep_btn');
  await run.runUntil(() => !run.find(PROMPT));

  const answer = vi.fn();
  run.finger.tap(place);
  // Asks directly instead of tapping a snack, so the mock records whether the promise was ever
  // answered.
  void Entry.require(PetUsePromptViewController).ask().then(answer);
  // Taps the same spot every 0.2 seconds, about 2.4 seconds in all, where the button to use the
  // snack appears. The question must still be open afterwards, with no answer given.
  for (let taps = 0; taps < 12; taps++) {
    run.finger.tap(place);
    run.screen.wait(0.2);
  }
  expect([run.find(PROMPT) !== null, answer.mock.calls]).toEqual([true, []]);
});

test('the question about using items from the warehouse closes when the order ends', async () => {
  const run = await start();
  // Moves each item from its cell into the warehouse, so the order can be filled only from there
  // and a tap on its card asks first.
  for (const itemId of (await order(run)).row.taskItems)
    wareHouse.storeFromCell(mainBoard(), put(itemId));
  run.screen.wait(1);
  run.finger.tap('pet_limit_task_bottom');
  await run.runUntilShown('board_order_view');
  setClockAhead(run, pet().activity?.intervalToClose() ?? 0);
  await run.runUntil(() => !run.find('board_order_view'));
});

test("a player who feeds the cat on a cup's board stays there", async () => {
  const run = await start();
  const modules = Entry.require(TabBarManager);
  void modules.switchBetween(GameModule.Main, GameModule.Cup, CupId.WINTER, TabStage.Board);
  // Waits for the curtain to go as well, since the module and the board alone don't show that the
  // change is complete.
  await run.runUntil(() => modules.isInCupModule && isInBoard() && !run.find('curtain'));
  passOf('pet').getAllRewards();
  passOf('pet').firstOpen = false;
  for (const [open, button] of [
    [() => passWindowOf('pet').showView(), 'collectBtn'],
    [() => Entry.require(rankControllers.rule.pet).showView(undefined), 'step_8'],
  ] as const) {
    open();
    await run.runUntilShown(button);
    // Waits because the steps of the rules appear one after another.
    run.screen.wait(4);
    run.finger.tap(button);
    await run.runUntil(() => !run.find(button));
    const closed = clock.time;
    // Stops as soon as the game has gone back to the main module, or after two seconds without
    // that. The check below then fails with the name of the button that caused it.
    await run.runUntil(() => modules.isInMainModule || clock.time > closed + 2);
    expect([modules.isInCupModule, isInBoard()], button).toEqual([true, true]);
  }
});

test('the rules of the pass can still be read on the day after the event', async () => {
  const run = await start();
  // Goes one second past the end. The wait after opening shows that the rules aren't closed again
  // just because the event is over.
  setClockAhead(run, (pet().activity?.intervalToClose() ?? 0) + 1);
  passWindowOptions.pet?.openRules?.();
  await run.runUntilShown('pet_rule_view');
  run.screen.wait(2);
  expect(run.find('pet_rule_view')).not.toBeNull();
});
