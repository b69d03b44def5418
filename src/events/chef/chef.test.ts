/*
 * Checks the rules of the kitchen on its models, without opening a window: what the machines
 * accept, cook and charge for, how the orders follow each other, and what is left when a run ends.
 * The tests work on the shared `ChefController`, `TaskManager` and `PlayerManager`, so
 * `beforeEach` starts the features and sets the chef activity before each of them. Time moves when
 * a test calls `passSeconds` or `passHours`. Ingredients reach a machine through a board cell, as
 * in play.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { setTestActivities } from '../../activities/set-test-activities';
import type { BoardData } from '../../board/model/board-data';
import { boardRulesFeature } from '../../board/model/feature';
import { BoardType } from '../../board/model/game-board-define';
import { MachineState, MachineType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { offersFor } from '../../board/model/item-offers';
import { ChefTaskModel, MenuRuleModel } from '../../config/models';
import { TickManager } from '../../core/tick-manager';
import { passFeature } from '../../passcard/model/feature';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { claimUnclaimedItem } from '../../tasks/claim-item';
import { ordersFeature } from '../../tasks/feature';
import { TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { ChefController } from './chef-controller';
import { ChefMachineData } from './chef-machine-data';
import { chefFeature } from './feature';
import { type Machine, machinesOn } from './machine';

const { OVEN, JUICER } = MachineType;
const CHEF = pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF;
const NOWHERE = { x: 0, y: 0 };
const ids = {
  carrot: '1620011',
  tomato: '1620012',
  broccoli: '1620015',
  flatbread: '1620022',
  cheese: '1620025',
  pizza: '1620051',
  fondue: '1620062',
  carrotJuice: '1620081',
  waste: '1620076',
  star: '1620077',
};
type Name = keyof typeof ids;

const chef = () => ChefController.instance;
const board = () => chef().userChefData.board as BoardData;
/**
 * Builds a new `Machine` on each call. A `Machine` keeps the data object that it got in its
 * constructor, so look it up again after `reload` instead of using one from before.
 */
const machine = (wanted: MachineType) =>
  machinesOn(board()).find(({ type }) => type === wanted) as Machine;
const balance = (type: ResourceType) => PlayerManager.instance.userResData.getResourceByType(type);
const emptyCells = () => board().gameBoard.boardGrids.filter(({ item }) => !item);
/**
 * Counts from the current timestamp, so calls add up: 239 s and then 1 s finish a dish of 240 s.
 */
const passSeconds = (seconds: number) => TickManager.syncTimestamp(TickManager.timestamp + seconds);

function placeOnBoard(itemId: string) {
  const [cell] = emptyCells();
  if (!cell) throw new Error('The board is full.');
  cell.item = ItemFactory.createItem(itemId);
  return cell;
}

/**
 * Expects the machine to accept each item, so a wrong setup fails here and not in a later check.
 * Without names it just returns the machine.
 */
function fillMachine(type: MachineType, ...names: Name[]): Machine {
  for (const name of names) expect(machine(type).putItemIn(placeOnBoard(ids[name]))).toBe(true);
  return machine(type);
}

/** Saves and loads the kitchen's record, as a restart of the app does. */
function reload(): void {
  const { userChefData: data } = chef();
  // The detour through the encoded bytes matters: a value that has no field in the message is lost
  // here, as it would be in a real save.
  data.deserialization(pbMsg.UserChefData.decode(pbMsg.UserChefData.encode(data.serialization())));
}

beforeEach(() => {
  startOfferRules([boardRulesFeature, ordersFeature, passFeature, chefFeature], 16);
  setTestActivities(CHEF);
});

describe('a machine', () => {
  // The first two rows show that the order of the ingredients makes no difference. The last two
  // show that a pair without a recipe, even the same ingredient twice, is still accepted and
  // becomes waste after 3 s.
  test.each<[MachineType, Name, Name, Name, number]>([
    [OVEN, 'broccoli', 'cheese', 'fondue', 240],
    [OVEN, 'cheese', 'broccoli', 'fondue', 240],
    [JUICER, 'tomato', 'carrot', 'carrotJuice', 10],
    [OVEN, 'tomato', 'broccoli', 'waste', 3],
    [JUICER, 'carrot', 'carrot', 'waste', 3],
  ])(
    '%s turns %s and %s into %s in %i s, also if the app is restarted meanwhile',
    (type, one, two, dish, seconds) => {
      // The three restarts hit different states: one ingredient waiting, a dish one second before
      // its end, and a finished dish that nobody has taken.
      fillMachine(type, one);
      reload();
      fillMachine(type, two);
      passSeconds(seconds - 1);
      reload();
      expect(machine(type).data).toMatchObject({ state: MachineState.WORK, curWorkCdTime: 1 });
      // During cooking the machine gives out neither the dish nor the ingredients. Otherwise a
      // player could take an ingredient back and still get the dish.
      expect([machine(type).takeTargetItem(), machine(type).returnIngredient()]).toEqual([
        null,
        null,
      ]);
      passSeconds(1);
      reload();
      const served = machine(type).takeTargetItem();
      // `isNew` needs an item that is on the menu and that the player hasn't discovered. Waste
      // must not pass as a new dish.
      expect([served?.putGrid?.item?.itemId, served?.isNew]).toEqual([ids[dish], dish !== 'waste']);
      expect(machine(type).takeTargetItem()).toBeNull();
      expect(machine(type).data.isEmpty).toBe(true);
    },
  );

  // One row for each refusal. Tomato is an ingredient that the oven takes when it is free, so in
  // the last row the dish in progress is the sole reason to refuse it.
  test.each<[Name[], Name, string]>([
    [[], 'pizza', 'UI_cannot_cook'],
    [[], 'carrot', 'UI_cannot_use_machine'],
    [['broccoli', 'cheese'], 'tomato', 'UI_cooking'],
  ])('with %j inside refuses %s with the tip %s', (inside, name, tip) => {
    const oven = fillMachine(OVEN, ...inside);
    const cell = placeOnBoard(ids[name]);
    expect([oven.refusalReason(ids[name]), oven.putItemIn(cell)]).toEqual([tip, false]);
    // `putItemIn` has to check for a refusal before it clears the cell, or the item would be gone
    // from both places.
    expect(cell.item?.itemId).toBe(ids[name]);
  });

  test('keeps its contents while the board is full, and the player can always free a cell', () => {
    const [oven, juicer] = [
      fillMachine(OVEN, 'tomato', 'flatbread'),
      fillMachine(JUICER, 'carrot'),
    ];
    passSeconds(3);
    // `emptyCells()` makes its list before the first item is placed, so `map` runs once for each
    // cell that was free, and the board ends up exactly full.
    const cells = emptyCells().map(() => placeOnBoard(ids.fondue));
    expect([oven.takeTargetItem(), juicer.returnIngredient()]).toEqual([null, null]);
    expect([oven.data.isWorkDone(), juicer.data.items.length]).toEqual([true, 1]);
    expect(cells.every(({ item }) => offersFor(board(), item!).length > 0)).toBe(true);
  });

  test('keeps an ingredient that the tables lack for a while, and cooks with others meanwhile', () => {
    // The machine holds an id without a table row beside the cheese. The unknown item must not
    // take up one of the two places, so broccoli still completes the fondue.
    const items = [{ id: 'gone' }, { id: ids.cheese }];
    const data = new ChefMachineData(
      pbMsg.UserBoardMachine.fromObject({ machineType: OVEN, items }),
    );
    data.putItem(ItemFactory.createItem(ids.broccoli)!);
    expect(data.targetItem).toBe(ids.fondue);
    const inside = (one: ChefMachineData) => one.serialization().items.map(({ id }) => id);
    // The unknown item is saved last. When the tables contain it again, the first two items are
    // therefore still the ones that the dish is made of.
    expect(inside(data)).toEqual([ids.cheese, ids.broccoli, 'gone']);
    // Now the tables contain the item again.
    const { items: saved } = data.serialization();
    for (const item of saved) if (item.id === 'gone') item.id = ids.tomato;
    const later = new ChefMachineData(
      pbMsg.UserBoardMachine.create({ machineType: OVEN, items: saved }),
    );
    expect(later.targetItem).toBe(ids.fondue);
    later.takeTargetItem();
    expect(inside(later)).toEqual([ids.tomato]);
  });

  // Fondue takes 240 s. After 59 s, 181 s are left and cost 2 diamonds; after 60 s, 180 s cost 1,
  // because each diamond covers up to three minutes. After 240 s nothing is left to pay for. In
  // the last row the full time costs 2, which a player with 1 diamond can't pay.
  test.each([
    [59, 5, 2],
    [60, 5, 1],
    [240, 5, 0],
    [0, 1, 0],
  ])(
    'after %i s of cooking, a player with %i diamonds who taps the speed-up twice pays %i',
    (seconds, diamonds, price) => {
      PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, diamonds);
      const oven = fillMachine(OVEN, 'broccoli', 'cheese');
      passSeconds(seconds);
      // The second tap must not charge again: the dish is already finished, or the player still
      // can't afford it.
      expect([oven.payAndFinishDish(), oven.payAndFinishDish()]).toEqual([price > 0, false]);
      expect(balance(ResourceType.Diamond)).toBe(diamonds - price);
      expect(oven.data.isWorkDone()).toBe(seconds > 0);
    },
  );
});

test('the orders lead through the whole menu, and never run out', () => {
  const tasks = TaskManager.instance;
  const { unclaimedItemData: box } = chef().userChefData;
  const served = new Set<string>();
  tasks.autoOpenTasks(BoardType.CHEF);
  // Delivers twice as many orders as the table has rows, so some orders must come back after the
  // series.
  for (let count = 0; count < 2 * ChefTaskModel.modelsArray.length; count++) {
    const open = tasks.getTaskHandler(TaskType.ChefTask)?.getDoingTasks() ?? [];
    // The fourth order pays the tractor, which produces more ingredients. From then on, at least
    // two orders must always be open.
    if (count > 3) expect(open.length).toBeGreaterThanOrEqual(2);
    const order = open[0] as (typeof open)[number];
    for (const { goodId } of order.taskItems) served.add(placeOnBoard(goodId).item?.itemId ?? '');
    // A delivery on the wrong board must return null and leave the order open, since the next line
    // delivers the same one.
    expect(tasks.deliver(order, BoardType.MAIN, NOWHERE)).toBeNull();
    expect(tasks.deliver(order, BoardType.CHEF, NOWHERE)).not.toBeNull();
    if (box.firstItemId) claimUnclaimedItem(BoardType.CHEF, box.firstItemId, NOWHERE);
  }
  expect(served.size).toBe(MenuRuleModel.modelsArray.length);
});

test('the end of a run pays all stars that were still to be collected, once, and the next run starts clean', () => {
  // Taken before the test changes the board, as the measure for the board of the next run.
  const fresh = chef().userChefData.serialization().boardData?.grids.length;
  const stars = balance(ResourceType.Star);
  placeOnBoard(ids.star);
  fillMachine(OVEN, 'tomato', 'broccoli');
  fillMachine(JUICER, 'tomato');
  for (const itemId of [ids.carrot, ids.star, ids.star]) {
    // Added through the player's general `unclaimedData`, yet the items must arrive in the
    // kitchen's own box, as the count below shows.
    PlayerManager.instance.userData.unclaimedData.addItem(itemId, GetType.Task);
  }
  expect(chef().userChefData.unclaimedItemData.count).toBe(3);
  // Joins the run and opens orders, so that the checks for a clean start at the end have something
  // to find if it isn't cleared.
  chef().tryParticipateIn();
  TaskManager.instance.autoOpenTasks(BoardType.CHEF);

  passHours(4 * 24);
  expect([chef().canPlay(), chef().userChefData.board]).toEqual([false, undefined]);
  setTestActivities({ type: CHEF, activityId: 7 });
  // Compares the exact balance after the next run has begun, so stars that were paid both at the
  // end of the old run and at the start of the new one would show.
  expect(balance(ResourceType.Star)).toBe(stars + 4);
  const saved = chef().userChefData.serialization();
  expect(saved).toMatchObject({ activityId: '7', participatedIn: false, machines: [] });
  expect([saved.unclaimedDatas, saved.boardData?.grids.length]).toEqual([[], fresh]);
  expect(TaskManager.instance.getAllDoingTasks(BoardType.CHEF)).toEqual([]);
});
