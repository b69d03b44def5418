/*
 * Follows the task pass and the rose order through a running game, from the entrance button to the
 * final rewards. Progress is mostly reported by event or added to the pass directly, and days go
 * by through setting the clock forward. The checks then concern the windows: which one appears,
 * which one must close for it, and what must not cover or block the board. Tests that start in the
 * middle of a pass call `beginFirstRun` after setting the player's level.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { popups } from '../../src/activities/popups/ports';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { ClientButtonType } from '../../src/core/button-types';
import { DAY } from '../../src/core/calendar-time';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { PrefUtils } from '../../src/core/pref-utils';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { clock } from '../../src/engine';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { RoseOrderController } from '../../src/passcard/rose-order/rose-order-controller';
import { passTaskItemId } from '../../src/passcard/rose-order/rose-pass-task';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import {
  MainBpTaskViewController,
  MainLineUnlockViewController,
} from '../../src/passcard/task-pass/task-pass-windows';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { adWindows, skipAdCard } from '../../src/platform/ads/ports';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType, TaskDetailType } from '../../src/player/resource-type';
import { boardOf } from '../../src/tasks/player-items';
import { TaskManager } from '../../src/tasks/task-manager';
import { LevelInfoViewController } from '../../src/ui/level/level-info-view-controller';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { isOnScreen } from '../support/content-harness';
import { fileFaults } from '../support/file-faults';
import { openBoard } from '../support/play-by-touch';
import { allowOnlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

const { MAIN } = BoardType;
const announcements = ['main_line_unlock_view', 'main_line_welcome_back_view'];
let run: GameRun;

const record = () => PlayerManager.instance.userData;
/**
 * Reports progress as an event, so a test can complete tasks without making the moves on the
 * board.
 */
const count = (type: TaskDetailType, amount: number) =>
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type, count: amount });

beforeEach(async () => {
  run = await GameRun.start();
  // Every video ends as watched at once, so no test has to wait for one.
  stubSlot(adWindows, { playStandInVideo: async () => 'watched' });
});
afterEach(() => run.close());

test('the task pass can be started, counts tasks on the board, celebrates a new level, and announces a new day', async () => {
  record().playerData.level = 7;
  const { MAIN_LINE_BP } = ClientButtonType;
  await run.runUntil(() => run.controller(MainViewController).revealEntrance(MAIN_LINE_BP));
  // Buttons ignore taps in the first moment after they have appeared.
  run.screen.wait(0.3);
  run.finger.tap(`entrance_${MAIN_LINE_BP}`);
  await run.runUntilShown('main_line_open_panel_view');
  run.tapTwice('go_btn');
  await run.runUntilShown('main_bp_task_view');
  run.tapTwice('main_bp_task_view/panel/go_btn');
  await run.runUntilShown('game_board');

  count(TaskDetailType.MERGECOUNT, 1);
  await run.runUntilShown('main_bp_achieve_task_item');
  // The card for the first task must be gone before more progress is reported. Otherwise the next
  // counts would fall into its display.
  await run.runUntil(() => !isOnScreen('main_bp_achieve_task_view'));
  for (const type of [TaskDetailType.POWER, TaskDetailType.STAR]) count(type, 500);
  count(TaskDetailType.OREDER, 50);
  // More points arrive while the card is still counting. The new level must be celebrated all the
  // same.
  run.screen.wait(1.7);
  count(TaskDetailType.MERGECOUNT, 50);
  // The pass window opening by itself is the celebration of the new level.
  await run.runUntil(() => passWindowOf('mainLine').view?.isActive());

  // The restriction applies from here on, since the call is evaluated at once. The function that
  // it returns runs when the test is over.
  onTestFinished(allowOnlyPopups('MainLineUnlockViewTask', 'MainLineWelcomeViewTask'));
  TickManager.syncLocalTime(TickManager.timestamp + DAY);
  await run.runUntilShown('main_line_unlock_view');
  // The pass window was left open from the celebration. The announcement of the new day has to
  // close it.
  expect(passWindowOf('mainLine').isViewVisible).toBe(false);
  run.finger.tap('go_btn');
  await run.runUntil(() => run.controller(MainBpTaskViewController).view?.isActive());
  expect(MainBPController.instance.RefreshFlag).toBe(false);

  stubSlot(popups, { DoubleBetTask: undefined });
  // Windows that are still open must close when a window announces the next tasks.
  for (const [days, news] of [
    [4, 'main_line_welcome_back_view'],
    // Waits for 30 hours, because tasks for catching up that appear at midnight stay for 29 hours.
    [1.25, 'main_line_unlock_view'],
    [4, 'main_line_welcome_back_view'],
  ] as const) {
    TickManager.syncLocalTime(TickManager.timestamp + days * DAY);
    run.screen.wait(2);
    await run.runUntil(() => !Entry.require(PopupJudge).showing);
    // The clock is read only once no popup is showing any more, so that the limit of five seconds
    // covers nothing but the wait for the news.
    const since = clock.time;
    await run.runUntilShown(news);
    expect(clock.time - since).toBeLessThan(5);
    expect(announcements.filter((name) => run.find(name))).toEqual([news]);
  }
});

test('after several days away, only one window appears: the one that welcomes the player back and announces the new tasks', () => {
  record().playerData.level = 7;
  MainBPController.instance.beginFirstRun();
  const news = ['MainLineUnlockViewTask', 'MainLineWelcomeViewTask'] as const;
  // The jumps add up: the first is one day after the start of the run, the second another four
  // days later. The predicates are asked directly, so no window has to open.
  const due = [1, 4].map((days) => {
    TickManager.syncLocalTime(TickManager.timestamp + days * DAY);
    // Gives the game a little over a second to notice the new date before the popups are asked.
    run.screen.wait(1.1);
    return news.filter((name) => popups[name]?.predicate());
  });
  expect(due).toEqual([[news[0]], [news[1]]]);
});

test('the player can continue to merge while the message about a completed task is loading', async () => {
  record().playerData.level = 7;
  MainBPController.instance.beginFirstRun();
  onTestFinished(allowOnlyPopups());
  await openBoard(run);
  fileFaults.set('passcard_mainlinebp', { after: 8 });
  onTestFinished(() => fileFaults.clear());
  count(TaskDetailType.MERGECOUNT, 1);
  // Stops at whichever comes first, the blocking screen or the message. Waiting for the message
  // alone could miss a block that had already gone.
  await run.runUntil(() => run.find('waiting') ?? run.find('main_bp_achieve_task_item'));
  // The hit count proves that the loading was really disturbed. Without it, the test would also
  // pass if the files had been loaded before.
  expect([run.find('waiting'), fileFaults.hitCount > 0]).toEqual([null, true]);
});

test("points fly to the pass's card above the board, but not across a window that covers it", async () => {
  record().playerData.level = 7;
  MainBPController.instance.beginFirstRun();
  onTestFinished(allowOnlyPopups());
  await openBoard(run);
  const fly = vi.spyOn(run.controller(StatusBarViewController), 'showResAnimation');
  passOf('mainLine').addExpAndUplevel(5);
  run.screen.wait(2.5);
  // The spy is never reset, so this count covers the whole test. The same check at the end
  // therefore means that the second points didn't fly.
  expect(fly).toHaveBeenCalledOnce();
  // Opens a window over the board. The points that follow are still added to the pass, but without
  // a flight.
  run.controller(LevelInfoViewController).showView(undefined);
  await run.runUntilShown('level_info_view');
  passOf('mainLine').addExpAndUplevel(5);
  run.screen.wait(2.5);
  expect(fly).toHaveBeenCalledOnce();
});

test("the pass's card above the board disappears after the last level, even if that level was bought", async () => {
  record().playerData.level = 7;
  MainBPController.instance.beginFirstRun();
  onTestFinished(allowOnlyPopups());
  await openBoard(run);
  // The card must have been visible first, or its absence at the end would prove nothing.
  await run.runUntilShown('bp_task_view');
  const pass = passOf('mainLine');
  const { lastFixedLevel } = pass.levels;
  // Adds at least what all missing levels cost. The last level is then reached by purchase,
  // without any points being earned.
  PlayerManager.instance.userResData.addResource(
    ResourceType.Diamond,
    pass.priceToReachLevel(lastFixedLevel),
  );
  expect(pass.buyLevelsUpTo(lastFixedLevel)).toBe('bought');
  await run.runUntil(() => !run.find('bp_task_view'));
});

test('if a run ends while a window with its news is open, this window closes so that the final rewards can appear', async () => {
  onTestFinished(allowOnlyPopups());
  record().playerData.level = 7;
  MainBPController.instance.beginFirstRun();
  // Gives the run some levels, so that there are rewards left to hand out when it ends.
  passOf('mainLine').addExpAndUplevel(400);
  run.controller(MainLineUnlockViewController).showView(undefined);
  await run.runUntilShown('main_line_unlock_view');
  // One minute past the end of the run, while the window with the news is still open.
  TickManager.syncLocalTime(MainBPController.instance.endShowTime + 60);
  await run.runUntilShown('reward_view');
  expect(run.find('main_line_unlock_view')).toBeNull();
});

test('the rose order can be replaced once for a video, and pays its roses onto the board and into the box of waiting items', async () => {
  await run.restartWithEvents('rose');
  // Comes after the restart, so that the restriction applies to the game that is now running.
  onTestFinished(allowOnlyPopups());
  record().playerData.level = 12;
  stubSlot(skipAdCard, { offer: async () => true });
  const roses = RoseOrderController.instance;
  Entry.require(TabBarManager).jumpToMainBoard();
  await run.runUntilShown('game_board');
  const first = roses.order;
  await run.runUntilShown('rose_pass_task_bottom');
  run.tapTwice('rose_pass_task_bottom/refresh_btn');
  // A replacement is recognised by identity: the controller holds another order object than
  // before.
  await run.runUntil(() => roses.order !== first);
  run.screen.wait(1);
  expect(PrefUtils.getInt('rose_pass_task_refresh_count', 0)).toBe(1);
  // The button disappears after the one replacement. It is back when a minute has passed, as the
  // check after the wait shows.
  expect(isOnScreen('refresh_btn')).toBe(false);
  // The test runs faster than the server's clock, so a reply may set the game's clock back by some
  // seconds.
  run.screen.wait(60 + 15);
  expect(isOnScreen('refresh_btn')).toBe(true);

  // Fails the test if there is no order, and lets the code below rely on one.
  const order = roses.order ?? expect.unreachable();
  const grids = boardOf(MAIN)?.gameBoard.boardGrids ?? [];
  const wanted = order.taskItems.map(({ goodId }) => goodId);
  // Fills all the empty cells, first with the wanted items and then with others. The list of empty
  // cells is made before the loop starts, so filling them doesn't shift the index.
  for (const [index, grid] of grids.filter(({ isEmpty }) => isEmpty).entries()) {
    grid.item = ItemFactory.createItem(wanted[index] ?? '10241');
  }
  const delivery = TaskManager.instance.deliver(order, MAIN, { x: 0, y: 0 });
  const gifts = delivery?.gifts.filter(({ itemId }) => itemId === passTaskItemId) ?? [];
  expect(gifts).toHaveLength(order.rewardItems[0]?.count ?? 0);
  // On the full board, only the cells of the delivered items become free. With two wanted items
  // and five roses, two roses would get a cell and the other three would have none and go into the
  // box.
  expect(gifts.filter(({ grid }) => grid)).toHaveLength(wanted.length);
  expect(roses.order).toBeDefined();
  // The delivery must bring a new order at once, not leave the finished one in place.
  expect(roses.order).not.toBe(order);
});
