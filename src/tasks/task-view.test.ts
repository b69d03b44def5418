import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gameConfig } from '../../content/tables/game-config';
import { BoardController } from '../board/model/board-controller';
import { boardRulesFeature } from '../board/model/feature';
import { BoardType } from '../board/model/game-board-define';
import { ItemFactory } from '../board/model/item-factory';
import { boardScreensFeature } from '../board/view/feature';
import { ClientConfigManager } from '../config/client-config-manager';
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { stubSlot } from '../core/stub-port';
import { faults } from '../engine';
import { playerFeature } from '../player/feature';
import { PlayerManager } from '../player/player-manager';
import { GetType, ResourceType } from '../player/resource-type';
import { pbMsg } from '../protocol/messages';
import { MainUI } from '../ui';
import { mainScreenFeature } from '../ui/main-screen-feature';
import { ViewHarness } from '../ui/view-harness';
import { ordersFeature } from './feature';
import { eventBoards } from './ports';
import { TaskBottom } from './task-bottom';
import { TaskState, TaskType } from './task-interface';
import { TaskManager } from './task-manager';
import { TaskView } from './task-view';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';

const { MAIN } = BoardType;
let bench: ViewHarness;
let strip: TaskView;

beforeEach(async () => {
  Logger.divert(() => {});
  bench = await ViewHarness.open((path) => AssetsManager.instance.loadAssetAsync(path, 'prefab'));
  await AssetBundleInfoChecker.start();
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  await bench.start(
    playerFeature,
    mainScreenFeature,
    boardRulesFeature,
    boardScreensFeature,
    ordersFeature,
  );
  TaskManager.instance.onGameStart();
  const path = 'gameassets/-views/task-3/task_view';
  const prefab = await bench.screen.until(AssetsManager.instance.loadAssetAsync(path, 'prefab'));
  const node = prefab.instantiate();
  MainUI.uiContainerForLayer(ViewLayer.Content)?.addChild(node);
  node.y = 400;
  strip = new TaskView();
  strip.bindNode(node);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await bench.settle();
  strip.vm_destroy();
  bench.close();
  BoardController.boardDatas.clear();
});

const grids = () => BoardController.boardDatas.get(MAIN)!.gameBoard.boardGrids;
const stars = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Star);
const open = () => TaskManager.instance.getSortAllDoingTasks(MAIN).map(({ taskId }) => taskId);
const stalls = (): TaskBottom[] =>
  strip.childViews.filter((view) => view instanceof TaskBottom && view.isActive()) as TaskBottom[];
const stallOf = (taskId: string) => stalls().find(({ task }) => task.taskId === taskId)!;

/** Opens these orders; of the first so many all is there. */
async function order(taskIds: readonly string[], ready: number): Promise<void> {
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask)!;
  for (const [index, id] of taskIds.entries()) {
    handler.setTaskStateWithId(id, TaskState.DoTasking);
    for (const { goodId } of index < ready ? handler.getTaskById(id)!.taskItems : []) {
      grids().find(({ isEmpty }) => isEmpty)!.item = ItemFactory.createItem(goodId);
    }
  }
  strip.onOpen();
  TaskManager.instance.refreshTasks(MAIN);
  await bench.settle();
}

/** At rest the strip shows the open orders and nothing else. */
async function expectTrueStrip(): Promise<void> {
  await bench.settle(2);
  const shown = stalls().sort((a, b) => a.node.x - b.node.x);
  expect(shown.map(({ task }) => task.taskId)).toEqual(open());
  expect(shown.every(({ node }) => node.scale === 1)).toBe(true);
}

test('a tap on a stall serves it, and the next one needn’t wait for the show', async () => {
  await order(['40001', '40002', '40005'], 2);
  await expectTrueStrip();
  const [first, second] = [stallOf('40001'), stallOf('40002')];
  // Anywhere on a stall that is ready, also on what it wants.
  bench.finger.tap(first.slotPoint(0));
  bench.screen.wait(0.05);
  bench.finger.tap(second.node);
  bench.finger.tap(first.node);
  expect(open()).not.toContain('40001');
  expect(open()).not.toContain('40002');
  expect(stars()).toBe(
    first.task.configModel.rewardMagicnum + second.task.configModel.rewardMagicnum,
  );
  await expectTrueStrip();
});

test('a show that fails costs nothing', async () => {
  faults.report = () => {};
  await order(['40001', '40002'], 1);
  vi.spyOn(TaskBottom.prototype, 'thank').mockImplementation(() => expect.fail('no show'));
  bench.finger.tap(stallOf('40001').node);
  expect(stars()).toBeGreaterThan(0);
  await expectTrueStrip();
});

test('dragging the strip serves nobody, and what is missing can’t be handed over', async () => {
  await order(['40001', '40005', '40006', '40008'], 1);
  const { x, y } = stallOf('40001').node.worldPosition;
  bench.finger.drag({ x: x + 60, y }, { x: x - 200, y });
  await bench.settle(1);
  bench.finger.drag({ x: x - 60, y }, { x: x + 300, y });
  await bench.settle(1);
  bench.finger.tap(stallOf('40005').node);
  expect(stars()).toBe(0);
  await expectTrueStrip();
});

test('a box with things of several kinds shows them all, and closes with the last but one', async () => {
  for (const id of ['10181', '10221', '10181', '10002', '10003', '10052']) {
    PlayerManager.instance.userData.unclaimedData.addItem(id, GetType.Task);
  }
  await order(['40001'], 0);
  bench.finger.tap('unclaimed_item_btn');
  await bench.settle();
  const list = Entry.getController(UnclaimedItemListViewController)!;
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  for (let left = 5; left >= 1; left--) {
    expect(list.isViewVisible).toBe(true);
    bench.finger.tap('content/unclaimed_item');
    await bench.settle();
    expect(box.count).toBe(left);
  }
  expect([list.isViewVisible, box.kindNum]).toEqual([false, 1]);
});

test('the box hands out its things as long as there is room', async () => {
  PlayerManager.instance.userData.unclaimedData.addItem('10181', GetType.Task);
  PlayerManager.instance.userData.unclaimedData.addItem('10181', GetType.Task);
  await order(['40001'], 0);
  bench.finger.tap('unclaimed_item_btn');
  const lying = () => grids().filter(({ item }) => item?.itemId === '10181').length;
  const before = lying();
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  expect(box.count).toBe(1);
  for (const grid of grids()) grid.item ??= ItemFactory.createItem('10051');
  await bench.settle();
  bench.finger.tap('unclaimed_item_btn');
  expect([box.count, lying()]).toEqual([1, before]);
});

test('a button leads to the board of an event, the cup before the kitchen', async () => {
  const entered: string[] = [];
  const open = (name: 'cup' | 'chef') => {
    stubSlot(eventBoards, { [name]: { isOpen: () => true, enter: () => entered.push(name) } });
    strip.refresh(false);
  };
  await order(['40001'], 0);
  expect(strip.leads.changeView.isActive()).toBe(false);
  open('chef');
  bench.finger.tap('change/chef');
  open('cup');
  bench.finger.tap('change/cup');
  expect(entered).toEqual(['chef', 'cup']);
});
