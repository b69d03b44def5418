/*
 * Plays the cup event in a simulated game and checks what a player would see: guides, challenges,
 * trophies, the pass, the ranking, rewards and the way back to the main game. A test starts a run,
 * sets up state directly on the controllers or by taps, and then lets the screen run until a node
 * or module appears. Time-dependent cases move the game clock forward instead of waiting. The
 * controllers are reached through shared instances, so a step often relies on the cup, board or
 * clock that an earlier line has set.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { summerChains } from '../../content/tables/cup-chains';
import { gift } from '../../content/tables/main-chains';
import { popupHooks, popups } from '../../src/activities/popups/ports';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { offersFor } from '../../src/board/model/item-offers';
import { putItemInBoard } from '../../src/board/model/move-items';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { confirmActionIfNeeded } from '../../src/board/view/panel/item-actions';
import { describeItem } from '../../src/board/view/panel/item-words';
import { GuideModel } from '../../src/config/models';
import { tunables } from '../../src/config/tunables';
import { AudioManager } from '../../src/core/audio-manager';
import { cupMusic } from '../../src/core/audio-path';
import { ClientButtonType } from '../../src/core/button-types';
import { Entry } from '../../src/core/entry';
import { PrefUtils } from '../../src/core/pref-utils';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { AudioSource, Label, ScrollView, Sprite, stage } from '../../src/engine';
import { CupAchieveTaskController } from '../../src/events/cup/cup-achieve-task-controller';
import { CupController } from '../../src/events/cup/cup-controller';
import { CupAchieveTaskType, CupId } from '../../src/events/cup/cup-define';
import { startOrResumeCup } from '../../src/events/cup/cup-entrances';
import { CupListViewController } from '../../src/events/cup/cup-windows';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { checkerGuides, checkerNames, GuidePrefKey } from '../../src/guide/guide-defines';
import { isGuideDue } from '../../src/guide/guide-gates';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { rankWindowOf } from '../../src/passcard/rank/rank-view-controllers';
import { rankingOf } from '../../src/passcard/rank/ranking-controller';
import { PassCardRemindViewController } from '../../src/passcard/reminder/remind-view-controllers';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { showRewards } from '../../src/player/show-rewards';
import { pbMsg } from '../../src/protocol/messages';
import { strip } from '../../src/tasks/ports';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { TaskView } from '../../src/tasks/task-view';
import { statusPorts } from '../../src/ui/status/ports';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { followGuideHand, forcedStep } from '../../tools/bot/follow-guide';
import { fileFaults } from '../support/file-faults';
import { markGuidesUnseen } from '../support/play-by-touch';
import { startWithEvent } from '../support/quiet-player';
import type { GameRun } from './start-game';

/**
 * Looked up again at each call, so a test that opens the game a second time doesn't keep working
 * with a controller it fetched before.
 */
const cups = () => CupController.instance;
const modules = () => Entry.require(TabBarManager);
/**
 * Gives undefined when there is no current cup, so a comparison with a number fails as an ordinary
 * expectation instead of throwing.
 */
const itemsOnBoard = () => cups().curCupData?.boardData.gameBoard.freeItems.length;

/**
 * Closing is registered as soon as the run exists, so it also happens when an expectation fails
 * halfway through the test.
 */
async function start(): Promise<GameRun> {
  const run = await startWithEvent('cup', 12);
  onTestFinished(() => run.close());
  return run;
}

/**
 * A node can exist while the curtain still covers it, so both conditions must hold at once. The
 * extra wait afterwards gives the page time to settle before a test taps or measures something.
 */
async function runUntilArrived(run: GameRun, at: string): Promise<void> {
  await run.runUntil(() => run.find(at) && !run.find('curtain'));
  run.screen.wait(1);
}

/**
 * Needs an open cup board whose grid has a cell at column 3, row 4, since both lookups are
 * asserted to succeed. The cell's centre is converted to screen coordinates because the finger
 * works in those.
 */
function producerPoint() {
  const view = GameBoardView.findByType(BoardType.CUP)!;
  return view.toScreen(view.boardData.gameBoard.gridAt({ x: 3, y: 4 })!.center);
}

test('guides lead from the new tab into the first challenge, and the game returns to it after the app was killed', async () => {
  const run = await start();
  // The order matters: the steps collected below are compared with this list as a sequence. The
  // literal types let the names with "Checker" appended serve as keys of checkerGuides.
  const guides = ['ClickCupTab', 'CupIntro', 'CupUnlock', 'CupStart'] as const;
  for (const name of guides) {
    // A guide leaves two traces, an entry among the finished guides and a stored start count. Both
    // are removed, and the sync comes before the game opens again, so that the new start finds
    // these guides unseen.
    PlayerManager.instance.userData.playerData.finishGuides.delete(`${name}Checker`);
    PrefUtils.clearData(GuidePrefKey.StartCount + checkerGuides[`${name}Checker`]);
  }
  PlayerManager.forceSync();
  await run.open();
  // The wait condition also does the work: each time it is checked, it follows the guide's hand if
  // a step is forced. One step can come up in many checks, and the set keeps it once, in the order
  // of first appearance.
  const steps = new Set<string>();
  await run.runUntil(() => {
    const step = forcedStep();
    if (step && followGuideHand(run.finger)) steps.add(step.configId);
    return run.find('cup_intro_view');
  });
  expect([...steps]).toEqual(guides.map((name) => checkerGuides[`${name}Checker`]));
  run.screen.wait(1);
  run.finger.tap('rules/ok_btn');
  run.screen.wait(1);
  // Each tap should produce one item, which gives the three free items expected after the next
  // start.
  for (let tap = 0; tap < 3; tap++) run.finger.tap(producerPoint());
  run.screen.wait(1.5);

  // The game is opened again without leaving the cup first, so state and items must come from what
  // was saved while playing.
  await run.open();
  await runUntilArrived(run, 'tab_bar');
  expect([cups().curCupData?.state, itemsOnBoard()]).toEqual(['challenging', 3]);
  // The clip is read only once music plays, because the tab bar can be there before the music has
  // started.
  await run.runUntil(() => AudioManager.instance.isMusicPlaying);
  expect(stage.root.component(AudioSource).clip?.name).toBe(cupMusic(CupId.SUMMER));
  for (const [button, view, close] of [
    [ClientButtonType.CUP_PASS, 'pass_card_view', 'pass_card_view/panel/close_btn'],
    [ClientButtonType.CUP_TASK, 'cup_intro_view', 'cup_intro_view/panel/close_btn'],
  ] as const) {
    // Each window is closed before the next round, since the next entrance has to be free for the
    // tap.
    await run.runUntilShown(`entrance_${button}`);
    run.finger.tap(`entrance_${button}`);
    await run.runUntilShown(view);
    run.finger.tap(close);
    run.screen.wait(1);
  }
  // From inside the cup, this tab is the way out to the main game. Leaving must also drop the
  // cup's board from the controller's map, which the check below looks at.
  run.tapTwice('items/cup');
  await run.runUntil(() => modules().isInMainModule && !run.find('curtain'));
  run.screen.wait(1);
  expect(BoardController.boardDatas.has(BoardType.CUP)).toBe(false);
  expect(run.logged).toEqual([]);
});

test('while there is enough time, the centre button asks before it starts a lost challenge again', async () => {
  const run = await start();
  const summer = cups().userCupData.getCupData(CupId.SUMMER)!;
  cups().startCupActivity(CupId.SUMMER);
  // The item serves as a marker: if its count is still 1 after the cancel button, the lost
  // challenge was not started again.
  summer.box.addItem(summer.finalTask!.taskItems[0]!);
  // Clock values are in seconds, so this leaves 1800 of them, or 30 minutes, before the cup
  // closes. With 10000 seconds to go, the clock moves on by 8200. The message must then name the
  // 30 minutes.
  const left = summer.activity!.intervalToClose() - 1800;
  TickManager.syncLocalTime(TickManager.timestamp + left);
  expect(summer.state).toBe('lost');
  // Only one level cup can run at a time, but a limited cup can run next to it.
  expect(cups().startCupActivity(CupId.WINTER)).toBe(true);
  run.tapTwice('center_button');
  await run.runUntilShown('restart_tips_view');
  run.screen.wait(1);
  expect(run.find('restart_tips_view/panel/message')?.component(Label).string).toContain('30分');
  run.finger.tap('cancel_btn');
  // Cancelling refuses only the restart. The player is still taken into the cup, where the
  // challenge stays lost.
  await run.runUntil(() => modules().isInCupModule && !run.find('curtain'));
  run.screen.wait(1);
  expect([summer.state, summer.box.count]).toEqual(['lost', 1]);
  expect(run.find('restart_tips_view')).toBeNull();
  // The restart button on the card of the final order must ask the same question as the centre
  // button.
  summer.hadShowRule = true;
  run.finger.tap('items/board');
  await run.runUntilShown('restart_btn');
  run.finger.tap('restart_btn');
  await run.runUntilShown('restart_tips_view');
});

test('the card of the final order stays visible when its time runs out and when the next challenge begins', async () => {
  const run = await start();
  const summer = cups().userCupData.getCupData(CupId.SUMMER)!;
  cups().startCupActivity(CupId.SUMMER);
  // With the rules marked as shown, their window doesn't come up over the board and catch the taps
  // meant for it.
  summer.hadShowRule = true;
  // The promise is not awaited here, because the game has to keep running for the entry to finish.
  // The wait below does that and ends on what is on screen.
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  await run.runUntil(
    () => TaskView.instantiate?.boardType === BoardType.CUP && !run.find('curtain'),
  );
  run.screen.wait(1);
  // A missing card gets x = -1 and so counts as out of sight, just like one scrolled past either
  // edge. Only the position of the card's node is compared, not its full width.
  const isInSight = () => {
    const { x = -1 } = run.find('cup_limit_task_bottom')?.worldPosition ?? {};
    return x > 0 && x < stage.size.width;
  };
  // An infinite offset asks for the far right end of the strip, however many cards it holds. The
  // final order's card must stay in view from here on without another scroll.
  TaskView.instantiate!.node.component(ScrollView).scrollTo({ x: Number.POSITIVE_INFINITY });
  // Here the clock is set to an absolute time, the end of this challenge, which comes before the
  // end of the cup itself. That is why a restart is still on offer.
  TickManager.syncLocalTime(summer.endTime);
  run.screen.wait(2);
  expect([summer.state, isInSight()]).toEqual(['lost', true]);
  run.finger.tap('restart_btn');
  await run.runUntilShown('restart_tips_view');
  run.finger.tap('again_btn');
  await run.runUntil(() => summer.isChallenging());
  run.screen.wait(1);
  expect(isInSight()).toBe(true);
});

test('if the app closes before the trophy window appears, the next start shows it, and only once', async () => {
  const run = await start();
  cups().startCupActivity(CupId.SUMMER);
  // The win is recorded directly on the controller, and the game is opened again before any frame
  // could show the trophy window.
  cups().winCup(CupId.SUMMER);
  await run.open();
  await run.runUntilShown('get_cup_view');
  run.screen.wait(1);
  await run.open();
  // Absence proves something only after the window has had ample time to appear, hence the long
  // wait.
  run.screen.wait(10);
  expect(run.find('get_cup_view')).toBeNull();
});

test('a token that is left over after a win says so, and can be sold without a question', async () => {
  await start();
  cups().startCupActivity(CupId.SUMMER);
  // Makes summer the current cup. Without this, curCupData below would not be the summer data
  // whose board receives the items.
  cups().switchCupAndSettle(CupId.SUMMER);
  BoardController.enterBoard(BoardType.CUP);
  const { boardData } = cups().curCupData!;
  const put = (itemId: string) =>
    putItemInBoard(boardData, ItemFactory.createItem(itemId)!, { x: 0, y: 0 });
  const token = itemIdOf(summerChains.token, 1);
  put(token);
  const item = boardData.gameBoard.freeItems.find(({ itemId }) => itemId === token)!;
  // The same item is described before and after the delivery, so the change of words can come only
  // from the order being done.
  expect(describeItem(boardData, item)[0]).not.toBe('panel_left_over');
  const orders = TaskManager.instance.getAllDoingTasks(BoardType.CUP);
  const order = orders.find(({ taskType }) => taskType === TaskType.CupLimitTask)!;
  // Everything the order asks for is laid on the board first, so that the delivery finds its goods
  // there.
  for (const { goodId } of order.taskItems) put(goodId);
  TaskManager.instance.deliver(order, BoardType.CUP, { x: 0, y: 0 });
  expect(describeItem(boardData, item)[0]).toBe('panel_left_over');
  const answer = vi.fn();
  // No frame runs between this call and the check, so the answer must come at once. A question
  // that waited for a tap would leave the callback uncalled.
  confirmActionIfNeeded({ item, offer: offersFor(boardData, item)[0]! }, answer);
  expect(answer).toHaveBeenCalledWith(true);
});

test.each([
  [CupId.SUMMER, true],
  [CupId.WINTER, false],
])(
  'whether the room of cup %s has the centre button with the remaining time: %s',
  async (cupId, has) => {
    const run = await start();
    // The button is seen in the main game first. Its absence in the winter room is then due to
    // that room, not to a button that had yet to appear.
    await run.runUntilShown('center_button');
    void startOrResumeCup(cupId, TabStage.Room);
    await runUntilArrived(run, 'tab_bar');
    expect(run.find('center_button') !== null).toBe(has);
  },
);

test('a claimed achievement gets a tick, and a tip says where its gift waits', async () => {
  const run = await start();
  void startOrResumeCup(CupId.SUMMER, TabStage.Room);
  await runUntilArrived(run, 'tab_bar');
  CupAchieveTaskController.instance.tryAddValue(CupAchieveTaskType.CONSUME_POWER, 600);
  for (const button of [`entrance_${ClientButtonType.CUP_TASK}`, 'tasks_tab', 'claim_btn']) {
    await run.runUntilShown(button);
    run.finger.tap(button);
    run.screen.wait(1);
  }
  expect(run.find('achievement_1/done')?.scale).toBe(1);
  // The spy is set after the first claim, so only the tap on the next line can produce the
  // expected tip.
  const told = vi.spyOn(TipsManager.instance, 'show');
  run.finger.tap('achievement_3/claim_btn');
  expect(told).toHaveBeenCalledWith('reward_in_lane');
});

/**
 * Plays the summer cup up to this level of its pass, and leaves it. Then sets the clock to a minute
 * after the end of the run.
 */
function playSummerUntilItsEnd(level: number) {
  const summer = cups().userCupData.getCupData(CupId.SUMMER)!;
  const pass = passOf('cup');
  cups().startCupActivity(CupId.SUMMER);
  cups().switchCupAndSettle(CupId.SUMMER);
  // The sum counts from zero points, so the pass reaches exactly this level only if nothing has
  // been earned on it before.
  pass.addExpAndUplevel(pass.levels.totalPointsToReach(level));
  cups().switchCupAndSettle('');
  // With 5000 seconds left until the close, the clock moves on by 5060, which is past the end but
  // still before the cup goes offline.
  TickManager.syncLocalTime(TickManager.timestamp + summer.activity!.intervalToClose() + 60);
  return summer;
}

test('a player who has hardly played a cup gets no reminder to buy its pass', async () => {
  const run = await start();
  // One level below the limit. The test after this one uses the limit itself, so the two together
  // pin down where the reminder begins.
  playSummerUntilItsEnd(tunables.passReminderLevel - 1);
  // The whole entry must have finished before the reminder's absence means anything. The module
  // check then shows that the player did get in.
  await run.screen.runUntilSettled(startOrResumeCup(CupId.SUMMER, TabStage.Room));
  expect(modules().isInCupModule).toBe(true);
  expect(run.controller(PassCardRemindViewController).isViewVisible).toBe(false);
});

// Each row is the list of buttons to tap in turn, collected by the rest parameter. The title shows
// only the first of them, so the last two rows share a name.
test.each([
  ['center_button'],
  ['items/cup', `card_${CupId.SUMMER}/enter_btn`],
  ['items/cup', `card_${CupId.SUMMER}/photo`],
])(
  'on the day after a cup, %s leads back into it, and the player gets the last reminder to buy its pass',
  async (...buttons) => {
    const run = await start();
    const summer = playSummerUntilItsEnd(tunables.passReminderLevel);
    for (const button of buttons) {
      await run.runUntilShown(button);
      run.finger.tap(button);
    }
    await run.runUntilShown('pass_card_remind_view');
    expect(modules().isInCupModule).toBe(true);
    const card = strip.entrances.all.find(({ name }) => name === 'cup');
    expect([card?.isValid(BoardType.CUP), rankingOf('cup').shouldShowButton]).toEqual([true, true]);
    // The strict false also fails if the popup or its check is missing, because the optional calls
    // would then give undefined.
    expect(popups.CandyActivityOverTask?.fits?.(), 'news about another event waits').toBe(false);
    // Opens the ranking while the reminder is still up, so that both are there to be closed when
    // the cup goes offline.
    rankWindowOf('cup').tryShowRankView();
    await run.runUntilShown('rank_rule_view');
    // When the cup's last day is over, the reminder and the ranking with its rules must close.
    TickManager.syncLocalTime(TickManager.timestamp + summer.activity!.intervalToOffline());
    await run.runUntil(() => modules().isInMainModule && !run.find('curtain'));
    // The second lookup is used when the first finds nothing, so the result is null only if both
    // windows are gone.
    expect(run.find('pass_card_remind_view') ?? run.find('rank_rule_view')).toBeNull();
  },
);

test('a tap on the photo of a new cup explains the cup and the items it asks for, and does not start it', async () => {
  const run = await start();
  for (const button of ['items/cup', `card_${CupId.SUMMER}/photo`, 'wanted/wanted_0']) {
    await run.runUntilShown(button);
    run.screen.wait(0.5);
    run.finger.tap(button);
  }
  await run.runUntilShown('merge_line_view');
  // The taps went through the list, the photo and a wanted item, yet the state must still be the
  // one from before any challenge.
  expect(cups().userCupData.getCupData(CupId.SUMMER)?.state).toBe('new');
});

test('if the run ends while a finger drags an item, the player returns to the main game, and the next cup gets its own board', async () => {
  const run = await start();
  const summer = cups().userCupData.getCupData(CupId.SUMMER)!;
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  summer.hadShowRule = true;
  await runUntilArrived(run, 'game_board');
  // The finger stays down on purpose and is released only after the board is gone. The late
  // release must neither throw nor log anything.
  run.finger.press(producerPoint()).moveTo({ x: 200, y: 500 });
  // Going offline comes later than closing. After the close a player can still enter the cup, but
  // at this point the player is moved out and the cup's data is reset.
  TickManager.syncLocalTime(TickManager.timestamp + summer.activity!.intervalToOffline());
  await run.runUntil(() => modules().isInMainModule && !run.find('curtain'));
  run.finger.release();
  expect([summer.state, summer.existingBoard, BoardController.inBoard]).toEqual([
    'new',
    null,
    false,
  ]);
  expect(GameBoardView.findByType(BoardType.CUP)).toBeUndefined();

  await run.tapThroughRewards();
  void startOrResumeCup(CupId.WINTER, TabStage.Board);
  await runUntilArrived(run, 'game_board');
  // Compares identity, not content: the view must show the very board object of the current cup,
  // not one left over from summer.
  expect(GameBoardView.getCurBoard()?.boardData).toBe(cups().curCupData?.boardData);
  expect(run.logged).toEqual([]);
});

test("the window of the cup's pass closes when the run ends and the player is taken out of the cup", async () => {
  const run = await start();
  void startOrResumeCup(CupId.SUMMER, TabStage.Room);
  await runUntilArrived(run, 'tab_bar');
  passWindowOf('cup').showView();
  // Without this wait, the last check could pass simply because the window had never opened.
  await run.runUntil(() => passWindowOf('cup').isViewVisible);
  const { activity } = cups().userCupData.getCupData(CupId.SUMMER)!;
  TickManager.syncLocalTime(TickManager.timestamp + activity!.intervalToOffline());
  await run.runUntil(() => modules().isInMainModule && !run.find('curtain'));
  expect(passWindowOf('cup').isViewVisible).toBe(false);
});

test("the curtain opens over a cup's board only when the room and the list of cups are gone", async () => {
  const run = await start();
  // The list is opened first so that it is among the things that must be gone when the curtain
  // lifts.
  Entry.require(CupListViewController).showView();
  await run.runUntilShown('cup_list_view');
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  // Stops while the curtain is on its way up. A missing curtain counts as height 0, so the wait
  // can't end before there is one.
  await run.runUntil(() => modules().isInCupModule && (run.find('curtain')?.y ?? 0) > 50);
  const before = ['tab_bar', 'room_view', 'main_view', 'cup_list_view', 'popup/mask'];
  // Comparing the names that are left, rather than a yes or no, makes a failure tell which page
  // was still there.
  expect(before.filter((left) => run.find(left))).toEqual([]);
});

test("items for the main board fly out of the cup, and the cup's own items stay in it", async () => {
  const run = await start();
  const [ofLane, ofCup] = [itemIdOf(gift, 3), itemIdOf(summerChains.common, 1)];
  const wayOut = (name: string) => run.find(name)?.worldPosition;
  // A waiting box takes precedence, and the entry to the board is used only if there is none for
  // this item.
  const goal = (itemId: string) => statusPorts.waitingBox(itemId) ?? statusPorts.boardEntry(itemId);
  void startOrResumeCup(CupId.SUMMER, TabStage.Room);
  await runUntilArrived(run, 'tab_bar');
  expect([goal(ofLane), goal(ofCup)]).toEqual([
    wayOut('items/cup/icon'),
    wayOut('items/board/icon'),
  ]);
  run.finger.tap('items/board');
  await runUntilArrived(run, 'game_board');
  expect(goal(ofLane)).toEqual(wayOut('back_btn'));
  expect(goal(ofCup)).not.toEqual(goal(ofLane));
  // For an item of the main board, a tip also says where the item waits, because another page may
  // cover the button to the main game.
  const told = vi.spyOn(TipsManager.instance, 'show');
  // The order of the rows matters, since the spy keeps its calls across rounds. The cup's item
  // must add none, and the main board's item then adds exactly one. Reversed, the second round
  // would still see the first round's call.
  for (const [itemId, tips] of [
    [ofCup, []],
    [ofLane, [['reward_in_lane']]],
  ] as const) {
    void showRewards([{ type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, amount: 1 }]);
    await run.tapThroughRewards();
    expect(told.mock.calls).toEqual(tips);
  }
});

test('no lesson that points at event cards of the main board begins in a cup', async () => {
  const run = await start();
  await run.restartWithEvents(
    'cup',
    'halloween',
    'firefly',
    'midAutumn',
    'candy',
    'balloon',
    'jigsaw',
  );
  cups().userCupData.getCupData(CupId.SUMMER)!.hadShowRule = true;
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  await runUntilArrived(run, 'game_board');
  FireflyController.instance.fireflyData.catchCount = 3;
  // Picks the lessons by where their first hand points, so a new lesson on a card of the main
  // board is covered without being listed here.
  const lessons = checkerNames.filter((name) =>
    GuideModel.getModelById(checkerGuides[name])?.locations[0]?.startsWith('Node_BoardView_'),
  );
  // With every guide unseen, a lesson can't pass the last check merely because it was already
  // finished. The count below guards against a filter that matches too little.
  markGuidesUnseen(...checkerNames);
  expect(lessons.length).toBeGreaterThan(5);
  // This lesson counts as due on any board, because the workshop's card, which starts it, checks
  // the board itself.
  expect(lessons.filter(isGuideDue)).toEqual(['WorkshopGuideChecker']);
});

test("the curtain opens only when the cup's items have their pictures, even if those load slowly", async () => {
  const run = await start();
  // The faults are shared by whatever loads files, so they are cleared even if the test fails,
  // before another test starts.
  onTestFinished(() => fileFaults.clear());
  fileFaults.set(/merge_summer/, { after: 1 });
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  await runUntilArrived(run, 'game_board');
  const { cells } = GameBoardView.findByType(BoardType.CUP)!;
  const pictures = cells.map(({ itemView }) => itemView.node.find('sprite')?.component(Sprite));
  // One picture is enough, because empty cells have none to show.
  expect(pictures.some((picture) => picture?.frame)).toBe(true);
});

test("a cup opens even if its files can't be loaded, and shows its items as soon as the connection is back", async () => {
  const run = await start();
  onTestFinished(() => fileFaults.clear());
  // Covers both the item pictures and the rules window, so the board has to open without either of
  // them.
  fileFaults.set(/merge_summer|cup_intro/, 'lost');
  void startOrResumeCup(CupId.SUMMER, TabStage.Board);
  await runUntilArrived(run, 'game_board');
  const { cells } = GameBoardView.findByType(BoardType.CUP)!;
  const isPictured = () =>
    cells.some(({ itemView }) => itemView.node.find('sprite')?.component(Sprite).frame);
  expect(isPictured()).toBe(false);
  run.screen.wait(2);
  // Goes to the room and back while the files are still lost, so that entering the board a second
  // time is tested as well.
  run.finger.tap('back_btn');
  await runUntilArrived(run, 'tab_bar');
  run.finger.tap('items/board');
  await runUntilArrived(run, 'back_btn');
  // The game doesn't wait for the rules of the cup. They appear by themselves as soon as they have
  // loaded.
  await run.runUntil(() => !popupHooks.holdsScreen.some());
  expect(run.find('cup_intro_view')).toBeNull();
  fileFaults.clear();
  // Nothing is tapped after the faults are cleared: the pictures and the rules must both turn up
  // on the board that is already open.
  await run.runUntil(() => isPictured() && run.find('cup_intro_view'));
});
