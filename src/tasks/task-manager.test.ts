import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { gameConfig } from '../../content/tables/game-config';
import { goods, producers } from '../../content/tables/main-items';
import { sourceOf } from '../../content/tables/order-cost';
import { BoardController } from '../board/model/board-controller';
import { boardRulesFeature } from '../board/model/feature';
import { BoardType } from '../board/model/game-board-define';
import { ItemFactory } from '../board/model/item-factory';
import { ItemHelper } from '../board/model/item-helper';
import type { ProduceItem } from '../board/model/produce-item';
import { itemBorn } from '../board/model/use-items';
import { ClientConfigManager } from '../config/client-config-manager';
import { Entry } from '../core/entry';
import { EventManager } from '../core/event-manager';
import { RandomGenerator } from '../core/random-generator';
import { setupFreshRules } from '../core/setup-rules';
import { stubSlot } from '../core/stub-port';
import { TickManager } from '../core/tick-manager';
import { clock, faults, random, setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { playerFeature } from '../player/feature';
import { PlayerManager } from '../player/player-manager';
import { ResourceType } from '../player/resource-type';
import { pbMsg } from '../protocol/messages';
import { BaseTask } from './base-task';
import { ordersFeature } from './feature';
import { TaskHandler } from './task-handler';
import { taskHandlers } from './task-handlers';
import { TaskEvent, TaskState, TaskType } from './task-interface';
import { TaskManager } from './task-manager';

const { MAIN } = BoardType;
const FROM = { x: 0, y: 0 };

/** Starts the game, or restarts it on the same device. */
function start(): void {
  const features = [playerFeature, boardRulesFeature, ordersFeature];
  setupFreshRules(features, TickManager.timestamp || 1_700_000_000);
  TaskManager.instance.onGameStart();
  TaskManager.instance.openNewTasks();
}

beforeEach(async () => {
  setHost(new NodeHost());
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  start();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await saved();
  Entry.instance?.destroy();
  BoardController.boardDatas.clear();
});

/**
 * Resolves when the requested saves are done. They start as soon as the code that has requested
 * them has ended.
 */
const saved = () => new Promise((resolve) => setImmediate(resolve));
const manager = () => TaskManager.instance;
const grids = () => BoardController.boardDatas.get(MAIN)!.gameBoard.boardGrids;
const stars = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Star);
const wanted = (task: BaseTask) => task.taskItems.map(({ goodId }) => goodId);

/** Puts items on free cells, or on covered cells if none is free. */
function make(...itemIds: string[]): void {
  for (const itemId of itemIds) {
    const grid = grids().find((one) => one.isEmpty) ?? grids().findLast((one) => !one.freeItem);
    grid!.item = ItemFactory.createItem(itemId);
  }
}

describe('delivering', () => {
  test('an order is paid once and makes room for the next', () => {
    const [first] = manager().getAllDoingTasks(MAIN);
    expect(manager().getAllDoingTasks(MAIN)).toHaveLength(1);
    expect(manager().deliver(first!, MAIN, FROM)).toBeNull();

    const lying = grids().filter(({ item }) => item).length;
    make(...wanted(first!));
    const delivery = manager().deliver(first!, MAIN, FROM);
    expect(delivery?.taken.map(({ item }) => item?.itemId)).toEqual(wanted(first!));
    expect(manager().deliver(first!, MAIN, FROM)).toBeNull();
    expect(stars()).toBe(first!.configModel.rewardMagicnum);
    expect(grids().filter(({ item }) => item)).toHaveLength(lying);
    expect(manager().getAllDoingTasks(MAIN)).toHaveLength(1);
    expect(manager().getAllDoingTasks(MAIN)).not.toContain(first);
  });

  test('an order with a missing item takes no items and pays nothing', () => {
    const task = manager().getTaskHandler(TaskType.MainTask)!.getTaskById('40003')!;
    manager().getTaskHandler(TaskType.MainTask)!.setTaskState(task, TaskState.DoTasking);
    const [flower = ''] = wanted(task);
    make(flower, flower);
    const before = grids().map(({ item }) => item);
    expect(manager().deliver(task, MAIN, FROM)).toBeNull();
    expect(grids().map(({ item }) => item)).toEqual(before);
    expect(stars()).toBe(0);
    expect(task.taskItems.map(({ isComplete }) => isComplete)).toEqual([true, false]);
  });

  test('a delivery is saved completely and only once, even if listeners fail and the app ends right afterwards', async () => {
    faults.report = () => {};
    const events = EventManager.instance;
    for (const name of [TaskEvent.AddTaskItem, TaskEvent.UpdateTaskView, TaskEvent.Delivered]) {
      events.addListener(name, () => expect.fail('no screen'), null);
    }
    const [first] = manager().getAllDoingTasks(MAIN);
    make(...wanted(first!));
    expect(manager().deliver(first!, MAIN, FROM)).toBeTruthy();
    await saved();
    const present = () => [
      stars(),
      manager()
        .getAllDoingTasks(MAIN)
        .map(({ markStr }) => markStr),
      grids().map(({ item }) => item?.itemId),
    ];
    const before = present();
    start();
    expect(present()).toEqual(before);
  });

  test('reward items go to the box, except for the bag, which goes to the board if there is room', () => {
    const handler = manager().getTaskHandler(TaskType.MainTask)!;
    const [gift, bag] = [handler.getTaskById('40003')!, handler.getTaskById('49999')!];
    const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
    const deliver = (task: BaseTask) => {
      handler.setTaskState(task, TaskState.DoTasking);
      make(...wanted(task));
      return manager()
        .deliver(task, MAIN, FROM)
        ?.gifts.map(({ grid }) => grid?.item?.itemId);
    };
    expect(deliver(gift)).toEqual([undefined]);
    expect(box.datas).toMatchObject([{ itemId: gift.configModel.rewardItems[0], count: 1 }]);
    expect(deliver(bag)).toEqual(['10241']);
    expect(box.count).toBe(1);
  });

  test('the last order for a chain removes all items of the chain from the board', () => {
    const handler = manager().getTaskHandler(TaskType.RandomLowlyTask)!;
    const last = handler.getTaskById('49998')!;
    handler.setTaskState(last, TaskState.DoTasking);
    make(...wanted(last), ...wanted(last));
    expect(manager().deliver(last, MAIN, FROM)).toBeTruthy();
    const left = grids().map(({ item }) => item?.itemId);
    expect(left.filter((itemId) => wanted(last).includes(itemId ?? ''))).toEqual([]);
  });
});

test('takes items out of the warehouse only if the caller has allowed it', () => {
  const [task] = manager().getAllDoingTasks(MAIN);
  const [stored = '', ...others] = wanted(task!);
  const [slot] = PlayerManager.instance.userData.unclaimedData.wareHouseDatas;
  slot!.itemData = ItemFactory.createItem(stored)!.serialization();
  make(...others);
  expect(manager().warehouseItemsToDeliver(task!, MAIN)).toEqual([stored]);
  expect(manager().deliver(task!, MAIN, FROM)).toBeNull();
  expect(manager().deliver(task!, MAIN, FROM, ['10001'])).toBeNull();
  expect(slot!.itemData).not.toBeNull();
  expect(manager().deliver(task!, MAIN, FROM, [stored])).toBeTruthy();
  expect(slot!.itemData).toBeNull();
});

describe('what follows the end of an order', () => {
  const { PetLimitTask: pet, RosePassTask: rose, CupLimitTask: cup, WorkshopTask: shop } = TaskType;
  let asked: TaskType[];

  /** Manages a single order, which is open, wants a flower and pays five stars. */
  class Handler extends TaskHandler {
    initTasks(): void {
      const row = { taskItems: ['10052'], rewardItems: [], rewardMagicnum: 5 };
      const task = new BaseTask({ ...row, id: '1', taskType: this.taskType });
      this.registerTask(task);
      this.setTaskState(task, TaskState.DoTasking);
    }
    isTaskValid = () => true;
    maxAcceptCount = () => 1;
    openNewTasks(): BaseTask[] {
      asked.push(this.taskType);
      return [];
    }
  }

  beforeEach(() => {
    asked = [];
    stubSlot(taskHandlers, { [pet]: Handler, [rose]: Handler, [cup]: Handler, [shop]: Handler });
    start();
    asked = [];
  });

  test.each([
    ['a standard order', pet, [rose, cup, pet, shop]],
    ['an order of the rose pass', rose, [rose]],
    ['a timed order of the cup', cup, []],
    ['an order of the workshop', shop, [shop]],
  ])('after %s, only certain types are asked for new orders', (_, kind, next) => {
    const task = manager().getTaskHandler(kind)!.getTaskById('1')!;
    make('10052');
    asked = [];
    manager().deliver(task, MAIN, FROM);
    expect([task.taskState, stars(), asked]).toEqual([TaskState.CompleteTask, 5, next]);
  });

  test('opening the board opens no orders of the rose pass or the cup', () => {
    manager().onEnterTaskView(MAIN);
    expect(asked).toEqual([pet, shop]);
  });

  test.each([
    ['expireTask', []],
    ['replaceTask', [rose, cup, pet, shop]],
  ] as const)('%s ends an order once, pays nothing and notifies the strip', (end, next) => {
    const told = vi.fn();
    EventManager.instance.addListener(TaskEvent.AddTaskItem, told);
    const task = manager().getTaskHandler(pet)!.getTaskById('1')!;
    expect([manager()[end](task, MAIN), manager()[end](task, MAIN)]).toEqual([true, false]);
    expect([task.taskState, stars(), asked]).toEqual([TaskState.CompleteTask, 0, next]);
    expect(told).toHaveBeenCalledExactlyOnceWith(MAIN);
  });
});

test('new orders open with the board and as time passes, even without a screen', () => {
  const handler = manager().getTaskHandler(TaskType.SmartTask)!;
  const asked = vi.spyOn(handler, 'openNewTasks');
  clock.runFrame(10);
  expect(asked).not.toHaveBeenCalled();
  BoardController.enterBoard(MAIN);
  expect(asked).toHaveBeenCalledTimes(1);
  for (let frame = 0; frame < 105; frame++) clock.runFrame(0.1);
  expect(asked).toHaveBeenCalledTimes(2);
});

test('when all open orders have to wait until a producer has refilled, a small order for another producer opens', () => {
  const main = manager().getTaskHandler(TaskType.MainTask)!;
  const state = (place: number, is: TaskState) => main.setTaskStateWithId(`${40000 + place}`, is);
  for (const place of [1, 2, 3, 4, 5, 7]) state(place, TaskState.CompleteTask);
  // All of these orders want something from the kitchen.
  for (const place of [6, 8, 11, 13]) state(place, TaskState.DoTasking);
  const small = () => manager().getTaskHandler(TaskType.SmartTask)!.getDoingTasks();
  const [tree, kitchen] = producers.map(({ chain }) => chain.items[3]!.id);
  for (const grid of grids()) grid.item = null;
  make(tree!, kitchen!);
  // Too little time has passed for the next small order. It must open all the same, as soon as no
  // open order can be worked on.
  PlayerManager.instance.userData.taskData.updateTypeAcceptTime(
    TaskType.SmartTask,
    TickManager.timestamp,
  );
  const cell = grids().find(({ item }) => item?.itemId === kitchen)!;
  const producer = cell.item as ProduceItem;
  producer.minusProduceCount(producer.produceCount - 2);
  const tap = () => itemBorn(BoardController.boardDatas.get(MAIN)!, cell);
  tap();
  expect(small()).toEqual([]);
  tap();
  const [flower, fruit] = goods.map(({ id }) => id);
  expect(
    small()
      .flatMap(wanted)
      .map((id) => ItemHelper.itemConfigForId(id)?.ownchain),
  ).toEqual([expect.toSatisfy((chain) => chain === flower || chain === fruit)]);
});

test('an order with a time limit ends exactly on time, and an order without one never ends', () => {
  const handler = manager().getTaskHandler(TaskType.SublineTask)!;
  const [row] = manager()
    .getAllDoingTasks(MAIN)
    .map(({ configModel }) => configModel);
  const ends = { none: 0, early: 1_699_999_999, now: 1_700_000_000, late: 1_700_000_001 };
  for (const [id, end] of Object.entries(ends)) {
    const task = new BaseTask({ ...row!, id, taskType: TaskType.SublineTask });
    handler.registerTask(task);
    handler.setTaskState(task, TaskState.DoTasking);
    handler.setTaskLimitedTimeData(task, end);
  }
  expect(handler.findTimeoutTasks().map(({ taskId }) => taskId)).toEqual(['early', 'now']);
});

test('during 4,000 deliveries there is always an open order, and the player can make all wanted items', () => {
  const chance = new RandomGenerator(7);
  vi.spyOn(random, 'next').mockImplementation(() => chance.random());
  const { userData } = PlayerManager.instance;
  const chainOf = new Map(
    [...goods, ...producers.map(({ chain }) => chain)].flatMap((chain) =>
      chain.items.map((item) => [item.id, { chain, level: item.level }] as const),
    ),
  );
  // The player merges the parts of a producer as soon as they have them.
  const pieces = new Map(producers.map(({ chain }) => [chain, 0]));
  const take = (itemId: string) => {
    const { chain, level = 0 } = chainOf.get(itemId) ?? {};
    if (chain && pieces.has(chain)) pieces.set(chain, pieces.get(chain)! + 2 ** (level - 1));
  };
  const levelOf = (chain: (typeof producers)[number]['chain']) =>
    Math.min(Math.floor(Math.log2(pieces.get(chain) || 0.5)) + 1, chain.items.length);
  for (const { item } of grids()) if (item) take(item.itemId);

  const kinds = new Set<string>();
  for (let round = 0; round < 4_000; round++) {
    // The last orders of the story need level 10. Until then, the other types must provide orders.
    if (round === 200) userData.playerData.level = 10;
    for (const grid of grids()) grid.item = null;
    for (const { chain } of producers) {
      const owned = chain.items.slice(0, levelOf(chain));
      for (const { id } of owned) userData.statisticData.mergeItemIdSet.add(id);
      if (owned.length > 0) make(owned.at(-1)!.id);
    }
    manager().openNewTasks();
    const open = manager().getAllDoingTasks(MAIN);
    expect(open.length, `round ${round}`).toBeGreaterThan(0);
    for (const itemId of open.flatMap(wanted)) {
      const { producer, from } = sourceOf(chainOf.get(itemId)!.chain);
      expect(levelOf(producer.chain), `${itemId} in round ${round}`).toBeGreaterThanOrEqual(
        from.level,
      );
    }
    const task = open[random.integerBetween(0, open.length - 1)]!;
    make(...wanted(task));
    kinds.add(task.markStr);
    const delivery = manager().deliver(task, MAIN, FROM);
    expect(delivery, `${task.markStr} in round ${round}`).toBeTruthy();
    for (const { itemId } of delivery!.gifts) take(itemId);
    userData.unclaimedData.unclaimedItemData.clearAllDatas();
    TickManager.syncTimestamp(TickManager.timestamp + random.integerBetween(1, 200));
  }
  // All orders of the story, the repeating groups and the small orders were delivered.
  expect(kinds.size).toBeGreaterThan(90);
});
