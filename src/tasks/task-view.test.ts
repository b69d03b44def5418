import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { startAllFeatures, waitUntilSeen } from '../../tests/support/content-harness';
import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { BoardEvent } from '../board/model/item-define';
import { ItemFactory } from '../board/model/item-factory';
import { boardHooks } from '../board/model/ports';
import { FIRST_NPC, NPC_CHOICE_LEVEL, ThemeController } from '../board/model/theme-controller';
import { boardPorts } from '../board/view/ports';
import { MergeLineViewController } from '../board/view/screens/chain/merge-line-view-controller';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { ViewLayer } from '../core/framework-enum';
import { attachDuringTest, stubSlot } from '../core/stub-port';
import { TickManager } from '../core/tick-manager';
import { faults, Node, type Rect, ScrollView, stage, timers, uiSound, Widget } from '../engine';
import { Finger, findVisibleNode } from '../engine/host/node/finger';
import { PlayerManager } from '../player/player-manager';
import { playerHooks } from '../player/ports';
import { GetType, ResourceType } from '../player/resource-type';
import { MainUI, PLButton } from '../ui';
import type { ViewHarness } from '../ui/view-harness';
import { BaseTask } from './base-task';
import { TaskBottom } from './order-cards/task-bottom';
import {
  entranceToShow,
  eventBoards,
  strip as ports,
  type StripViewKind,
  stripHooks,
  taskPorts,
} from './ports';
import { StripView } from './strip/strip-view';
import { TaskState, TaskType } from './task-interface';
import { TaskManager } from './task-manager';
import { TaskView } from './task-view';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';

const { MAIN } = BoardType;
let harness: ViewHarness;
let strip: TaskView;

beforeEach(async () => {
  harness = await startAllFeatures();
  TaskManager.instance.onGameStart();
  const path = 'gameassets/-views/task-3/task_view';
  const prefab = await harness.screen.runUntilSettled(
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  const node = prefab.instantiate();
  // The page is still closed when the strip is created.
  node.active = false;
  MainUI.uiContainerForLayer(ViewLayer.Content)?.addChild(node);
  node.y = 400;
  strip = new TaskView();
  strip.bindNode(node);
  node.active = true;
});
afterEach(async () => {
  vi.restoreAllMocks();
  await harness.settle();
  strip.vm_destroy();
  harness.destroy();
  BoardController.boardDatas.clear();
});

const grids = () => BoardController.boardDatas.get(MAIN)!.gameBoard.boardGrids;
const stars = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Star);
const open = () => TaskManager.instance.getSortAllDoingTasks(MAIN).map(({ taskId }) => taskId);
const cardNodes = () => strip.node.find('view/content/cards')!.children.filter((one) => one.active);
const cardOf = (taskId: string, kind = TaskType.MainTask) =>
  strip.cardOf(TaskManager.instance.getTaskHandler(kind)!.getTaskById(taskId)!)!;

/** Opens these orders. The player has all items for the first `ready` of them. */
async function order(taskIds: readonly string[], ready: number): Promise<void> {
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask)!;
  for (const [index, id] of taskIds.entries()) {
    handler.setTaskStateWithId(id, TaskState.DoTasking);
    for (const { goodId } of index < ready ? handler.getTaskById(id)!.taskItems : []) {
      grids().find(({ isEmpty }) => isEmpty)!.item = ItemFactory.createItem(goodId);
    }
  }
  BoardController.enterBoard(MAIN);
  strip.onOpen();
  await harness.settle();
}

/**
 * Waits until nothing moves any more, then expects that the strip shows the cards of the open
 * orders in their right order.
 */
async function expectTrueStrip(): Promise<void> {
  await harness.settle(2);
  // A new order may only just have begun to appear.
  await harness.screen.runUntil(() => cardNodes().every(({ scale }) => scale === 1));
  const shown = cardNodes().sort((a, b) => a.x - b.x);
  const cards = TaskManager.instance.getSortAllDoingTasks(MAIN).map((task) => strip.cardOf(task));
  const inView = cards.slice(0, Math.max(shown.length, 3));
  expect(shown.map((node) => cards.findIndex((card) => card?.node === node))).toEqual([
    ...inView.keys(),
  ]);
}

test('a tap on a card delivers its order, and the next order can be delivered before the animation has ended', async () => {
  await order(['40001', '40002', '40005'], 2);
  await expectTrueStrip();
  const [first, second] = [cardOf('40001'), cardOf('40002')];
  // A tap on a wanted item explains how the item is made, even if the player already has it.
  const explain = vi.spyOn(Entry.require(MergeLineViewController), 'showView').mockReturnValue();
  harness.finger.tap(first.slotPositionAtRest(0));
  expect(explain).toHaveBeenCalledWith(first.task.taskItems[0]!.goodId);
  expect(open()).toContain('40001');
  harness.finger.tap(second.node);
  harness.finger.tap(first.node);
  expect(open()).not.toContain('40001');
  expect(open()).not.toContain('40002');
  expect(stars()).toBe(
    first.task.configModel.rewardMagicnum + second.task.configModel.rewardMagicnum,
  );
  await expectTrueStrip();
});

test('a tap delivers the order that the player aimed at, not one that has moved there meanwhile', async () => {
  await order(['40001', '40002', '40005'], 3);
  const [first, second, third] = ['40001', '40002', '40005'].map((id) => cardOf(id));
  const { x, y } = second!.node.worldPosition;
  const aim = { x: x + second!.node.width * 0.4, y };
  harness.finger.tap(first!.node);
  for (let frame = 0; frame < 120 && third!.node.worldBounds.x + 10 > aim.x; frame++) {
    harness.screen.wait(1 / 60);
  }
  expect(third!.node.worldBounds.x).toBeLessThan(aim.x);
  harness.finger.tap(aim);
  expect(open()).toContain('40005');
  expect(open()).not.toContain('40002');
});

test('the other orders stay in their places while the player delivers one after the other', async () => {
  await order(['40001', '40002', '40005'], 3);
  const cards = ['40001', '40002', '40005'].map((id) => cardOf(id));
  const places = cards.map(({ node }) => node.worldPosition);
  for (const place of places) {
    harness.finger.tap(place);
    harness.screen.wait(0.8);
  }
  expect(cards.map(({ isLeaving }) => isLeaving)).toEqual([true, true, true]);
  await expectTrueStrip();
});

test('an order that ends right after it has opened doesn’t block the strip', async () => {
  await order(['40001', '40002', '40005'], 1);
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask)!;
  handler.setTaskStateWithId('40006', TaskState.DoTasking);
  strip.refresh();
  harness.finger.tap(cardOf('40001').node);
  handler.setTaskStateWithId('40006', TaskState.CompleteTask);
  strip.refresh();
  await expectTrueStrip();
});

test('the strip closes its gaps even while the hand that holds the phone rests on it', async () => {
  await order(['40001', '40002', '40005'], 1);
  const { x, y } = strip.node.worldBounds;
  const hand = new Finger(harness.screen, 2).press({ x: x + 2, y: y + 2 });
  await harness.settle(2.1);
  harness.finger.tap(cardOf('40001').node);
  await expectTrueStrip();
  hand.cancel();
});

test('an NPC that the player sent away in the first levels gives no orders as soon as the choice counts', async () => {
  const { userData } = PlayerManager.instance;
  userData.playerData.level = NPC_CHOICE_LEVEL - 1;
  await order(['40001', '40002'], 0);
  const givers = () =>
    ['40001', '40002'].map((id) => (cardOf(id) as TaskBottom).taskNPC.name === FIRST_NPC);
  const themes = Entry.require(ThemeController);
  const others = themes.allNPCThemes.filter(({ themePicture }) => themePicture !== FIRST_NPC);
  themes.saveChosenNPCIds(others.map(({ id }) => id));
  expect(givers()).toEqual([true, true]);
  userData.playerData.level = NPC_CHOICE_LEVEL;
  strip.onOpen();
  expect(givers()).toEqual([false, false]);
});

test('the cards stay centred when the width of the strip changes', async () => {
  await order(['40001'], 0);
  const card = cardOf('40001').node;
  Object.assign(strip.node.component(Widget), { left: -50, right: -50 });
  const { x } = card;
  strip.refresh(false);
  expect(x).toBe(card.x);
});

test('an order is paid and leaves the strip even if the animation of the delivery fails', async () => {
  faults.report = () => {};
  await order(['40001', '40002'], 1);
  vi.spyOn(TaskBottom.prototype, 'playDelivery').mockImplementation(() => expect.fail('no show'));
  harness.finger.tap(cardOf('40001').node);
  expect(stars()).toBeGreaterThan(0);
  await expectTrueStrip();
});

test('dragging the strip delivers nothing, and neither does a tap on an order with missing items', async () => {
  await order(['40001', '40005', '40006', '40008'], 1);
  const { x, y } = cardOf('40001').node.worldPosition;
  harness.finger.drag({ x: x + 60, y }, { x: x - 200, y });
  await harness.settle(1);
  harness.finger.drag({ x: x - 60, y }, { x: x + 300, y });
  await harness.settle(1);
  harness.finger.tap(cardOf('40005').node);
  expect(stars()).toBe(0);
  await expectTrueStrip();
});

test('shows the order that replaces a swapped one, wherever it is in the strip', async () => {
  await order(['40003', '40005', '40008', '40010', '40011'], 0);
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask)!;
  vi.spyOn(handler, 'openNewTasks').mockImplementationOnce(() => {
    handler.setTaskStateWithId('40006', TaskState.DoTasking);
    return [handler.getTaskById('40006')!];
  });
  TaskManager.instance.replaceTask(cardOf('40003').task, MAIN);
  await harness.settle(2);
  const { x, width } = cardOf('40006').node.worldBounds;
  const seen = strip.node.worldBounds;
  expect(x).toBeGreaterThanOrEqual(seen.x);
  expect(x + width).toBeLessThanOrEqual(seen.x + seen.width);
});

test('new orders appear one after the other, each with a sound unless a window is open', async () => {
  await order(['40001'], 0);
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask)!;
  const heard = vi.spyOn(uiSound, 'play');
  const windows = vi.spyOn(harness.views, 'showingMaskCount', 'get');
  const soundsWithin = async (seconds: number) => {
    heard.mockClear();
    await harness.settle(seconds);
    return heard.mock.calls.length;
  };
  for (const [ids, windowCount, ...sounds] of [
    [['40002', '40005'], 1, 0, 0],
    [['40006', '40008'], 0, 1, 1],
  ] as const) {
    windows.mockReturnValue(windowCount);
    for (const id of ids) handler.setTaskStateWithId(id, TaskState.DoTasking);
    strip.refresh(true);
    expect([await soundsWithin(0.05), await soundsWithin(0.3)]).toEqual(sounds);
  }
});

test('the list of unclaimed items shows every kind, follows its button, and closes when only one kind is left', async () => {
  const { unclaimedData } = PlayerManager.instance.userData;
  const { unclaimedItemData: box } = unclaimedData;
  const add = (...ids: string[]) =>
    ids.forEach((id) => void unclaimedData.addItem(id, GetType.Task));
  add('10181', '10221');
  await order(['40001'], 0);
  harness.finger.tap('unclaimed_item_btn');
  await harness.settle();
  const list = Entry.require(UnclaimedItemListViewController);
  add('10181', '10002', '10003', '10052');
  EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
  await harness.settle();
  for (let left = 5; left >= 1; left--) {
    expect(list.isViewVisible).toBe(true);
    harness.finger.tap('content/unclaimed_item');
    await harness.settle();
    expect(box.count).toBe(left);
  }
  expect([list.isViewVisible, box.datas.length]).toEqual([false, 1]);

  add('10221');
  void strip.unclaimedBtn.openUnclaimedList();
  await harness.settle();
  const { y } = list.view!.getTargetItemWorldPos(0)!;
  // Does what happens when the phone is turned.
  strip.node.y -= 100;
  stage.emit('resize');
  expect(list.view!.getTargetItemWorldPos(0)!.y).toBeCloseTo(y - 100);
  // Does what happens when the event of this page ends.
  strip.node.active = false;
  expect(list.isViewVisible).toBe(false);
});

test('two thumbs take out the items that each of them has pressed', async () => {
  const { unclaimedData } = PlayerManager.instance.userData;
  for (const id of ['10181', '10221', '10002']) unclaimedData.addItem(id, GetType.Task);
  await order(['40001'], 0);
  harness.finger.tap('unclaimed_item_btn');
  await harness.settle();
  const list = Entry.require(UnclaimedItemListViewController);
  const other = new Finger(harness.screen, 2).press(list.view!.getTargetItemWorldPos(1)!);
  harness.finger.tap('content/unclaimed_item');
  other.release();
  expect(unclaimedData.unclaimedItemData.datas).toMatchObject([{ itemId: '10002' }]);
});

test('the box gives out its items for as long as the board has room', async () => {
  PlayerManager.instance.userData.unclaimedData.addItem('10181', GetType.Task);
  PlayerManager.instance.userData.unclaimedData.addItem('10181', GetType.Task);
  await order(['40001'], 0);
  harness.finger.tap('unclaimed_item_btn');
  const lying = () => grids().filter(({ item }) => item?.itemId === '10181').length;
  const before = lying();
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  expect(box.count).toBe(1);
  for (const grid of grids()) grid.item ??= ItemFactory.createItem('10051');
  await harness.settle();
  harness.finger.tap('unclaimed_item_btn');
  expect([box.count, lying()]).toEqual([1, before]);
});

test('a button leads to the board of an event, and to the cup if both are open', async () => {
  const entered: string[] = [];
  const open = (name: 'cup' | 'chef') => {
    stubSlot(eventBoards, { [name]: { isOpen: () => true, enter: () => entered.push(name) } });
    strip.refresh(false);
  };
  await order(['40001'], 0);
  expect(strip.tempViews.some(({ isPlaced }) => isPlaced)).toBe(false);
  open('chef');
  harness.finger.tap('change/chef');
  harness.screen.wait(0.5);
  open('cup');
  harness.finger.tap('change/cup');
  expect(entered).toEqual(['chef', 'cup']);
});

test('an order that needs items from the warehouse asks first, and changes nothing if the player refuses', async () => {
  const { taskItems } = TaskManager.instance
    .getTaskHandler(TaskType.MainTask)!
    .getTaskById('40001')!;
  const slots = PlayerManager.instance.userData.unclaimedData.wareHouseDatas;
  for (const [index, { goodId }] of taskItems.entries()) {
    slots[index]!.itemData = ItemFactory.createItem(goodId)!.serialization();
  }
  await order(['40001'], 0);
  const leavePage = () => {
    strip.node.active = false;
  };
  const tap = (button: string) => () => harness.finger.tap(button);
  for (const answer of [leavePage, ...['cancel_btn', 'close_btn', 'confirm_btn'].map(tap)]) {
    expect([stars(), slots[0]!.itemData?.id]).toEqual([0, taskItems[0]!.goodId]);
    harness.finger.tap(cardOf('40001').node);
    await waitUntilSeen(harness, 'board_order_view');
    answer();
    await harness.settle();
    expect(findVisibleNode('board_order_view')).toBeNull();
    strip.node.active = true;
  }
  await expectTrueStrip();
  expect([stars() > 0, slots[0]!.itemData]).toEqual([true, null]);
});

/**
 * Opens an order of a type that guides ignore. Set `isReady` to put all of its items on the board.
 */
function sideOrder(taskItems: string[], isReady = false): BaseTask {
  const taskType = TaskType.SublineTask;
  const row = { id: '1', taskType, taskItems, rewardItems: taskItems, rewardMagicnum: 5 };
  const task = new BaseTask(row);
  const handler = TaskManager.instance.getTaskHandler(taskType)!;
  handler.registerTask(task);
  handler.setTaskState(task, TaskState.DoTasking);
  for (const id of isReady ? taskItems : []) {
    grids().find(({ isEmpty }) => isEmpty)!.item = ItemFactory.createItem(id);
  }
  return task;
}

test('a card shows all items and rewards, marks an item on sale and explains a dish', async () => {
  const items = ['10052', '10053', '10054', '10055', '10056'];
  const task = sideOrder(items);
  await order([], 0);
  const card = strip.cardOf(task)!;
  const { x, width } = card.getViewRect();
  const slots = items.map((_, index) => card.slotPositionAtRest(index).x);
  expect(new Set(slots.filter((at) => at > x + 30 && at < x + width - 30)).size).toBe(5);
  expect(card.node.find('rewards/stack')!.children).toHaveLength(6);

  const explainDish = vi.fn(() => true);
  stubSlot(boardPorts, {
    openDishDetails: explainDish,
    bargainLabelFor: (id) => (id === '10053' ? '-30%' : null),
  });
  // By then, the store has other items on sale.
  playerHooks.secondPassed.emit(1, TickManager.timestamp + 12 * 3600);
  harness.screen.wait(0);
  const marks = card.node.find('slots')!.children.map((slot) => slot.find('sale')!.active);
  expect(marks).toEqual([false, true, false, false, false]);
  harness.finger.tap(card.slotPositionAtRest(1));
  expect(explainDish).toHaveBeenCalledWith('10053');
});

test('a reward that no longer counts fades out, and the others move to their new places', async () => {
  const task = sideOrder(['10052', '10053', '10054']);
  await order([], 0);
  const card = strip.cardOf(task)!;
  const signs = card.node.find('rewards/stack')!.children;
  const places = () => signs.filter(({ active }) => active).map(({ x, y }) => [x, y]);
  const before = places();
  const rewards = TaskManager.instance.payableRewardsOf(task, MAIN);
  const left = rewards.filter(({ goodId }) => goodId !== '10052');
  vi.spyOn(TaskManager.instance, 'payableRewardsOf').mockReturnValue(left);
  card.refreshRewards();
  expect(places()).toEqual(before);
  harness.screen.wait(0.5);
  expect(places()).toHaveLength(before.length - 1);
  expect(places().at(-1)).not.toEqual(before.at(-1));
});

test('delivered items fly to the right order even while the strip scrolls to the events', async () => {
  await order(['40001', '40002', '40005', '40006'], 0);
  const card = cardOf('40006');
  const slot = card.node.find('slots')!.children[0]!;
  strip.node.component(ScrollView).scrollTo({ x: Number.POSITIVE_INFINITY });
  const before = slot.worldPosition.x;
  strip.tryScrollToLeft();
  const aim = card.slotPositionAtRest(0).x;
  await harness.settle();
  expect(slot.worldPosition.x).toBeGreaterThan(before);
  expect(aim).toBe(slot.worldPosition.x);
});

test('an item without a free cell flies into its box, even if the player had scrolled away from the box', async () => {
  PlayerManager.instance.userData.unclaimedData.addItem('10002', GetType.Task);
  await order(['40001', '40002', '40005', '40006'], 0);
  const { window } = strip.node.component(ScrollView);
  strip.node.component(ScrollView).scrollTo({ x: Number.POSITIVE_INFINITY });
  await harness.settle();
  strip.scrollToBoxAndDelayCount(1);
  const aim = strip.getUnclaimedBtnWorldPos();
  await harness.settle();
  expect(strip.unclaimedBtn.node.worldPosition).toEqual(aim);
  expect(aim.x).toBeGreaterThan(window.worldBounds.x);
});

test('the card of a delivered order stays visible until it disappears, even if the strip scrolls to the events', async () => {
  await order(['40001', '40002', '40005', '40006'], 4);
  const card = cardOf('40006');
  const scroll = strip.node.component(ScrollView);
  scroll.scrollTo({ x: Number.POSITIVE_INFINITY });
  attachDuringTest(boardHooks.itemLeft, () => strip.tryScrollToLeft());
  harness.finger.tap(card.node);
  const { x: left, width } = scroll.window.worldBounds;
  for (let look = 0; look < 6; look++) {
    harness.screen.wait(0.1);
    const place = card.getViewRect();
    expect(place.x + place.width).toBeLessThanOrEqual(left + width);
  }
  expect(card.isLeaving).toBe(true);
  expect(scroll.offset.x).toBe(0);
});

test('the cards of two delivered orders stay side by side, and a second tap on one delivers no order below it', async () => {
  for (const grid of grids()) grid.item = null;
  const ids = ['40001', '40002', '40005', '40006', '40007'];
  await order(ids, 5);
  strip.node.component(ScrollView).scrollTo({ x: Number.POSITIVE_INFINITY });
  await harness.settle();
  attachDuringTest(boardHooks.itemLeft, () => strip.tryScrollToLeft());
  const [first, second] = [cardOf('40006'), cardOf('40007')];
  const aim = first.node.worldPosition;
  harness.finger.tap(second.node);
  // By now, other cards have moved under the thumb.
  for (let frame = 0; frame < 18; frame++) harness.screen.wait(1 / 60);
  harness.finger.press(aim);
  harness.screen.wait(0.1);
  harness.finger.release();
  harness.screen.wait(0.5);
  expect(open()).toEqual(ids.slice(0, 3));
  const { x, width } = first.getViewRect();
  expect(x + width).toBeLessThanOrEqual(second.getViewRect().x);
  harness.finger.tap(second.node);
  expect(open()).toEqual(ids.slice(0, 3));
});

test('guides find the first main order, and are notified of a delivery only when the strip has stopped moving', async () => {
  const side = sideOrder(['10056'], true);
  await order(['40001'], 0);
  const main = cardOf('40001');
  expect(strip.cardOf(side)!.node.x).toBeLessThan(main.node.x);
  expect(strip.getFirstTaskWorldRect()).toEqual(main.getViewRect());
  expect(await strip.noviceCompleteFirstTask()).toBe(false);

  const heard: unknown[] = [];
  attachDuringTest(stripHooks.settled, () => heard.push(strip.getMagicViewWorldRect()));
  stubSlot(taskPorts, { canBuild: () => stars() > 0 });
  harness.finger.tap(strip.cardOf(side)!.node);
  await harness.settle(3);
  expect(heard).toEqual([expect.objectContaining({ width: 92 })]);
  expect(heard).toEqual([strip.getMagicViewWorldRect()]);
});

describe('views and cards of features', () => {
  class Entrance extends StripView {}
  const prefab = 'gameassets/-views/task-3/unclaimed/unclaimed_item';
  const check = () => harness.screen.runUntilSettled(strip.refreshTempViews());

  test('entrances are sorted by when they became valid, and disappear when their event ends', async () => {
    const valid = new Set(['slow', 'fast', 'broken']);
    const load = vi.fn(async (name: string) => {
      if (name === 'slow') await timers.sleep(0.2);
      if (name === 'broken' && load.mock.calls.length <= 3) throw new Error('offline');
      return Entrance;
    });
    const kinds = ['late', 'slow', 'broken', 'fast'].map((name): StripViewKind => {
      const kind = { prefab, load: () => load(name), isValid: () => valid.has(name) };
      attachDuringTest(ports.entrances, kind);
      return kind;
    });
    const shown = () =>
      strip.tempViews
        .filter(({ isPlaced }) => isPlaced)
        .map((view) => kinds.findIndex((kind) => strip.viewOf(kind) === view));
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
    await harness.screen.runUntilSettled(timers.sleep(0.1));
    expect(shown()).toEqual([3]);
    await check();
    expect(load).toHaveBeenCalledTimes(4);
    harness.finger.tap('event_pile');
    await harness.settle();
    expect(shown()).toEqual([1, 3, 2]);

    const { node } = strip.viewOf(kinds[1]!)!;
    valid.add('late').delete('slow');
    await check();
    expect([shown(), node.isValid]).toEqual([[3, 2, 0], true]);
    // By now, the view has finished shrinking.
    await harness.settle();
    expect(node.isValid).toBe(false);
  });

  test('events share one place: the board’s own event lies on top, then the one in play, and a touch of the board piles them up again', async () => {
    let event = 1;
    const kinds = [false, true, false].map((isAtHome): StripViewKind => {
      class Event extends Entrance {
        override readonly belongsToBoard = isAtHome;
      }
      const kind = { prefab, load: async () => Event, isValid: () => true, event: event++ };
      attachDuringTest(ports.entrances, kind);
      return kind;
    });
    await order(['40001'], 0);
    await check();
    const shown = () => kinds.map((kind) => strip.viewOf(kind)!.isPlaced);
    expect(shown()).toEqual([false, true, false]);
    // One move may earn points for several events. The first hidden entrance then comes to the top
    // of the pile, and the points for the others fly to the pile, too.
    for (const kind of [kinds[0]!, kinds[2]!]) strip.bringIntoView(strip.viewOf(kind)!);
    expect(shown()).toEqual([true, false, false]);
    const places = kinds.map((kind) => strip.viewOf(kind)!.node.worldPosition);
    expect(places).toEqual([places[0], places[0], places[0]]);
    // A lesson may point at any entrance in the pile.
    strip.spreadEventPileFor(strip.viewOf(kinds[1]!)!.node);
    await harness.settle();
    harness.finger.tap(strip.viewOf(kinds[1]!)!.node);
    expect(shown()).toEqual([true, true, true]);
    harness.finger.tap({ x: 375, y: 300 });
    expect(shown()).toEqual([true, false, false]);
    // The other entrances are still visible while they move into the pile.
    const seen = () => kinds.map((kind) => strip.viewOf(kind)!.isActive());
    expect(seen()).toEqual([true, true, true]);
    harness.screen.wait(0.3);
    expect(seen()).toEqual([true, false, false]);
    // The player comes from another button of this event.
    entranceToShow.event = kinds[2]!.event!;
    strip.onOpen();
    expect(shown()).toEqual([false, false, true]);
  });

  test('a button on the top entrance works at once, and a tap next to it spreads the pile', async () => {
    const start = vi.fn();
    class Race extends StripView {
      private readonly startButton = new Node().setSize(90, 30);
      override get buttonUsableInPile(): Node {
        return this.startButton;
      }
      protected override onInit(): void {
        this.node.addChild(this.startButton);
        this.startButton.setPosition(0, -40);
        this.startButton.addComponent(PLButton).onTouchEnd = start;
      }
    }
    const kinds = [Race, Entrance].map((View): StripViewKind => {
      const kind = { prefab, load: async () => View, isValid: () => true };
      attachDuringTest(ports.entrances, kind);
      return kind;
    });
    await order(['40001'], 0);
    await check();
    const shown = () => kinds.map((kind) => strip.viewOf(kind)!.isPlaced);
    const race = strip.viewOf(kinds[0]!)!;
    harness.finger.tap(race.buttonUsableInPile!);
    expect([start.mock.calls.length, shown()]).toEqual([1, [true, false]]);
    harness.finger.tap(race.node);
    expect([start.mock.calls.length, shown()]).toEqual([1, [true, true]]);
  });

  test('when the top event ends, the next one appears in its place at once', async () => {
    const valid = new Set([0, 1]);
    const kinds = [0, 1].map((index): StripViewKind => {
      const kind = { prefab, load: async () => Entrance, isValid: () => valid.has(index) };
      attachDuringTest(ports.entrances, kind);
      return kind;
    });
    await order(['40001'], 0);
    await check();
    const shown = () => kinds.map((kind) => strip.viewOf(kind)?.isActive());
    expect(shown()).toEqual([true, false]);
    valid.delete(0);
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
    expect(shown()).toEqual([undefined, true]);
  });

  test('while an order leaves, the pile stays closed and shows the event that the order feeds', async () => {
    const kinds = [0, 1, 2].map((): StripViewKind => {
      const kind = { prefab, load: async () => Entrance, isValid: () => true };
      attachDuringTest(ports.entrances, kind);
      return kind;
    });
    await order(['40001', '40002'], 1);
    await check();
    const shown = () => kinds.map((kind) => strip.viewOf(kind)!.isActive());
    expect(shown()).toEqual([true, false, false]);
    harness.finger.tap(cardOf('40001').node);
    strip.bringIntoView(strip.viewOf(kinds[2]!)!);
    harness.screen.wait(0.3);
    expect([shown(), findVisibleNode('event_pile')]).toEqual([
      [false, false, true],
      expect.anything(),
    ]);
  });

  test('a player who has scrolled past the open pile still sees the same order after it has closed', async () => {
    for (let count = 0; count < 8; count++) {
      attachDuringTest(ports.entrances, {
        prefab,
        load: async () => Entrance,
        isValid: () => true,
      });
    }
    await order(['40001', '40002', '40005', '40006'], 0);
    await check();
    harness.finger.tap('event_pile');
    await harness.settle();
    const { node } = cardOf('40002');
    strip.node.component(ScrollView).scrollToNode(node);
    const { x } = node.worldPosition;
    const inSight = () => [...strip.tempViews].filter((view) => view.isActive());
    const before = inSight().map((view) => [view, view.node.worldPosition.x] as const);
    harness.finger.tap({ x: 375, y: 300 });
    // Nothing disappears or jumps to another place.
    expect(before.filter(([view, at]) => Math.abs(view.node.worldPosition.x - at) > 20)).toEqual(
      [],
    );
    expect(before.length).toBeGreaterThan(0);
    expect(inSight()).toEqual(expect.arrayContaining(before.map(([view]) => view)));
    await harness.settle();
    expect([node.worldPosition.x, findVisibleNode('event_pile')]).toEqual([x, expect.anything()]);
  });

  test('a view next to the orders reacts to a tap even while the strip scrolls by itself', async () => {
    const kind = { prefab, load: async () => Entrance, isValid: () => true };
    attachDuringTest(ports.trailingViews, kind);
    await order(['40001', '40002', '40005', '40006'], 0);
    await check();
    strip.node.component(ScrollView).scrollTo({ x: Number.POSITIVE_INFINITY });
    await harness.settle();
    const { node } = strip.viewOf(kind)!;
    let taps = 0;
    node.on('touch-end', () => taps++);
    strip.tryScrollToLeft();
    harness.screen.wait(0.05);
    harness.finger.tap(node);
    expect(taps).toBe(1);
  });

  test('nothing before the orders moves when a button appears or disappears', async () => {
    const kind = { prefab, load: async () => Entrance, isValid: () => true };
    attachDuringTest(ports.entrances, kind);
    let canBuild = true;
    stubSlot(taskPorts, { canBuild: () => canBuild });
    await order(['40001'], 0);
    await check();
    const { unclaimedData } = PlayerManager.instance.userData;
    const place = async () => {
      EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
      await harness.settle(1);
      const { x, y } = strip.viewOf(kind)!.node;
      return { x, y, orders: cardOf('40001').node.x };
    };
    const before = await place();
    unclaimedData.addItem('10181', GetType.Task);
    const { x, y, orders } = await place();
    expect([x, y]).toEqual([before.x, before.y]);
    unclaimedData.unclaimedItemData.takeItemWithId('10181');
    canBuild = false;
    expect(await place()).toEqual({ x, y, orders });
  });

  test('an entrance that failed to load appears as soon as the network is back', async () => {
    const load = vi.fn(async () => Entrance).mockRejectedValueOnce(new Error('offline'));
    const kind = { prefab, load, isValid: () => true };
    attachDuringTest(ports.entrances, kind);
    await check();
    expect(strip.viewOf(kind)).toBeUndefined();
    harness.screen.wait(11);
    await harness.screen.runUntil(() => strip.viewOf(kind)?.isPlaced);
  });

  test('a trailing view stays in the window while it is animating', async () => {
    const kind = { prefab, load: async () => Entrance, isValid: () => true };
    attachDuringTest(ports.trailingViews, kind);
    await order(['40001', '40005', '40006', '40008'], 0);
    await check();
    const view = strip.viewOf(kind)!;
    const { x, width } = strip.node.worldBounds;
    const isSeen = () => view.node.worldPosition.x < x + width && view.isActive();
    for (const isAnimating of [false, true, false]) {
      view.isAnimating = isAnimating;
      await harness.settle(1);
      expect(isSeen()).toBe(isAnimating);
    }
  });

  test('a tap that was meant for an order delivers it, although a view has just slid over it', async () => {
    const openBank = vi.fn();
    class Bank extends StripView {
      private readonly parts = this.needs({ click_btn: PLButton });
      protected override onInit(): void {
        this.parts.click_btn.onTouchEnd = openBank;
      }
    }
    const path = 'remote/-bank/banktask/bank_task_view';
    const kind = { prefab: path, load: async () => Bank, isValid: () => true };
    attachDuringTest(ports.trailingViews, kind);
    await order(['40001', '40005', '40006', '40008'], 4);
    await check();
    const view = strip.viewOf(kind)!;
    view.isAnimating = true;
    await harness.settle(0.4);
    const { x, y } = view.node.worldPosition;
    const isCovered = ({ x: left, width }: Rect) => left <= x && x < left + width;
    const covered = open().find((id) => isCovered(cardOf(id).getViewRect()))!;
    harness.finger.tap({ x, y });
    expect(open()).not.toContain(covered);
    await harness.settle(1);
    harness.finger.tap(view.node);
    expect(openBank).toHaveBeenCalledTimes(1);
    await harness.settle(1);
    // In the game, this is called when another view slides in next to this one.
    strip.redirectTapsDuringSlide();
    harness.finger.tap(view.node);
    expect(openBank).toHaveBeenCalledTimes(2);
  });

  test('an order uses the card of its family, or the standard card while that can’t be loaded', async () => {
    class SideCard extends TaskBottom {}
    const load = vi.fn(async () => SideCard).mockRejectedValueOnce(new Error('offline'));
    const kinds = [TaskType.SublineTask];
    attachDuringTest(ports.cardFamilies, {
      kinds,
      prefab: 'gameassets/-views/task-3/task_bottom',
      load,
    });
    const task = sideOrder(['10056'], true);
    await order(['40001'], 0);
    await expectTrueStrip();
    expect(strip.cardOf(task)).not.toBeInstanceOf(SideCard);
    await harness.settle(11);
    await expectTrueStrip();
    expect(strip.cardOf(task)).toBeInstanceOf(SideCard);
    expect(cardOf('40001')).not.toBeInstanceOf(SideCard);
    harness.finger.tap(strip.cardOf(task)!.node);
    expect(stars()).toBe(5);
  });

  test('a card that stays for its next order delivers it only when the player can have seen it', async () => {
    class LoyalCard extends TaskBottom {
      protected override findNextOrder(): BaseTask | undefined {
        const all = TaskManager.instance.getAllDoingTasks(MAIN);
        return all.find(({ taskType }) => taskType === TaskType.SublineTask);
      }
    }
    attachDuringTest(ports.cardFamilies, {
      kinds: [TaskType.SublineTask],
      prefab: 'gameassets/-views/task-3/task_bottom',
      load: async () => LoyalCard,
    });
    let task = sideOrder(['10056'], true);
    const handler = TaskManager.instance.getTaskHandler(TaskType.SublineTask)!;
    vi.spyOn(handler, 'openNewTasks').mockImplementation(() => {
      if (task.taskState === TaskState.DoTasking) return [];
      task = sideOrder(['10056'], true);
      return [task];
    });
    await order(['40001'], 0);
    await expectTrueStrip();
    const card = strip.cardOf(task)!;
    for (let tap = 0; tap < 5; tap++) {
      harness.finger.tap(card.node);
      harness.screen.wait(0.28);
    }
    expect([card.task, stars()]).toEqual([task, 5]);
    harness.screen.wait(0.3);
    harness.finger.tap(card.node);
    expect(stars()).toBe(10);

    // The phone is turned while the button is still shrinking.
    strip.refresh(false);
    harness.screen.wait(0.5);
    expect(strip.cardOf(task)!.node.find('complete_btn')!.active).toBe(true);
  });
});
