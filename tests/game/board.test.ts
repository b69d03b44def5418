/*
 * Plays the main board, its warehouse and its waiting items by touch. The tests prepare the
 * player's data or the board's model directly, act with the finger, and then compare the model
 * with what the screen shows. Where items fly, a number is read both before and after they land,
 * because the model changes earlier than the label. Several tests tap once too often on purpose,
 * to see that a tap doesn't reach what has just appeared under the finger.
 */
import { expect, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { power, star } from '../../content/tables/main-chains';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardFuncHelper } from '../../src/board/model/board-func-helper';
import { breakBubble } from '../../src/board/model/board-time';
import { GameBoardBubble } from '../../src/board/model/game-board-bubble';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { BoardEvent } from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { putItemInBoard } from '../../src/board/model/move-items';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { testActions } from '../../src/board/view/test-actions';
import { WarehouseModel } from '../../src/config/models';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { i18nLabel } from '../../src/core/i18n-label';
import { stubSlot } from '../../src/core/stub-port';
import { Label } from '../../src/engine';
import { Finger } from '../../src/engine/host/node/finger';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import type { BaseTask, TaskReward } from '../../src/tasks/base-task';
import { TaskRewardType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { BaseViewController } from '../../src/ui';
import { TestFun } from '../../src/ui/developer/test-fun';
import { Winnings } from '../../src/ui/reward/winnings';
import { statusPorts } from '../../src/ui/status/ports';
import { openBoard, tapRepeatedly } from '../support/play-by-touch';
import { onlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

test('a player makes items on the board, stores one in the warehouse, and finds all of them after a restart', async () => {
  const run = await GameRun.start();
  // Looks up the board at each call, because the game is opened again in the middle of the test.
  // Without a main board the list is empty.
  const grids = (): readonly GameBoardGrid[] =>
    BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];
  const pointOf = (grid: GameBoardGrid) =>
    GameBoardView.findByType(BoardType.MAIN)!.toScreen(grid.center);
  const items = () => grids().flatMap(({ freeItem }) => freeItem?.itemId ?? []);

  run.finger.tap('items/board');
  await run.runUntil(() => run.find('board_view') && !run.find('tab_bar'));
  run.screen.wait(0.5);
  // The first free item on a new player's board is the one that produces others.
  const producer = grids().find(({ freeItem }) => freeItem)!;
  for (let time = 0; time < 4; time++) {
    run.finger.tap(pointOf(producer));
    run.screen.wait(0.1);
  }
  // The number includes the producer itself.
  expect(items()).toHaveLength(4);
  // Leaves out the producer, which has to stay on the board for the rest of the test.
  const made = grids().find(({ freeItem }) => freeItem && freeItem !== producer.item)!;
  run.finger.drag(pointOf(made), 'ware_house_entry');
  expect(items()).toHaveLength(3);
  const before = items();

  // Starts the game again from what it has saved.
  await run.open();
  await run.runUntil(() => run.find('items/board'));
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('ware_house_entry') && !run.find('tab_bar'));
  // Compares the order of the cells too, so an item that has moved would be noticed.
  expect(items()).toEqual(before);
  run.screen.wait(0.5);
  run.finger.tap('ware_house_entry');
  await run.runUntil(() => run.find('ware_house_view/panel'));
  run.screen.wait(0.5);
  // A second tap on the same item must not undo the first one, just as on the board.
  run.finger.tap('shelf/ware_grid');
  run.screen.wait(0.3);
  run.finger.tap('shelf/ware_grid');
  run.finger.tap('close_btn');
  // The stored item is back on the board: three items become four.
  await run.runUntil(() => items().length === 4);
  const board = GameBoardView.findByType(BoardType.MAIN)!;
  // `producer` comes from the board before the restart, but its position still leads to the same
  // cell on the new one.
  board.selectBoardGrid(board.boardData.gameBoard.gridAt(producer.vector)!);
  testActions[TestFun.FillBoard]?.run({ x: 0, y: 0 }, '');
  // Also fails if there is no test action that fills the board, since the call above would then do
  // nothing.
  expect(board.boardData.gameBoard.isFull).toBe(true);
  await run.runUntil(() => !run.find('ware_house_view'));
  run.finger.tap('back_btn');
  await run.runUntil(() => run.find('room_view') && run.find('tab_bar'));
  expect(run.logged).toEqual([]);
  await run.close();
});

test('a finger that was put down before a warehouse slot was for sale does not buy it', async () => {
  const run = await GameRun.start(onlyPopups());
  await openBoard(run);
  const { resData, unclaimedData } = PlayerManager.instance.userData;
  const { wareHouseDatas } = unclaimedData;
  // The first locked slot is the one for sale. The one after it only follows once this slot is
  // bought.
  const next = wareHouseDatas.findIndex(({ unlocked }) => !unlocked);
  const [price = 0, priceOfOther = 0] = wareHouseDatas
    .slice(next)
    .map(({ wareId }) => WarehouseModel.getModelById(wareId)?.unlockprice);
  // Pays for both slots exactly, so a lack of diamonds can't be the reason why the second one
  // stays locked.
  resData.setResourceByType(ResourceType.Diamond, price + priceOfOther);
  run.finger.tap('ware_house_entry');
  await run.runUntilShown('ware_house_view/panel');
  const slots = run.find('shelves/shelf')!.children;
  // A second finger goes down on the slot after the next, and stays there while the first finger
  // buys.
  const other = new Finger(run.screen, 2).press(slots[next + 1]!);
  run.finger.tap(slots[next]!);
  other.release();
  // Only the first price is gone: with prices of 10 and 20, 20 of the 30 diamonds remain.
  expect(resData.getResourceByType(ResourceType.Diamond)).toBe(priceOfOther);
  await run.close();
});

test('the open warehouse shows the new number of free cells when a bubble bursts', async () => {
  const run = await GameRun.start(onlyPopups());
  await openBoard(run);
  const { boardData } = GameBoardView.findByType(BoardType.MAIN)!;
  const bubble = new GameBoardBubble(ItemFactory.createItem(itemIdOf(star, 1))!);
  boardData.addBubble(bubble);
  run.finger.tap('ware_house_entry');
  await run.runUntilShown('ware_house_view/panel');
  // Bursts the bubble through the model while the window is open, so the window has to hear of the
  // change by itself.
  breakBubble(boardData, bubble, bubble.item.itemId);
  // The first parameter of the translated text is the number of free cells.
  const [room] = run.find('panel/room')!.component(i18nLabel).params;
  expect(room).toBe(boardData.gameBoard.validGridCount);
  await run.close();
});

test("an order's gift is added to the number of waiting items only after it has flown there", async () => {
  const run = await GameRun.start(onlyPopups());
  const gift = itemIdOf(star, 1);
  // One item waits from the start, so the label exists and begins at 1.
  PlayerManager.instance.userData.unclaimedData.addItem(gift, GetType.None);
  await openBoard(run);
  const [order] = TaskManager.instance.getAllDoingTasks(BoardType.MAIN) as [BaseTask];
  // The cast allows the gift to be added to the order's own list of rewards.
  const rewards = order.rewardItems as TaskReward[];
  rewards.push({ type: TaskRewardType.RewardGood, goodId: gift, count: 1 });
  const { boardData } = GameBoardView.findByType(BoardType.MAIN)!;
  // Puts everything that the order asks for onto the board, so that it can be completed.
  for (const { goodId } of order.taskItems) {
    putItemInBoard(boardData, ItemFactory.createItem(goodId)!, { x: 0, y: 0 });
  }
  // The items were added without a touch, so the board has to be told before the order can offer
  // its button.
  announceChangeAndDiscoveries(boardData);
  const count = () => run.find('unclaimed_count')?.component(Label).string;
  run.screen.wait(1);
  run.finger.tap('complete_btn');
  // The gift is still in the air after 0.2 seconds.
  run.screen.wait(0.2);
  expect(count()).toBe('1');
  await run.runUntil(() => count() === '2');
  await run.close();
});

test("a chest's items are added to the number of waiting items only after they have flown there", async () => {
  const run = await GameRun.start(onlyPopups());
  const itemId = itemIdOf(star, 1);
  PlayerManager.instance.userData.unclaimedData.addItem(itemId, GetType.None);
  await openBoard(run);
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  // Three items, so the number has to go from 1 to 4 and later from 4 to 7.
  const reward = pbMsg.RewardItem.create({ type, itemId, amount: 3 });
  FunctionsUtils.takeAndShowReward([reward], GetType.Mail);
  const count = () => run.find('unclaimed_count')?.component(Label).string;
  await run.runUntilShown('reward_view/take/click_btn');
  expect(count()).toBe('1');
  run.finger.tap('reward_view/take/click_btn');
  await run.runUntil(() => !run.find('reward_view'));
  // The window has closed, but the items are still on their way.
  expect(count()).toBe('1');
  await run.runUntil(() => count() === '4');

  // These items were shown in another window, and fly from there.
  const won = new Winnings();
  FunctionsUtils.takeAndSyncPbRewards([reward], GetType.Mail);
  // Has to come before the flight. It holds the three new items back from the number, which stays
  // at 4 until they arrive.
  won.hideUntilShown([reward]);
  won.flyRewards();
  run.screen.wait(0.3);
  expect(count()).toBe('4');
  await run.runUntil(() => count() === '7');
  await run.close();
});

test('a player who continues to tap a producer when the energy ends presses nothing in the window that appears', async () => {
  const run = await GameRun.start(onlyPopups());
  const { playerData, resData } = PlayerManager.instance.userData;
  playerData.level = 12;
  await openBoard(run);
  // Keeps the point instead of the node, because later taps have to hit the same place when a
  // window covers it.
  const producer = run.find('item_4_5')!.worldPosition;
  resData.setResourceByType(ResourceType.Power, 0);
  run.finger.tap(producer).tap(producer);
  await run.runUntil(() => run.find('plus_power_view'));
  const windows = Entry.instance!.controllersDerivedFrom(BaseViewController);
  const open = () => windows.filter(({ isViewVisible }) => isViewVisible);
  // The windows that are open before the extra taps. The list must stay equal, so a tap may
  // neither close one of them nor open another.
  const before = open();
  for (let tap = 0; tap < 5; tap++) {
    run.finger.tap(producer);
    run.screen.wait(0.1);
  }
  expect(open()).toEqual(before);
  await run.close();
});

test('a player who continues to tap when the list of waiting items closes uses up none of them', async () => {
  const run = await GameRun.start(onlyPopups());
  await openBoard(run);
  const { gameBoard } = BoardController.boardDatas.get(BoardType.MAIN)!;
  // Empties the cells whose item isn't free, which makes room for the waiting items.
  for (const grid of gameBoard.boardGrids) if (!grid.freeItem) grid.item = null;
  const { unclaimedData, resData } = PlayerManager.instance.userData;
  // Three equal energy items come first, so a tap too many would hit one that lies on the board or
  // in the list.
  const waiting = [power, power, power, star].map((chain) => itemIdOf(chain, 1));
  for (const itemId of waiting) unclaimedData.addItem(itemId, GetType.Task);
  // The items were added directly to the data, so the button has to be told about them.
  EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
  const energy = resData.getResourceByType(ResourceType.Power);
  await run.runUntilShown('unclaimed_item_btn');
  run.finger.tap('unclaimed_item_btn');
  await run.runUntilShown('unclaimed_item');
  await tapRepeatedly(run, 'unclaimed_item');
  expect(run.find('unclaimed_item')).toBeNull();
  const onBoard = gameBoard.freeItems.filter(({ itemId }) => itemId === waiting[0]);
  // All three energy items lie on the board and the energy is unchanged, so no tap has used one
  // up.
  expect([onBoard.length, resData.getResourceByType(ResourceType.Power)]).toEqual([3, energy]);
  await run.close();
});

test("the status bar switches the double bet on and off, and this tap doesn't also buy energy", async () => {
  const run = await GameRun.start(onlyPopups());
  // A new player's level is too low for the switch.
  expect(run.find('double_bet')).toBeNull();
  PlayerManager.instance.userData.playerData.level = 10;
  // Sends the new level off before the game opens again, because the status bar is built anew from
  // the saved data.
  PlayerManager.forceSync();
  await run.open();
  await run.runUntil(() => run.find('power_bet_1'));
  const buyEnergy = vi.fn();
  // Replaces the purchase, so a tap that reached it would be counted without opening a window.
  stubSlot(statusPorts, { buyEnergy });
  run.finger.tap('double_bet');
  // Each action now costs twice the energy, and the sign for the single bet has given way to the
  // one for the double bet.
  expect([BoardFuncHelper.energyCostFactor, run.find('power_bet_1')]).toEqual([2, null]);
  expect(run.find('power_bet_2')).not.toBeNull();
  expect(buyEnergy).not.toHaveBeenCalled();
  await run.close();
});
