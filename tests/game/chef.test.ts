/*
 * Plays the kitchen event by touch and checks what the player sees against the board, the pass,
 * the orders and the guide. Most tests start a run, join the event, and pass through the rules
 * window into the kitchen, which counts as entered once the oven is there and the curtain is gone.
 * Model changes made by a test go through the same singletons that the game uses, so they have to
 * happen at the right moment of the run. Short waits let the game play on, while `syncLocalTime`
 * jumps ahead, for example to the end of the event.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { chefCardBox } from '../../content/tables/main-chains';
import { isAtBoard } from '../../src/activities/pages';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import type { PopupName } from '../../src/activities/popups/popup-order';
import { popups } from '../../src/activities/popups/ports';
import type { BaseItem } from '../../src/board/model/base-item';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { MachineType } from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { CardOrderController } from '../../src/cards/orders/card-order-controller';
import type { MatchCardTask } from '../../src/cards/orders/card-tasks';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock } from '../../src/engine';
import { ChefController } from '../../src/events/chef/chef-controller';
import { canShowPassCardOrRank } from '../../src/events/chef/chef-pass';
import {
  ChefBoardViewController,
  ChefDescViewController,
  enterKitchenOrExplain,
} from '../../src/events/chef/chef-windows';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { GuideManager } from '../../src/guide/guide-manager';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { playerPorts } from '../../src/player/ports';
import { ResourceType } from '../../src/player/resource-type';
import { BuildRoomViewController } from '../../src/rooms/building/build-room-view-controller';
import type { BaseTask } from '../../src/tasks/base-task';
import { TaskState, TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { statusPorts } from '../../src/ui/status/ports';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { followGuideHand, forcedStep } from '../../tools/bot/follow-guide';
import { fileFaults } from '../support/file-faults';
import { markGuidesUnseen, openBoard } from '../support/play-by-touch';
import { startWithEvent } from '../support/quiet-player';
import type { GameRun } from './start-game';

/**
 * The first two are the ingredients that the oven turns into the third. The last is put into the
 * kitchen's waiting box to bring out the first orders.
 */
const [BROCCOLI, CHEESE, FONDUE, FARM] = ['1620015', '1620025', '1620062', '1620008'];

const chef = () => ChefController.instance;
/**
 * The cast hides that the board is undefined once the event has closed, so this helper and `count`
 * are for use while the kitchen exists.
 */
const board = () => chef().userChefData.board as BoardData;
const count = (id: string) => board().gameBoard.freeItems.filter((one) => one.itemId === id).length;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

async function start(level = 16, ...popups: PopupName[]): Promise<GameRun> {
  const run = await startWithEvent('chef', level, ...popups);
  onTestFinished(() => run.close());
  return run;
}

/**
 * Needs the room page, where the event's button is. The double tap on the rules window must lead
 * into the kitchen just once, and returning before the curtain is gone would let later taps hit
 * it.
 */
async function enter(run: GameRun): Promise<void> {
  await run.runUntilShown('center_button');
  run.finger.tap('center_button');
  await run.runUntilShown('chef_rule_view');
  run.tapTwice('ok_btn');
  await run.runUntilShown('machine_oven');
  await run.runUntil(() => !run.find('curtain'));
}

test('the curtain opens only when the tab bar and the window before the kitchen are gone', async () => {
  const run = await start();
  chef().tryParticipateIn();
  await run.runUntilShown('center_button');
  run.finger.tap('center_button');
  await run.runUntilShown('chef_rule_view');
  run.finger.tap('ok_btn');
  // Stops while the curtain is still moving away. Waiting until it is gone would be too late to
  // notice a tab bar or window that was visible behind it for a moment.
  await run.runUntil(() => run.find('machine_oven') && (run.find('curtain')?.y ?? 0) > 50);
  expect(['tab_bar', 'chef_rule_view', 'popup/mask'].filter((left) => run.find(left))).toEqual([]);
});

/** Puts an item on the kitchen's board. Returns its position on the screen. */
function putOnBoard(itemId: string) {
  const view = GameBoardView.findByType(BoardType.CHEF) as GameBoardView;
  // The same cell is used each time and its content is overwritten, so an earlier item has to be
  // dragged away before the next call.
  const cell = board().gameBoard.gridAt({ x: 3, y: 2 }) as GameBoardGrid;
  cell.item = ItemFactory.createItem(itemId);
  // The item was written straight into the model, so the view has to be told to draw it before a
  // finger can drag it.
  view.showChanges();
  return view.toScreen(cell.center);
}

test.each(['210068', '210071'])(
  'the guide leads from the recipe to the first dish and to the menu, even if the app is killed at step %s',
  async (killedAt) => {
    const run = await start();
    markGuidesUnseen('ChefRookieChecker');
    await enter(run);
    // One set collects the steps from before and after the restart, so a step that is repeated
    // after the kill counts once and the total stays at seven.
    const steps = new Set<string | undefined>();
    await run.runUntil(() => {
      if (followGuideHand(run.finger)) steps.add(forcedStep()?.configId);
      return forcedStep()?.configId === killedAt;
    });
    run.screen.wait(1.5);
    // Opens the game again in the middle of the lesson. The player lands in the room and has to
    // enter the kitchen again, where the guide must pick up the lesson.
    await run.open();
    await run.runUntilShown('tab_bar');
    await enter(run);
    let pointedAtNothing = false;
    await run.runUntil(() => {
      // This look at the oven comes before the guide's hand is followed, because that tap can
      // change the state. While a dish is cooking there is nothing to tap, so no hand may be
      // shown.
      const layer = run.controller(ChefBoardViewController).view?.machineLayer;
      const isBaking = layer?.machineWithType(MachineType.OVEN)?.machine.data.curWorkCdTime;
      if (isBaking && run.find('pointer/hand')) pointedAtNothing = true;
      if (followGuideHand(run.finger)) steps.add(forcedStep()?.configId);
      return !forcedStep();
    });
    await run.runUntilShown('atlas_view');
    expect([steps.size, passOf('chef').passCardValue]).toEqual([7, 6]);
    expect(pointedAtNothing).toBe(false);
    expect(run.logged).toEqual([]);
  },
);

test('a dish continues to cook after the app was killed, and double taps pay and serve it only once', async () => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  run.finger.drag(putOnBoard(BROCCOLI), 'machine_oven', 0.1);
  run.screen.wait(0.5);
  // A tap on an ingredient in the oven gives it back to the board, as long as the dish has not
  // been started.
  run.finger.tap('machine_oven/item_container/chef_machine_item');
  expect(count(BROCCOLI)).toBe(1);
  await run.runUntil(() => !run.find('machine_container'));
  // Both items can use the same cell because the first is dragged into the oven before the second
  // is created. The second ingredient completes the recipe.
  for (const itemId of [BROCCOLI, CHEESE]) run.finger.drag(putOnBoard(itemId), 'machine_oven', 0.1);
  await run.runUntilShown('machine_container');
  await run.runUntilShown('chef_task_bottom');
  expect(run.find('target_item_question')).not.toBeNull();

  await run.open();
  await run.runUntilShown('tab_bar');
  await enter(run);
  const before = diamonds();
  run.finger.tap('machine_oven');
  run.tapTwice('machine_speedup');
  // The price of 2 diamonds is paid once; a second payment would leave `before - 4`. The dish is
  // still in the oven at this point, so the board has none yet.
  expect([diamonds(), count(FONDUE)]).toEqual([before - 2, 0]);
  run.screen.wait(0.5);
  run.tapTwice('machine_oven');
  expect(count(FONDUE)).toBe(1);
  expect(run.logged).toEqual([]);
});

test('a new level of the pass is celebrated in the kitchen, even if the player came directly from the room', async () => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  const pass = passOf('chef');
  // Adds the whole total for level 2, so the level is reached whatever points the pass already
  // has.
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(2));
  await run.runUntilShown('butter_fly_upgrade_view');
  expect(passWindowOf('chef').isViewVisible).toBe(true);
});

test('two slow taps on the back button leave only the kitchen, and a window that loads late does not open', async () => {
  // Registered before the run is started. Vitest calls these hooks in reverse order, so the run is
  // closed first and the faults are cleared afterwards.
  onTestFinished(() => fileFaults.clear());
  const run = await start();
  const report = vi.fn();
  stubSlot(playerPorts, { report });
  chef().tryParticipateIn();
  await openBoard(run);
  run.finger.tap('change/chef');
  await run.runUntil(() => run.find('machine_oven') && !run.find('curtain'));
  run.screen.wait(1);
  // Set only now, so that the kitchen itself loads normally and just the files of the menu arrive
  // late.
  fileFaults.set(/atlas|collection/, { after: 3 });
  run.finger.tap('atlas_btn');
  run.screen.wait(0.5);
  // The position is copied because the button disappears with the kitchen. The second tap then
  // hits the same place on the screen, where the main board is by that time.
  const wayOut = { ...run.find('back_btn')!.worldPosition };
  run.finger.tap(wayOut);
  const next = clock.time + 0.5;
  await run.runUntil(() => clock.time >= next);
  run.finger.tap(wayOut);
  const end = clock.time + 8;
  await run.runUntil(() => clock.time >= end);
  // A hit count above zero proves that the delay was really applied. Without it, the missing
  // window could simply mean that nothing was ever requested.
  expect([fileFaults.hitCount > 0, run.find('atlas_view')]).toEqual([true, null]);
  expect(isAtBoard(BoardType.MAIN)).toBe(true);
  expect(report.mock.calls.filter(([event]) => event === 'activityboard_time')).toEqual([
    ['activityboard_time', { activity_name: 'cook', cook_time: expect.any(Number) }],
  ]);
});

test("bells that fly to the kitchen's event card do not cross the page to which the player returns", async () => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  const bar = run.controller(StatusBarViewController);
  const targetWorldPoint = { x: 80, y: 1300 };
  bar.showResAnimation({ resourceType: ResourceType.Rose, addValue: 6, targetWorldPoint });
  run.screen.wait(0.2);
  // Makes sure that the bells are still on their way when the player leaves, or the check at the
  // end would prove nothing.
  expect(bar.isFlying).toBe(true);
  run.finger.tap('back_btn');
  await run.runUntil(() => !run.find('machine_oven'));
  // The flight must be over while the curtain still covers the screen, so that no bell is seen on
  // the next page.
  expect([!!run.find('curtain'), bar.isFlying]).toEqual([true, false]);
});

test('a tab that unlocks while the player is in the kitchen is shown when they are back in the room', async () => {
  const run = await start(17);
  await run.restartWithEvents('chef', 'cards');
  chef().tryParticipateIn();
  await enter(run);
  markGuidesUnseen('ClickCardTabChecker');
  PlayerManager.instance.userData.playerData.level = 18;
  // Writing the level into the data does not announce it, so the event is sent by hand to trigger
  // what follows a new level.
  EventManager.dispatch(EventName.UP_LEVEL);
  const later = TickManager.timestamp + 40;
  // Normally runs for the full 40 seconds. It stops early only if a guide starts in the kitchen,
  // and the next check then fails at once.
  await run.runUntil(() => isGuideRunning() || TickManager.timestamp > later);
  expect(isGuideRunning()).toBe(false);
  run.finger.tap('back_btn');
  await run.runUntil(() => forcedStep() && run.find('tab_bar'));
  expect(GuideManager.instance.runningChecker).toBe('ClickCardTabChecker');
});

test('the game still asks about an expired order of the main board after a visit to the kitchen', async () => {
  const run = await start(18, 'MatchCardTaskCheckTimeoutTask');
  await run.restartWithEvents('chef', 'cards');
  chef().tryParticipateIn();
  const season = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
  const [order] = season?.getAllTasks() ?? [];
  season?.setTaskState(order as BaseTask, TaskState.DoTasking);
  season?.setTaskLimitedTimeData(order as BaseTask, TickManager.timestamp - 60);
  // Requested before the visit, so the request has to outlast the stay in the kitchen and be
  // answered on the main board.
  PopupJudge.request('MatchCardTaskCheckTimeoutTask');
  await enter(run);
  run.screen.wait(3);
  run.finger.tap('back_btn');
  await openBoard(run);
  await run.runUntilShown('card_task_keep_view');
});

test("an order in the kitchen can't be extended beyond the end of the kitchen", async () => {
  const run = await start(18);
  await run.restartWithEvents('chef', 'cards');
  const season = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
  const orders = (season?.getAllTasks() ?? []) as MatchCardTask[];
  const order = orders.find(({ boardType }) => boardType === BoardType.CHEF) as MatchCardTask;
  TickManager.syncLocalTime((chef().activity?.endOpenTime ?? 0) - 120);
  // With 120 seconds left until the kitchen ends, that is all an extension can give. A precision
  // of -1 accepts a difference of less than 5 seconds.
  expect(CardOrderController.instance.secondsIfKeptNow(order)).toBeCloseTo(120, -1);
});

test('a player who leaves the kitchen to build sees the list of objects first, and then news about rewards and expired orders', async () => {
  const run = await start(18);
  await run.restartWithEvents('chef', 'cards');
  chef().tryParticipateIn();
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Star, 500);
  let told = 0;
  const execute = async () => void told++;
  // Stands in for the news about rewards. Its predicate is true at all times, so nothing but the
  // order of the windows can hold it back.
  stubSlot(popups, { SettledRewardsTask: { urgency: 'owed', predicate: () => true, execute } });
  const season = TaskManager.instance.getTaskHandler(TaskType.MatchCardTask);
  const orders = (season?.getAllTasks() ?? []) as MatchCardTask[];
  const order = orders.find(({ boardType }) => boardType === BoardType.CHEF);
  // Leaves at four slightly different moments after a tap, from the same instant to 0.15 seconds
  // later, because the order of the windows must not depend on timing. The order is made to expire
  // again in each round.
  for (const moment of [0, 0.05, 0.1, 0.15]) {
    enterKitchenOrExplain();
    await run.runUntil(() => run.find('machine_oven') && !run.find('curtain'));
    season?.setTaskState(order as BaseTask, TaskState.DoTasking);
    season?.setTaskLimitedTimeData(order as BaseTask, TickManager.timestamp - 60);
    run.finger.tap('game_item_info_view');
    run.screen.wait(moment);
    run.controller(ChefBoardViewController).jumpToBuild();
    PopupJudge.request('MatchCardTaskCheckTimeoutTask', 'SettledRewardsTask');
    // Accepts either window, so if the wrong one comes first, the next check reports it and the
    // wait does not run on.
    await run.runUntil(() => run.find('build_room_view') ?? run.find('card_task_keep_view'));
    expect([run.find('card_task_keep_view'), told]).toEqual([null, 0]);
    run.controller(BuildRoomViewController).hideView();
    await run.runUntil(() => told > 0);
    told = 0;
  }
});

test.each([
  ['machine', 'chef_desc_view/panel/note'],
  ['result', 'chef_desc_view/panel/icon'],
])("a tap on a recipe's %s gets an answer", async (tapped, hopping) => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  await run.controller(ChefDescViewController).showView(FONDUE);
  await run.runUntilShown('chef_desc_view');
  run.screen.wait(0.5);
  run.finger.tap(tapped);
  // Looks early, because the hop is short and the size would be back to normal after a longer
  // wait.
  run.screen.wait(0.05);
  expect(run.find(hopping)?.scaleX).toBeGreaterThan(1.05);
});

test("a tap skips the pass rules' steps, the next one closes the window, and its button leads into the kitchen", async () => {
  const run = await start();
  chef().tryParticipateIn();
  passWindowOf('chef').showView();
  await run.runUntilShown('pass_card_view');
  await run.runUntil(() => !run.find('allMask'));
  run.finger.tap('icon_rule');
  await run.runUntilShown('chef_pass_card_rule_view');
  expect(run.find('collectButton')).toBeNull();
  run.finger.tap('step1');
  // Checked without letting time pass, so the tap itself has to bring up the button that was
  // missing while the steps were playing.
  expect(run.find('collectButton')).not.toBeNull();
  run.screen.wait(0.3);
  run.finger.tap('step1');
  await run.runUntil(() => !run.find('chef_pass_card_rule_view'));
  run.finger.tap('icon_rule');
  await run.runUntilShown('chef_pass_card_rule_view');
  run.finger.tap('collectButton');
  await run.runUntilShown('machine_oven');
  expect([run.find('pass_card_view'), run.logged]).toEqual([null, []]);
});

test('if the run ends while a finger drags an item, the kitchen closes and leaves nothing behind', async () => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  const from = putOnBoard(CHEESE);
  // The finger stays down on purpose. The kitchen has to close in the middle of the drag, and the
  // release comes when the board no longer exists.
  run.finger.press(from).moveTo({ x: from.x - 150, y: from.y - 100 });
  // Jumps by exactly the time that is left, so the event ends now. The rest of the game notices it
  // as it runs on.
  TickManager.syncLocalTime(TickManager.timestamp + (chef().activity?.intervalToClose() ?? 0));
  await run.runUntil(() => !run.controller(ChefBoardViewController).view && !run.find('curtain'));
  run.finger.release();
  await run.runUntilShown('tab_bar');
  expect([BoardController.inBoard, chef().userChefData.board]).toEqual([false, undefined]);
  expect(run.find('center_button')).toBeNull();
  expect(canShowPassCardOrRank(), 'the pass stays, even without points').toBe(true);
  expect(run.logged).toEqual([]);
});

test('a menu that was open when the kitchen closed can be closed in the room', async () => {
  const run = await start();
  chef().tryParticipateIn();
  await enter(run);
  run.finger.tap('atlas_btn');
  await run.runUntilShown('atlas_view');
  TickManager.syncLocalTime(TickManager.timestamp + (chef().activity?.intervalToClose() ?? 0));
  await run.runUntil(() => !run.controller(ChefBoardViewController).view && !run.find('curtain'));
  // Gives the room a second to settle, then closes the menu by its own button. A menu left without
  // a working button would block the player here.
  run.screen.wait(1);
  run.finger.tap('close_btn');
  run.screen.wait(1);
  expect(run.find('atlas_view')).toBeNull();
});

test('a lesson ends with the kitchen, and does not continue on the main board', async () => {
  const run = await start();
  markGuidesUnseen('ChefRookieChecker');
  await openBoard(run);
  run.finger.tap('change/chef');
  await run.runUntil(forcedStep);
  TickManager.syncLocalTime(TickManager.timestamp + (chef().activity?.intervalToClose() ?? 0));
  await run.runUntil(() => BoardController.curBoardType === BoardType.MAIN && !run.find('curtain'));
  expect(forcedStep()).toBeUndefined();
});

test('the kitchen has its own card orders: their boxes go to the main board, and the orders end with the run', async () => {
  const run = await start(18);
  await run.restartWithEvents('chef', 'cards');
  await run.runUntilShown('tab_bar');
  chef().tryParticipateIn();
  await enter(run);
  const orders = TaskManager.instance;
  const open = (type: TaskType) =>
    orders.getTaskHandler(type)?.getDoingTasksOn(BoardType.CHEF) ?? [];
  // Fills the first open order by writing the wanted items into empty cells, taken from the end of
  // the list, and delivers it. Too few empty cells would throw an error, and a missing order fails
  // the check below.
  const serve = () => {
    const [order] = open(TaskType.MainCardTask);
    const cells = board().gameBoard.boardGrids.filter(({ item }) => !item);
    for (const { goodId } of order?.taskItems ?? []) {
      (cells.pop() as GameBoardGrid).item = ItemFactory.createItem(goodId);
    }
    expect(order && orders.deliver(order, BoardType.CHEF, { x: 0, y: 0 })).toBeTruthy();
  };
  expect(open(TaskType.MainCardTask)).toEqual([]);
  chef().userChefData.unclaimedItemData.addItem(FARM);
  await run.runUntilShown('main_card_task_bottom');

  // Four orders bring one box each. They are counted in the player's main waiting box, not in the
  // kitchen's.
  for (let turn = 0; turn < 4; turn++) serve();
  const { unclaimedItemData: mainBox } = PlayerManager.instance.userData.unclaimedData;
  expect(mainBox.countOf(itemIdOf(chefCardBox, 1))).toBe(4);
  // The box flies to the button that leads to the main board, and not into the kitchen's own box of
  // waiting items.
  const told = vi.spyOn(TipsManager.instance, 'show');
  const box = ItemFactory.createItem(itemIdOf(chefCardBox, 1)) as BaseItem;
  // Not awaited, because the tip has to appear at the start of the flight and is checked on the
  // next line.
  void GameBoardView.findByType(BoardType.CHEF)?.moves.flyToWaitingPlace(box, { x: 0, y: 0 });
  expect(told).toHaveBeenCalledWith('reward_in_lane');
  const goal = (itemId: string) => statusPorts.waitingBox(itemId);
  expect(goal(itemIdOf(chefCardBox, 1))).toEqual(run.find('back_btn')?.worldPosition);
  expect(goal(FARM)).not.toEqual(goal(itemIdOf(chefCardBox, 1)));
  await run.runUntil(() => open(TaskType.MatchCardTask).length === 1);
  const [late] = open(TaskType.MatchCardTask);
  expect(orders.getAllDoingTasks(BoardType.MAIN)).not.toContain(late);
  // Five hours, or 18,000 seconds, are enough to make the season order overdue, while the kitchen
  // is still open. Its end comes with the second jump below.
  TickManager.syncLocalTime(TickManager.timestamp + 5 * 3600);
  expect(CardOrderController.instance.undecidedOverdueOrders).toEqual([late]);

  TickManager.syncLocalTime(TickManager.timestamp + (chef().activity?.intervalToClose() ?? 0));
  await run.runUntil(() => !chef().userChefData.board);
  // Both kinds of orders must be gone together with the board, including the overdue one that the
  // player has not decided about.
  expect([TaskType.MainCardTask, TaskType.MatchCardTask].flatMap(open)).toEqual([]);
  expect(run.logged).toEqual([]);
});
