/*
 * Plays the game's guides as a player would see them: a test starts a `GameRun`, puts the player's
 * data and the board into the state in which a guide is due, triggers it and follows the pointing
 * hand. The helpers read the game through its singletons and touch it through `run`, so `run` has
 * to be assigned before any of them is called. Waiting is measured on the game's own clock and
 * happens inside `run.runUntil`. Most checks compare the ids of the steps that appeared, the
 * effect on the player's data or the board, and the messages in `run.logged`. Calling `run.open()`
 * in the middle of a test stands for a restart after the app was killed.
 */
import { afterEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { popups } from '../../src/activities/popups/ports';
import { LESSON_FONT_SHARDS } from '../../src/app/enter-tasks';
import type { BaseItem } from '../../src/board/model/base-item';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { GameBoardBubble } from '../../src/board/model/game-board-bubble';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { offersFor } from '../../src/board/model/item-offers';
import { BoxProduceItem, type ProduceItem } from '../../src/board/model/produce-item';
import { wareHouse } from '../../src/board/model/ware-house';
import { GuideModel } from '../../src/config/models';
import { AudioPath } from '../../src/core/audio-path';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { PrefUtils } from '../../src/core/pref-utils';
import { stubSlot } from '../../src/core/stub-port';
import { clock, fonts, stage, timers, uiSound } from '../../src/engine';
import { Finger } from '../../src/engine/host/node/finger';
import { tapAction } from '../../src/guide/actions/tap-action';
import { type CheckerName, checkerGuides, GuidePrefKey } from '../../src/guide/guide-defines';
import { GuideManager } from '../../src/guide/guide-manager';
import { GuideTrigger } from '../../src/guide/guide-trigger';
import { guideActions, guideCheckers, guideLocations } from '../../src/guide/ports';
import { centerOf, type Shape } from '../../src/guide/tutorial-defines';
import { TutorialOption } from '../../src/guide/tutorial-option';
import { TutorialViewController } from '../../src/guide/tutorial-view-controller';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { expNeededAt } from '../../src/player/levels';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { ShopType } from '../../src/player/user-shop-data-model';
import { pbMsg } from '../../src/protocol/messages';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { refillAmount } from '../../src/store/energy/energy-refill';
import { isFree, recordPurchase } from '../../src/store/shop/goods';
import { getShowModelByType } from '../../src/store/shop/sections';
import { isShowFreeRedSpot } from '../../src/store/shop/signs';
import { BaseTask } from '../../src/tasks/base-task';
import { TaskState, TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { UpLevelViewController } from '../../src/ui/level/up-level-view-controller';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { settings } from '../../src/ui/settings/settings';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { balanceOf, mainBoard } from '../../tools/bot/board-snapshot';
import { followGuideHand, forcedStep } from '../../tools/bot/follow-guide';
import { boardView } from '../../tools/bot/touch';
import { characterShards } from '../../tools/content/characters';
import { fileFaults } from '../support/file-faults';
import { onlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

/**
 * Item ids are strings, since `cellWith` compares them with `===`. Many tests expect PLANT to be
 * on the starting board already and use its cell without a check.
 */
const [PLANT, FLOWER, HIBISCUS, GIFT_BOX] = ['10004', '10051', '10055', '10183'];

/**
 * Assigned inside each test, not in a hook, because some tests need a prepared new player and
 * others a player who has finished the guides.
 */
let run: GameRun;
afterEach(() => {
  // The spies are removed first, so that the game closes with its real functions. Returning the
  // promise makes the next test wait until the game is closed.
  vi.restoreAllMocks();
  return run.close();
});

/**
 * Functions rather than constants, so that every use looks up the current object, also after
 * `run.open()`.
 */
const guides = () => GuideManager.instance;
const data = () => PlayerManager.instance.userData;
const cells = () => mainBoard().gameBoard.boardGrids;
/**
 * Finds the first cell that holds this item and isn't frozen. Without an id it finds an empty
 * cell, whose item id is `undefined` as well. Despite the cast, the result is `undefined` if
 * nothing matches, and the test about a producer's free tap relies on that.
 */
const cellWith = (itemId?: string) =>
  cells().find(({ item }) => item?.itemId === itemId && !item?.isFrozen) as GameBoardGrid;
const item = (itemId: string) => ItemFactory.createItem(itemId) as BaseItem;
/**
 * A cell's center is in board coordinates, but the finger touches the screen, so the point has to
 * be converted.
 */
const pointOf = ({ center }: GameBoardGrid) => boardView().toScreen(center);

/**
 * Lets the game run until its clock has advanced by this number of seconds. The clock is compared
 * with `>=`, so slightly more time may pass.
 */
function pass(seconds: number): Promise<void> {
  const end = clock.time + seconds;
  return run.runUntil(() => clock.time >= end);
}

/**
 * Follows the guide's finger until the step `stopAt` or the end of the guide. Returns the ids of
 * all steps before that.
 */
async function follow(stopAt?: string): Promise<string[]> {
  // A set, because one step can take several rounds of the loop if a touch doesn't complete it.
  // Each id is then reported once, in the order of first appearance.
  const steps = new Set<string>();
  // A forced guide may start a little later than its trigger, so the first step is awaited. Call
  // this only if a forced guide is running or about to start; hints don't count as forced steps.
  await run.runUntil(forcedStep);
  // The step `stopAt` is neither carried out nor returned. After `follow('210005')`, that step is
  // still on the screen and waits for the player.
  for (let step = forcedStep(); step && step.configId !== stopAt; step = forcedStep()) {
    steps.add(step.configId);
    await pass(0.7);
    // The step may have ended by itself during the pause. Acting now would then touch the target
    // of the next step before that step has had its own pause.
    if (step === forcedStep()) followGuideHand(run.finger);
    await pass(0.1);
  }
  return [...steps];
}

/**
 * Starts the game on the board, for a player of this level who has seen every guide except
 * `unseen`.
 */
async function startOnBoard(level: number, unseen?: CheckerName): Promise<void> {
  // The level is changed only after the start, so the game opens with the level of the prepared
  // player and meets the new one while it is running.
  run = await GameRun.start();
  data().playerData.level = level;
  if (unseen) {
    data().playerData.finishGuides.delete(unseen);
    // The number of starts is stored apart from the player's data, under a key that ends with the
    // id of the guide. Removing the name from `finishGuides` doesn't reset it.
    PrefUtils.clearData(GuidePrefKey.StartCount + checkerGuides[unseen]);
  }
  await pass(0.5);
  run.finger.tap('items/board');
  // The board has replaced the room only when its warehouse entry is there and the tab bar is
  // gone. Either sign alone could be true during the change.
  await run.runUntil(() => run.find('ware_house_entry') && !run.find('tab_bar'));
  await pass(0.5);
}

/**
 * Whether a character is in one of the font files that load only after the first lessons. If the
 * texts of those lessons have changed, run record-first-hour.ts to choose the files again.
 */
const isLate = (family: string, character: string): boolean =>
  characterShards(family)
    .slice(LESSON_FONT_SHARDS)
    .some((shard) => shard.includes(character));

describe('the first guide', () => {
  test('starts again if the app was killed in the middle, and never again once it has been completed', async () => {
    // Set before the game opens, so that the texts of the very first steps are recorded too. They
    // are examined at the end of the test.
    const texts = vi.spyOn(fonts, 'canPaintOrRequestFonts');
    run = await (await GameRun.prepare()).openAndSkipStory();
    await follow('210005');
    await run.open();
    expect(balanceOf(ResourceType.Power)).toBe(100);
    // The restart happened at 210005, but the first id is 210001 again, so the guide begins anew
    // instead of continuing.
    expect((await follow('210009')).at(0)).toBe('210001');

    // Saves the progress, so that the next opening finds the guide completed.
    PlayerManager.forceSync();
    await run.open();
    expect(forcedStep()).toBeUndefined();
    // The first order hasn't been delivered yet, so its lesson appears again.
    await pass(0.5);
    run.finger.tap('items/board');
    // Only the lesson about the order comes back. The steps before 210009 belong to the completed
    // part and must not appear in the result.
    expect(await follow('210010')).toEqual(['210009']);

    // The number of delivered orders survives a restart, so the lesson about the first building
    // still follows after the second order.
    await run.open();
    await pass(0.5);
    run.finger.tap('items/board');
    await run.runUntil(() => run.find('complete_btn') && !run.find('tab_bar'));
    await pass(1);
    expect(forcedStep()).toBeUndefined();
    // This hint isn't a forced step, so `follow` would not see it. The test therefore waits for it
    // by name and taps the button itself.
    await run.runUntil(() => guides().runningChecker === 'CompleteTaskChecker');
    run.finger.tap('complete_btn');
    expect(await follow()).toEqual(['210011', '210012']);
    expect(run.logged).toEqual([]);
    // Collects the characters that the lessons needed from the late font files. The spread splits
    // a text by code points, so a character made of two UTF-16 units stays whole when it is looked
    // up.
    const read = texts.mock.calls.flatMap(([family, text]) =>
      [...text].filter((character) => isLate(family, character)),
    );
    expect(read).toEqual([]);
  });

  test("leaves the player to the hints if it can't continue, and tries no lesson twice", async () => {
    run = await (await GameRun.prepare()).openAndSkipStory();
    await follow('210005');
    // Both stubs break a later step: the effect of one reports failure, and the location of the
    // other finds no target.
    stubSlot(guideActions, { TaskFinishAction: tapAction(() => false) });
    stubSlot(guideLocations, { BoardGridItemLocation: () => null });
    // The condition also does the work: whenever it is checked, it follows the hand once, until
    // the unforced hint about orders takes over.
    await run.runUntil(() => {
      followGuideHand(run.finger);
      return guides().runningChecker === 'CompleteTaskChecker';
    });
    // The list must match exactly. A second attempt at either lesson would add another message and
    // fail the test.
    expect(run.logged).toEqual([
      expect.stringContaining('210006 ends'),
      expect.stringContaining('210009 ends'),
    ]);
  });

  test('blocks all other touches, and puts an item back that was dropped at the wrong place', async () => {
    run = await (await GameRun.prepare()).openAndSkipStory();
    await follow('210004');
    await pass(0.5);
    const layout = () => cells().map((cell) => cell.item?.itemId);
    // Item ids in the order of the cells. Any move, merge or lost item changes this list.
    const before = layout();
    // The step asks for a drag and highlights its two ends. Their centers serve as the start and
    // the target.
    const [from, to] = (forcedStep()?.shapes ?? []).map((shape) => centerOf(shape as Shape));
    if (!from || !to) throw new Error('The step shows no two points for a drag.');

    // Each of the next gestures is wrong in its own way: taps outside the highlighted places, a
    // drag to an empty cell, and a correct drag that is canceled while a second finger tries to
    // complete the step.
    run.finger.tap('back_btn').tap(pointOf(cellWith(PLANT)));
    run.finger.drag(from, pointOf(cellWith(undefined)));
    run.finger.press(from).moveTo(to);
    new Finger(run.screen, 2).drag(to, from);
    run.finger.cancel();
    await pass(1);
    expect([forcedStep()?.configId, layout()]).toEqual(['210004', before]);

    // This is the same drag that the second finger tried in vain. Made by a single finger it
    // completes the step, which also shows that the pair may be dragged in either direction.
    run.finger.drag(to, from);
    await pass(0.1);
    expect(forcedStep()?.configId).toBe('210005');
  });

  test("doesn't start for a player who has already played without it", async () => {
    run = await GameRun.start();
    // The guide isn't marked as over, but level 3 shows that the player has got on without it.
    // Clearing `finishGuides` removes the other sign that could hold the guide back.
    Object.assign(data().playerData, { noviceGuideOver: false, level: 3 });
    data().playerData.finishGuides.clear();
    PlayerManager.forceSync();
    await run.open();
    await pass(1);
    expect([forcedStep(), data().level, run.find('world_mask')]).toEqual([undefined, 3, null]);
  });
});

/**
 * One lesson of the table below. `prepare` runs when the board is already on the screen and
 * creates the situation that the lesson is about. `steps` is the number of different step ids that
 * `follow` must return.
 */
interface Lesson {
  readonly level: number;
  readonly steps: number;
  prepare(): void;
  /**
   * Used as a condition for `runUntil`, so any truthy value will do, such as the cell or the view
   * that was found.
   */
  isLearnt(): unknown;
}

/**
 * Uses the first empty cell, so the board must have one.
 */
const put = (itemId: string) => {
  cellWith(undefined).item = item(itemId);
};

const lessons: Partial<Record<CheckerName, Lesson>> = {
  UnclaimedItemChecker: {
    level: 2,
    steps: 7,
    // Fills the box of unclaimed items directly in the player's data, with PLANT added last.
    prepare() {
      const box = data().unclaimedData.unclaimedItemData;
      for (const id of [FLOWER, HIBISCUS, '10061', '10062', '10063', PLANT]) box.addItem(id);
      TaskManager.instance.updateTaskView();
    },
    // Receiving the gift box isn't enough: it has to be open, and only then can it produce.
    isLearnt: () => (cellWith(GIFT_BOX).item as ProduceItem).canProduce,
  },
  EnergyUseChecker: {
    level: 2,
    steps: 1,
    prepare: () => put('10229'),
    isLearnt: () => balanceOf(ResourceType.Star) > 0,
  },
  ProduceItemDetailChecker: {
    level: 2,
    steps: 2,
    prepare: () => put('10034'),
    isLearnt: () => run.find('merge_line_view'),
  },
  ForceWareHouseChecker: {
    level: 3,
    steps: 3,
    prepare() {
      // Fills only the empty cells, so that the items already there stay and the board has no room
      // left.
      for (const cell of cells()) cell.item ??= item(FLOWER);
    },
    isLearnt: () => wareHouse.hasAnyItemInWareHouse,
  },
  BubbleChecker: {
    level: 5,
    steps: 2,
    prepare() {
      // The bubble holds an item that isn't on the board yet. The lesson has worked when that item
      // lies in a cell.
      const bubble = new GameBoardBubble(item(HIBISCUS));
      bubble.position = cellWith(PLANT).center;
      mainBoard().addBubble(bubble);
    },
    isLearnt: () => cellWith(HIBISCUS),
  },
  ProduceItemSpeedUpChecker: {
    level: 3,
    steps: 1,
    prepare() {
      const plant = cellWith(PLANT);
      // With one item left, the taps exhaust the plant, and it has to rest. The lesson then wakes
      // it, after which it can produce again.
      (plant.item as ProduceItem).produceCount = 1;
      run.finger.tap(pointOf(plant)).tap(pointOf(plant));
    },
    isLearnt: () => (cellWith(PLANT).item as ProduceItem).canProduce,
  },
  StoreChecker: { level: 4, steps: 2, prepare() {}, isLearnt: () => !isShowFreeRedSpot() },
  BuyEnergyChecker: {
    level: 4,
    steps: 2,
    prepare() {
      // Without energy, tapping the plant can't produce anything, which is the moment for this
      // lesson. It is learnt when the balance has reached at least one refill.
      data().resData.setResourceByType(ResourceType.Power, 0);
      run.finger.tap(pointOf(cellWith(PLANT))).tap(pointOf(cellWith(PLANT)));
    },
    isLearnt: () => balanceOf(ResourceType.Power) >= refillAmount(),
  },
};

test.each(Object.entries(lessons))(
  'the lesson of %s can be completed, and costs no diamonds',
  async (name, lesson) => {
    await startOnBoard(lesson.level, name as CheckerName);
    // Read before the lesson is prepared, so that a payment at any point of the lesson shows up in
    // the comparison.
    const diamonds = balanceOf(ResourceType.Diamond);
    lesson.prepare();
    // The preparation changes the model directly. This announcement is what lets the game notice
    // the change and look for a lesson that is due.
    announceChangeAndDiscoveries(mainBoard());
    expect(await follow()).toHaveLength(lesson.steps);
    // The effect may arrive after the last step has gone, so it is awaited rather than checked at
    // once.
    await run.runUntil(lesson.isLearnt);
    expect([balanceOf(ResourceType.Diamond), run.logged]).toEqual([diamonds, []]);
  },
);

// Each row gives the state of the other box, the seconds by which its opening is sped up, the last
// steps of the lesson, and the number of open boxes at the end. While the other box is still being
// opened, step 210018 is left out and one box ends up open. If it is already open, all three steps
// appear and there are two.
test.each([
  ['is being opened', 0, ['210017', '210019'], 1],
  ['is open', 3600, ['210017', '210018', '210019'], 2],
])(
  'the lesson about the first box opens one even if another box %s',
  async (_, seconds, end, open) => {
    const { level, prepare } = lessons.UnclaimedItemChecker as Lesson;
    await startOnBoard(level, 'UnclaimedItemChecker');
    // Added before the lesson's own items, so that the board already has a box when the lesson
    // brings another.
    put(GIFT_BOX);
    const box = cellWith(GIFT_BOX).item as BoxProduceItem;
    box.unlock();
    box.speedUp(seconds);
    prepare();
    announceChangeAndDiscoveries(mainBoard());
    // The first four steps don't depend on the other box. Of the seven steps of the full lesson,
    // three remain after the cut.
    expect([(await follow()).slice(4), run.logged]).toEqual([end, []]);
    const isOpen = ({ item }: GameBoardGrid) => item instanceof BoxProduceItem && item.canProduce;
    await run.runUntil(() => cells().filter(isOpen).length === open);
  },
);

// The last column shows where each lesson goes on, which isn't always the step at which the app
// was killed. At 210015 it continues with that step. At 210019 it returns to 210017 and then skips
// 210018, and at 210023 it goes back one step to 210022.
test.each([
  ['UnclaimedItemChecker', '210015', ['210015', '210016', '210017', '210018', '210019']],
  ['UnclaimedItemChecker', '210019', ['210017', '210019']],
  ['ForceWareHouseChecker', '210111', ['210111', '210112']],
  ['StoreChecker', '210023', ['210022', '210023']],
] as const)(
  'the lesson of %s continues after the app was killed at step %s',
  async (name, killedAt, rest) => {
    const { level, prepare, isLearnt } = lessons[name] as Lesson;
    await startOnBoard(level, name);
    prepare();
    announceChangeAndDiscoveries(mainBoard());
    await follow(killedAt);
    // The step `killedAt` has appeared but isn't carried out. The app stays open a little longer
    // before it is killed.
    await pass(1.5);
    await run.open();
    await pass(0.5);
    run.finger.tap('items/board');
    expect(await follow()).toEqual(rest);
    await run.runUntil(isLearnt);
    expect(run.logged).toEqual([]);
  },
);

test('the lesson about the first bubble starts only when the bubble has reached its place', async () => {
  await startOnBoard(5, 'BubbleChecker');
  const bubble = new GameBoardBubble(item(HIBISCUS));
  bubble.position = cellWith(PLANT).center;
  mainBoard().addBubble(bubble);
  const { bubbleLayer } = boardView();
  // Starts the movement, and the guide is requested at once, while the bubble is still on its way.
  bubbleLayer.floatToHarmlessPlace(bubble);
  GuideTrigger.checkBubbleGuide();
  await run.runUntil(() => run.find('pointer/hand'));
  // A touch at the bubble's position in the model must hit the bubble. If the hand appeared too
  // early, it would point at a place where the bubble can't be touched yet.
  expect(bubbleLayer.hitTest(bubble.position)?.bubble).toBe(bubble);
});

test("a lesson's tap on a producer costs nothing, and gives no second item if the app is killed", async () => {
  const { level, prepare } = lessons.UnclaimedItemChecker as Lesson;
  await startOnBoard(level, 'UnclaimedItemChecker');
  // With no energy at all, the tap of the lesson can succeed only if it is free.
  data().resData.setResourceByType(ResourceType.Power, 0);
  prepare();
  announceChangeAndDiscoveries(mainBoard());
  await follow('210016');
  const tree = cellWith('10005').item as ProduceItem;
  // Remembered just before step 210016. The tap must leave both this store and the energy as they
  // were.
  const store = tree.produceCount;
  await follow('210017');
  expect([balanceOf(ResourceType.Power), tree.produceCount]).toEqual([0, store]);

  // Takes the lesson's box off the board before the restart. A lesson that looked only at the
  // board would think that the box was still to be given.
  wareHouse.storeFromCell(mainBoard(), cellWith(GIFT_BOX));
  await run.open();
  await pass(0.5);
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('ware_house_entry') && !run.find('tab_bar'));
  await pass(2);
  // The second `undefined` means that no cell holds a gift box, so the restart has produced no
  // further one.
  expect([forcedStep(), cellWith(GIFT_BOX)]).toEqual([undefined, undefined]);
});

test('waking a producer is free only once during its lesson, even if the player selects something else meanwhile', async () => {
  await startOnBoard(3, 'ProduceItemSpeedUpChecker');
  const plant = cellWith(PLANT).item as ProduceItem;
  // Exhausts the plant, so that waking it is offered. It is used twice, for the free time and for
  // the paid one.
  const rest = () => {
    plant.produceCount = 1;
    run.finger.tap(pointOf(cellWith(PLANT))).tap(pointOf(cellWith(PLANT)));
  };
  const prices = () => offersFor(mainBoard(), plant).map(({ by }) => by);
  rest();
  await run.runUntil(() => guides().runningChecker === 'ProduceItemSpeedUpChecker');
  // Selecting the plant anew asks for its offers again. The free one must survive this, because it
  // hasn't been used.
  boardView().resetSelectBoardGrid();
  boardView().selectBoardGrid(cellWith(PLANT));
  expect(prices()).toEqual(['free']);
  await follow();
  expect(plant.canProduce).toBe(true);
  rest();
  expect(prices()).toContain('diamonds');
});

/**
 * Also checks that the lesson really starts. Otherwise a refusal would be noticed only later,
 * while waiting for its steps.
 */
const begin = () => expect(GuideTrigger.checkBuyEnergyGuide()).toBe(true);
function showChest(): void {
  const bought = { type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, amount: 1 };
  FunctionsUtils.showFullScreenRewardViewWithPbData([pbMsg.RewardItem.create(bought)]);
}

// The actions run in the order of the list. Only the last row lets game time pass between them, so
// there the lesson has been running for a second when the reward arrives.
test.each([
  ['before', [showChest, begin]],
  ['together with', [begin, showChest]],
  ['in the middle of', [begin, () => pass(1), showChest]],
])(
  'if a late payment is delivered %s a lesson, its reward window is shown first',
  async (_, moments) => {
    await startOnBoard(4, 'BuyEnergyChecker');
    for (const moment of moments) await moment();
    await run.tapThroughRewards();
    // The lesson must appear with both of its steps after the rewards, even if it had begun before
    // them.
    expect([await follow(), run.logged]).toEqual([['210020', '210021'], []]);
  },
);

test("a lesson ends soon if the window that it needs can't be loaded", async () => {
  await startOnBoard(4, 'StoreChecker');
  // Requests for this file get no answer at all, which is harder to notice than an error: only a
  // time limit can end the wait.
  fileFaults.set('views_store', 'silent');
  // The faults are shared by all tests in the process and aren't mocks, so `restoreAllMocks`
  // doesn't remove them. Registering the cleanup here also covers a failing test.
  onTestFinished(() => fileFaults.clear());
  announceChangeAndDiscoveries(mainBoard());
  // Waits until the hand could be followed once. The time is measured from that touch, which asks
  // for the window.
  await run.runUntil(() => followGuideHand(run.finger));
  const since = clock.time;
  await run.runUntil(() => !guides().isExecuting());
  expect(clock.time - since).toBeLessThan(12);
});

test('a lesson whose target is missing blocks touches only for a moment', async () => {
  await startOnBoard(9, 'BuyEnergyChecker');
  stubSlot(guideLocations, { StatusBarEntryLocation: () => null });
  begin();
  await pass(1.5);
  run.finger.tap(pointOf(cellWith(PLANT)));
  // Both values matter together: the guide is still running, yet the tap has already reached the
  // board.
  expect([guides().isExecuting(), boardView().selectItem]).toEqual([true, cellWith(PLANT)]);
});

test('the lesson about the store still appears if the player reaches its level while on the board', async () => {
  await startOnBoard(3, 'StoreChecker');
  data().playerData.level = 4;
  announceChangeAndDiscoveries(mainBoard());
  await run.runUntil(() => guides().runningChecker === 'StoreChecker');
});

test('no lesson leads to a free gift that was already claimed on another device', async () => {
  await startOnBoard(3, 'StoreChecker');
  data().playerData.level = 4;
  const isDue = () => guides().isCheckerSatisfied('StoreChecker');
  expect(isDue()).toBe(true);
  // Records the purchases without opening the store, as if the data had come from elsewhere. Every
  // free daily gift has to be taken, since a single one left would keep the lesson due.
  for (const good of getShowModelByType(ShopType.EveryDay).filter(isFree)) recordPurchase(good);
  expect(isDue()).toBe(false);
});

test('the lesson about the store waits for the level-up window of an object that is still being built', async () => {
  await startOnBoard(3, 'StoreChecker');
  const room = Entry.require(RoomViewController);
  const [objectId = ''] = RoomInfoProvider.mainRoom.nextToBuildObjectIds();
  data().resData.setResourceByType(ResourceType.Star, 100);
  // One point short of the next level, so the experience for the finished object raises the level.
  data().resData.setResourceByType(ResourceType.Exp, expNeededAt(3) - 1);
  // Not awaited, because the test has to look at the game while the object is being built. The
  // two-second sleep takes the place of the building animation.
  void room.runUnlockObjectProcess(objectId, () => timers.sleep(2));
  announceChangeAndDiscoveries(mainBoard());
  await run.runUntil(() => run.find('up_level_view'));
  // The level is high enough by now, but the window is still open, so the lesson must hold back
  // until the window is hidden.
  expect(forcedStep()).toBeUndefined();
  Entry.require(UpLevelViewController).hideView();
  await run.runUntil(() => guides().runningChecker === 'StoreChecker');
});

test('a beginner who hesitates gets a hint that blocks no touches, and other players get none', async () => {
  await startOnBoard(5);
  await run.runUntil(() => run.find('pointer/hand'));
  expect(guides().runningChecker).toBe('BornChecker');
  // A tap elsewhere hides the hint, because the player no longer hesitates.
  run.finger.tap({ x: 375, y: 1480 });
  await pass(2.5);
  expect(guides().isExecuting()).toBe(false);
  // The hint comes back after another while without touches. The next tap both ends it and selects
  // the plant, so one touch is enough.
  await run.runUntil(() => guides().isExecuting());
  run.finger.tap(pointOf(cellWith(PLANT)));
  expect([guides().isExecuting(), boardView().selectItem]).toEqual([false, cellWith(PLANT)]);

  // The same waiting brings no hint at level 6, so level 5 is the last one that counts as a
  // beginner here.
  data().playerData.level = 6;
  await pass(10);
  expect(run.find('tutorial_view')).toBeNull();
});

test('a hint points at an order that is ready, whatever kind of order it is', async () => {
  await startOnBoard(5);
  const taskType = TaskType.SublineTask;
  const row = { id: '1', taskType, taskItems: [FLOWER], rewardItems: [], rewardMagicnum: 5 };
  const order = new BaseTask(row);
  // The order is handed to the handler of its own type, as the ordinary orders are not the ones
  // under test. It asks for a single FLOWER, which is then put on the board to make it ready.
  const handler = TaskManager.instance.getTaskHandler(taskType);
  handler?.registerTask(order);
  handler?.setTaskState(order, TaskState.DoTasking);
  const cell = cells().find(({ isEmpty }) => isEmpty) as GameBoardGrid;
  cell.item = item(FLOWER);
  announceChangeAndDiscoveries(mainBoard());
  await run.runUntil(() => run.find('pointer/hand'));
  expect(guides().runningChecker).toBe('CompleteTaskChecker');
});

test('no hint points at anything while the drawer is open', async () => {
  run = await GameRun.start();
  data().playerData.level = 3;
  await pass(1);
  run.finger.tap('drawer_btn');
  await pass(5);
  expect(guides().isExecuting()).toBe(false);
  run.finger.tap('drawer_close');
  await run.runUntil(() => guides().isExecuting());
});

test('a finger shows how to solve the first puzzle, and the second one is left to the player', async () => {
  run = await GameRun.start();
  const { sceneData, mainRoom } = RoomInfoProvider;
  // The puzzle becomes available only when the room is complete, so every object is built directly
  // in the data.
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  data().playerData.finishGuides.delete('RoomFirstPuzzleChecker');
  data().playerData.finishGuides.delete('RoomSecondPuzzleChecker');
  PlayerManager.forceSync();
  await run.open();
  await run.runUntil(() => run.find('go_btn'));
  await pass(0.5);
  run.finger.tap('go_btn');
  // The elements of the array are evaluated in order, so the second call starts when the first
  // guide has ended.
  expect([await follow(), await follow()]).toEqual([['210038'], ['210040']]);
  // The choice is still open after the second guide, which has therefore not solved the puzzle for
  // the player.
  expect(run.find('choice_content')).not.toBeNull();
});

test('a player who follows the hint about themes is led into the drawer', async () => {
  run = await GameRun.start();
  data().playerData.level = 8;
  data().playerData.finishGuides.delete('ThemeChecker');
  // These steps belong to a hint, which `follow` doesn't see, so each is awaited by its id and
  // tapped at the position of the hand.
  for (const id of ['210052', '210053']) {
    await run.runUntil(() => guides().running?.configId === id);
    await pass(1);
    run.finger.tap(run.find('pointer/hand')?.worldPosition ?? 'the finger');
  }
  await run.runUntil(() => run.find('theme_view'));
  expect(guides().isExecuting()).toBe(false);
});

test('steps can run by themselves, wait, show a picture, close a view, and lead to a child guide', async () => {
  run = await GameRun.start();
  const { Auto, Click, NPC } = TutorialOption;
  // The rows are listed in the order in which they must run. Both `close` and `leave` name `wait`
  // as their next step, so a guide that ignored the branch or failed to stop would show `wait` a
  // second time.
  const rows = [
    { id: 'wait', display: [Auto], action: ['DelayTime_1500'], next: 'open' },
    { id: 'open', display: [Auto], action: ['OpenView_ThemeView'], next: 'picture' },
    { id: 'picture', display: [NPC], action: ['NPCImage_arrow', 'GoNext'], next: 'close' },
    {
      ...{ id: 'close', display: [Click], locations: ['Node_ThemeView_close_btn'] },
      ...{ action: ['HideView_ThemeView', 'Branch'], next: 'wait', childGuide: 'child' },
    },
    { id: 'child', display: [Auto], action: ['Drawer', 'GoNext'], next: 'switch' },
    {
      ...{ id: 'switch', display: [Click], locations: ['SettingSwitch_music', 'Theme'] },
      ...{ action: ['Press'], next: 'leave' },
    },
    { id: 'leave', display: [Auto], action: ['DisableBlockEvent'], next: 'wait' },
  ];
  // Replaces the configured guides. All rows are forced, since `follow` handles only forced steps.
  GuideModel.replaceModels(rows.map((row) => ({ ...row, force: true })));
  stubSlot(guideActions, {
    BranchAction: tapAction(() => 'child'),
    // An action can also do its work before its step is shown. The half second lets the drawer
    // open, because the next step points at a switch inside it.
    DrawerAction: () => ({
      async beforeShowTutorialPromise() {
        run.controller(MainViewController).openDrawer();
        await timers.sleep(0.5);
      },
    }),
  });
  const steps: string[] = [];
  // Registered before the guide starts, so that the first step is recorded as well.
  EventManager.instance.addListener(EventName.GUIDE_STEP, ({ step }) => steps.push(step));
  const sound = vi.spyOn(uiSound, 'play');

  guides().executeGuideById('wait');
  // The first step waits for 1500 milliseconds, so after 1.2 seconds the second one must not have
  // begun.
  await pass(1.2);
  expect(steps).toEqual(['wait']);
  await run.runUntil(() => run.find('npc/image'));
  // A finger that was already on the screen can't have read the text, so lifting it doesn't
  // continue the guide.
  stage.touches.down(1, 300, 600);
  await pass(0.6);
  stage.touches.up(1, 300, 600);
  expect(steps.at(-1)).toBe('picture');
  run.finger.tap('npc/image');
  await follow();
  // Every row has run exactly once and in order, including the child guide.
  expect([steps, run.logged]).toEqual([rows.map(({ id }) => id), []]);
  expect([run.find('theme_view'), settings.music.isOn]).toEqual([null, false]);
  // The first tap has two actions, and each plays a sound in place of the button's own. The second
  // tap hits a switch, which plays its own sound.
  const clicks = sound.mock.calls.map(([name]) => name);
  expect(clicks).toEqual([AudioPath.SFX_BUTTONPRESS, AudioPath.SFX_BUTTONPRESS, 'button']);
});

describe("a guide that can't continue ends, and the game can be played", () => {
  // Returns a function instead of setting the stub at once, because the table is built before any
  // game has started.
  const failWith = (effect: () => unknown) => () =>
    stubSlot(guideActions, { OpenViewAction: tapAction(effect) });
  const troubles = {
    'its target is missing': () => stubSlot(guideLocations, { StatusBarEntryLocation: () => null }),
    'its effect throws an error': failWith(() => Promise.reject(new Error('broken'))),
    'its effect never ends': failWith(() => new Promise(() => {})),
    'its window never shows the next target': failWith(() => true),
    'the overlay fails to load'() {
      const overlay = run.controller(TutorialViewController);
      // The overlay has to be created again for the guide. Only then is the failing `vm_init`
      // called.
      overlay.destroyView();
      vi.spyOn(overlay, 'vm_init').mockImplementation(() => {
        throw new Error('broken');
      });
    },
  };

  test.each(Object.entries(troubles))('when %s', async (_, cause) => {
    await startOnBoard(9, 'BuyEnergyChecker');
    const ends = vi.fn();
    EventManager.instance.addListener(EventName.GUIDE_END, ends);
    cause();
    expect(GuideTrigger.checkBuyEnergyGuide()).toBe(true);
    await follow();
    // The end is announced exactly once. A guide that was ended both by its error and by a time
    // limit would be counted twice.
    expect(ends.mock.calls).toEqual([[{ force: true }]]);
    await pass(0.5);
    run.finger.tap(pointOf(cellWith(PLANT)));
    expect(boardView().selectItem).toBe(cellWith(PLANT));
    // The guide doesn't start again at once, but it does after a while.
    expect(GuideTrigger.checkBuyEnergyGuide()).toBe(false);
    await pass(60);
    expect(GuideTrigger.checkBuyEnergyGuide()).toBe(true);
  });
});

test('a lesson that was interrupted because the app was killed appears again until it is completed', async () => {
  await startOnBoard(9, 'BuyEnergyChecker');
  // The first round stops at the second step and is then interrupted. The second has no stopping
  // point and completes the lesson, so the lesson must be startable in both.
  for (const stopAt of ['210021', undefined]) {
    expect(GuideTrigger.checkBuyEnergyGuide()).toBe(true);
    // Saved while the lesson is running, so that the restart knows it was started. A mere start
    // must not count as completion.
    PlayerManager.forceSync();
    await follow(stopAt);
    await run.open();
    await pass(1);
  }
  expect(guides().isGuideCheckerExecuted('BuyEnergyChecker')).toBe(true);
});

test('the lesson about the first order does not start if its items are in the warehouse', async () => {
  await startOnBoard(1, 'FirstCompleteTaskChecker');
  data().playerData.finishGuides.delete('FirstBuildRoomChecker');
  const [order] = TaskManager.instance.getSortAllDoingTasks();
  const wanted = order?.taskItems.map(({ goodId }) => goodId) ?? [];
  // Removes the wanted items from the board first, so that only those in the warehouse can fulfil
  // the order.
  for (const grid of cells()) if (wanted.includes(grid.item?.itemId ?? '')) grid.item = null;
  for (const id of wanted) {
    const grid = cells().find(({ isEmpty }) => isEmpty) as GameBoardGrid;
    grid.item = item(id);
    // Items get into the warehouse by way of a cell, so each is put on the board for a moment. The
    // cell is empty again for the next one.
    wareHouse.storeFromCell(mainBoard(), grid);
  }
  // The order counts as ready, because the warehouse is included. The lesson is refused all the
  // same.
  expect([order?.checkTaskComplete(), GuideTrigger.checkFirstTaskGuide()]).toEqual([true, false]);
});

test('the window about the double bet waits until a guide has ended', async () => {
  await startOnBoard(10, 'BuyEnergyChecker');
  // Makes the lesson due without using up the player's energy.
  stubSlot(guideCheckers, { BuyEnergyChecker: () => true });
  expect(GuideTrigger.checkBuyEnergyGuide()).toBe(true);
  // The guide is left alone all this time, so the window would have had the chance to open if it
  // didn't wait for the end.
  await pass(75);
  expect(run.find('double_bet_view')).toBeNull();
  guides().finishGuideById(checkerGuides.BuyEnergyChecker);
  await run.runUntilShown('double_bet_view');
});

test("a forced guide has priority over all others, a hint only over less important ones, and a guide that can't be shown doesn't count as seen", async () => {
  await startOnBoard(9, 'BubbleChecker');
  const always = () => true;
  stubSlot(guideCheckers, {
    ...{ BornChecker: always, CompleteTaskChecker: always, BubbleChecker: always },
    ...{ BuyEnergyChecker: always, RoomSecondPuzzleChecker: always },
  });
  // Each result depends on the guide that the earlier tries left running. The bubble lesson is due
  // but has no bubble to show. BornChecker starts and is replaced by CompleteTaskChecker, which
  // neither gives way to it nor starts again. The forced BuyEnergyChecker replaces that hint, and
  // then refuses the last one.
  const tries = [
    ['BubbleChecker', false],
    ['BornChecker', true],
    ['CompleteTaskChecker', true],
    ['BornChecker', false],
    ['CompleteTaskChecker', false],
    ['BuyEnergyChecker', true],
    ['RoomSecondPuzzleChecker', false],
  ] as const;
  // `map` goes through the list in order, which matters because every call can change the running
  // guide.
  expect(tries.map(([name]) => [name, GuideTrigger.run(name)])).toEqual(tries);
  expect(guides().isGuideCheckerExecuted('BubbleChecker')).toBe(false);
});

test.each([
  [TabStage.Cup, 'cup_list_view', 'ClickCupTabChecker'],
  [TabStage.Card, 'card_view', 'ClickCardTabChecker'],
  [TabStage.Rank, 'tab_rank_view', 'ClickRankTabChecker'],
] as const)(
  'a player who has found tab %i without help gets no guide to it',
  async (tab, page, lesson) => {
    run = await GameRun.start(onlyPopups());
    // Takes out the popup that would lead the player to the new tab, so that the test can open the
    // tab on its own.
    stubSlot(popups, { TabUnlockGuideTask: undefined });
    data().playerData.level = 18;
    data().playerData.finishGuides.delete(lesson);
    const tabs = run.controller(TabViewController);
    tabs.unlockBarItemAtIndex(tab);
    // The switch may be refused at first, so it is tried again until it succeeds.
    await run.runUntil(() => tabs.showViewController(tab));
    await run.runUntil(() => run.find(page));
    await pass(1);
    // The lesson counts as done although it was never shown, because its mark was removed above
    // and has come back.
    expect(guides().isGuideCheckerExecuted(lesson)).toBe(true);
  },
);
