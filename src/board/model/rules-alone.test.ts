/*
 * Runs the real board and player features on small item tables and checks what single steps do to
 * the board, to the player's diamonds and warehouse, and to the reports sent through `boardHooks`.
 * Each test starts from fresh rules at the time `START`, builds its board with `boardWith` and
 * calls the rule functions directly. Several tests prepare an offer first, change the world, and
 * then pay, because price and usefulness may change in between. Time stands still unless a test
 * moves an end time or passes a later time to `advanceBoard`.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { WarehouseModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { setupFreshRules } from '../../core/setup-rules';
import { attachDuringTest, stubSlot } from '../../core/stub-port';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { type ItemAction, isWatchedVideoStillUseful, payAndPerformAction } from './accept-offer';
import type { BaseItem } from './base-item';
import { announceChangeAndDiscoveries } from './board-change';
import { BoardController } from './board-controller';
import type { BoardData } from './board-data';
import { advanceBoard } from './board-time';
import { dropItem } from './drag-items';
import { boardRulesFeature } from './feature';
import { GameBoardBubble } from './game-board-bubble';
import { BornActionResult, GridChangeSource, ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import { type ItemOffer, offersFor } from './item-offers';
import { BalloonPayload, BalloonType, ButterFlyPayload, ButterFlyType } from './item-payload';
import { tryTakeItems } from './move-items';
import { sellItem } from './operate-items';
import { boardHooks, player, videoAvailability } from './ports';
import type { ProduceItem } from './produce-item';
import { itemBorn } from './use-items';
import { wareHouse } from './ware-house';

/* Tests the rules of the board together with the player's record, without any screen. */

const START = 1_700_000_000;
const CORNER = { x: 0, y: 0 };

beforeEach(() => {
  setHost(new NodeHost());
  useSmallTables({ tree2: { cdTime: 7200 }, wood3: { unlockPrice: 5, bubblePrice: 9 } });
  // The first slot can be used at once, and the second has to be bought for 10 diamonds. The tests
  // of the warehouse count on exactly one open slot at the start.
  WarehouseModel.replaceModels([
    { id: '1', beginLock: 1, unlockType: ResourceType.Diamond },
    { id: '2', unlockType: ResourceType.Diamond, unlockprice: 10 },
  ]);
  setupFreshRules([playerFeature, boardRulesFeature], START);
  // Has to follow `setupFreshRules`, because the level belongs to the player's record of the new
  // game.
  PlayerManager.instance.userData.playerData.level = 9;
});
afterEach(() => Entry.instance?.destroy());

const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
const setDiamonds = (count: number) =>
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, count);

/**
 * Captures the offer as it is now. Tests change the item afterwards to see how an older offer is
 * settled. An offer of the wanted kind must exist, since the `!` hides a failed search.
 */
function actionFor(board: BoardData, item: BaseItem, by: ItemOffer['by']): ItemAction {
  return { item, offer: offersFor(board, item).find((one) => one.by === by)! };
}

function emptyProducer(board: BoardData): ProduceItem {
  const tree = cell(board, '0,0').item as ProduceItem;
  tree.produceCount = 0;
  tree.recover();
  // Written after `recover`, so that exactly 7200 seconds remain, whatever end time that call has
  // set.
  tree.endCoolTimestamp = START + 7200;
  return tree;
}

describe('an offer', () => {
  const sealed = (board: BoardData) => {
    const item = cell(board, '1,0').item!;
    item.state = ItemState.Sealed;
    return item;
  };
  // Returns the item inside the bubble, which lies in no cell of the board.
  const bubble = (board: BoardData) => {
    board.addBubble(new GameBoardBubble(ItemFactory.createItem('wood3')!));
    return board.gameBubbles[0]!.item;
  };

  // Each row gives the expected kind of result, a function that prepares the item, and the price.
  // The 40 diamonds are for the 7200 seconds that `emptyProducer` leaves; 5 and 9 come from the
  // table in `beforeEach`.
  test.each([
    ['spedUp', emptyProducer, 40],
    ['freed', sealed, 5],
    ['bubbleOpened', bubble, 9],
  ])('ends as "%s" for its whole price, and can\'t be accepted twice', (kind, choose, price) => {
    const board = boardWith({ '0,0': 'tree2', '1,0': 'wood3' });
    const action = actionFor(board, choose(board), 'diamonds');
    // One diamond too few: nothing happens and nothing is spent.
    setDiamonds(price - 1);
    expect([payAndPerformAction(board, action), diamonds()]).toEqual([null, price - 1]);
    // Enough for two payments, so the second refusal below can't come from a lack of diamonds. For
    // the producer, 80 become 40 and stay 40.
    setDiamonds(2 * price);
    expect(payAndPerformAction(board, action)?.kind).toBe(kind);
    expect([payAndPerformAction(board, action), diamonds()]).toEqual([null, price]);
  });

  test('never costs more than the player saw, and less if the price has fallen', () => {
    const board = boardWith({ '0,0': 'tree2' });
    const tree = emptyProducer(board);
    const action = actionFor(board, tree, 'diamonds');
    // With 7800 seconds left, the speed-up costs more than the 40 diamonds offered for 7200. It is
    // refused although the player could afford it.
    tree.endCoolTimestamp = START + 7800;
    setDiamonds(100);
    expect([payAndPerformAction(board, action), diamonds()]).toEqual([null, 100]);
    // Half of the original time costs half the price: 100 - 20 = 80. The refusal above hasn't used
    // up the offer.
    tree.endCoolTimestamp = START + 3600;
    payAndPerformAction(board, action);
    expect(diamonds()).toBe(80);
  });

  test('paid with the last video of the day skips half an hour, and costs no diamonds', () => {
    const board = boardWith({ '0,0': 'tree2' });
    // The first answer lets the offer be made. From then on no video is available, yet the one
    // already watched must still count: 7200 - 1800 = 5400 seconds.
    stubSlot(videoAvailability, {
      canSpeedUp: vi.fn().mockReturnValueOnce(true).mockReturnValue(false),
    });
    const action = actionFor(board, emptyProducer(board), 'video');
    setDiamonds(100);
    payAndPerformAction(board, action);
    expect([action.item.secondsLeft, diamonds()]).toEqual([5400, 100]);
  });
});

test('a video that ends after the refill shortens the next one, and is useless for a full store', () => {
  const board = boardWith({ '0,0': 'tree3', '1,0': 'box1' });
  // Videos stay available throughout, so the refusal at the end is due to the full store alone.
  stubSlot(videoAvailability, { canSpeedUp: () => true });
  const tree = emptyProducer(board);
  const action = actionFor(board, tree, 'video');
  // Ends the refill for which the video was offered, before the video is paid in.
  tree.speedUp(tree.currentCdTime);
  expect(tree.produceCount).toBe(4);
  expect(payAndPerformAction(board, action)?.kind).toBe('spedUp');
  expect([tree.produceCount, tree.isRefilling]).toEqual([8, false]);
  expect([isWatchedVideoStillUseful(board, action), payAndPerformAction(board, action)]).toEqual([
    false,
    null,
  ]);
});

test('a butterfly is credited once, however often its item is stored and taken back', () => {
  const credited: unknown[] = [];
  attachDuringTest(boardHooks.itemLeft, ({ payload }, from, source) => {
    if (payload.butterFly) credited.push([from, source]);
  });
  const board = boardWith({ '0,0': 'wood2' });
  const slot = wareHouse.slots[0]!;
  cell(board, '0,0').item!.payload.butterFly = new ButterFlyPayload(ButterFlyType.Normal);
  wareHouse.storeFromCell(board, cell(board, '0,0'));
  // The item has to land in the corner again, because the next line stores it from cell '0,0'.
  wareHouse.returnToBoard(board, [slot], CORNER);
  wareHouse.storeFromCell(board, cell(board, '0,0'));
  expect(credited).toEqual([]);
  expect(wareHouse.deleteItem(slot)?.itemId).toBe('wood2');
  expect(wareHouse.deleteItem(slot)).toBeNull();
  // `from` is null because the item left from the warehouse and not from a cell. The second
  // `deleteItem` found an empty slot and credited nothing.
  expect(credited).toEqual([[null, GridChangeSource.TAKE]]);
});

test('the warehouse refuses an item with a limited balloon, and sells another slot', () => {
  const board = boardWith({ '0,0': 'wood1', '1,0': 'wood2', '2,0': 'wood3' });
  cell(board, '0,0').item!.payload.balloon = new BalloonPayload(BalloonType.LIMIT);
  const store = (place: string) => wareHouse.storeFromCell(board, cell(board, place));
  // The first item is refused for its balloon, the second fills the one open slot, and the third
  // finds no room.
  expect(['0,0', '1,0', '2,0'].map(store)).toEqual([false, true, false]);
  // Enough for one slot at 10 but not for another. The array is evaluated in order, so `diamonds`
  // is read after both attempts and gives 9.
  setDiamonds(19);
  expect([
    wareHouse.buyNextSlotOrExplain()?.price,
    wareHouse.buyNextSlotOrExplain(),
    diamonds(),
  ]).toEqual([10, null, 9]);
  expect([store('2,0'), itemsOn(board)]).toEqual([true, { '0,0': 'wood1' }]);
});

test('sorting the warehouse closes the gaps of its open rows, and puts the items that are about to leave last', () => {
  const slots = ['10280', '10219', '', '10249', '10201'].map((id, index) => ({
    wareId: String(index),
    isVip: index === 4,
    unlocked: true,
    itemData: id ? pbMsg.BoardItem.create({ id }) : null,
  }));
  const { unclaimedData } = PlayerManager.instance.userData;
  unclaimedData.wareHouseDatas = slots.slice(0, 4);
  // The player's VIP card has ended, so this row is closed and keeps its item.
  unclaimedData.vipWareHouseDatas = slots.slice(4);
  // Marks the slot with '10219'. Its id is the lowest of the three in the open row, so its place
  // behind '10280' comes from the mark.
  const leaving = wareHouse.sortItemsMarkedLast(new Set(wareHouse.slots.slice(1, 2)));
  const sorted = wareHouse.allSlots.map(({ itemData }) => itemData?.id);
  expect(sorted).toEqual(['10249', '10280', '10219', undefined, '10201']);
  // The result names the slot where the marked item lies now, not the one that was passed in.
  expect([...leaving]).toEqual([wareHouse.slots[2]]);
});

test('items are taken off the board all or not at all, and one with a balloon last', () => {
  const board = boardWith({ '0,0': 'wood1', '1,0': 'wood1' });
  cell(board, '0,0').item!.payload.balloon = new BalloonPayload(BalloonType.NORMAL);
  // There is no 'wood2', so 'wood1' must stay as well. If it were taken here, the next call would
  // take the one with the balloon and leave the board empty.
  expect(tryTakeItems(board, ['wood1', 'wood2'])).toBeNull();
  tryTakeItems(board, ['wood1']);
  expect(itemsOn(board)).toEqual({ '0,0': 'wood1' });
});

test('each step reports its change once, and a refused step reports none', () => {
  const board = boardWith({ '0,0': 'wood1', '1,0': 'wood1', '3,3': 'tree2', '6,6': 'wood5' });
  const changed = vi.fn();
  attachDuringTest(boardHooks.changed, changed);
  const count = (step: () => unknown) => {
    // Forgets the reports of earlier steps, so each number belongs to one step.
    changed.mockClear();
    step();
    return changed.mock.calls.length;
  };
  // The steps share one board and depend on their order: the first leaves its merged item in
  // '1,0', where the third sells it. The last two, a drop outside the board and a use of an empty
  // cell, change nothing.
  const steps = [
    () => dropItem(board, cell(board, '0,0'), cell(board, '1,0')),
    () => itemBorn(board, cell(board, '3,3')),
    () => sellItem(board, cell(board, '1,0')),
    () => wareHouse.storeFromCell(board, cell(board, '6,6')),
    () => dropItem(board, cell(board, '3,3'), null),
    () => itemBorn(board, cell(board, '0,8')),
  ];
  expect(steps.map(count)).toEqual([1, 1, 1, 1, 0, 0]);
});

test('an automatic producer works after each change and as time passes, but only on the open board', () => {
  const board = boardWith({ '3,3': 'hen1', '0,0': 'tree2' });
  const byTap: boolean[] = [];
  attachDuringTest(boardHooks.produced, (_, result) => byTap.push(result.byTap));
  // The board hasn't been entered yet, so the producer stays idle.
  advanceBoard(board, START);
  expect(byTap).toEqual([]);
  BoardController.enterBoard(board.boardType);
  itemBorn(board, cell(board, '0,0'));
  // The tap on the tree is reported first; the change it makes then sets off the automatic
  // producer.
  expect(byTap).toEqual([true, false]);
  advanceBoard(board, START + 30);
  expect(byTap).toEqual([true, false, false]);
});

test('an automatic producer leaves the last free cells to the player', () => {
  const board = boardWith({ '3,3': 'hen1' });
  BoardController.enterBoard(board.boardType);
  // The list is complete before any cell is filled, so filling all but its first three entries
  // leaves exactly three cells free.
  const others = board.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty);
  for (const grid of others.slice(3)) grid.item = ItemFactory.createItem('wood1');
  // Setting `grid.item` directly reports no change. This call gives the producer its chance to
  // work, and it must decline.
  announceChangeAndDiscoveries(board);
  expect(board.gameBoard.validGridCount).toBe(3);
  // A tap still succeeds, which shows that the producer was able to work and merely held back.
  expect(itemBorn(board, cell(board, '3,3')).actionResult).toBe(BornActionResult.Success);
});

test('each item that is free on a board counts as discovered, however it got there', () => {
  const board = boardWith({ '0,0': 'wood7', '1,0': 'wood8' });
  // A sealed item isn't free yet, so it must not count as discovered.
  cell(board, '1,0').item!.state = ItemState.Sealed;
  announceChangeAndDiscoveries(board);
  expect(['wood7', 'wood8'].map(player.hasDiscovered)).toEqual([true, false]);
});
