/*
 * Buys the same shop item twice while the main board is open, first with a free cell and then with
 * none. After each purchase, the test compares the items on the board, the waiting items and the
 * tips. At the end, it checks where the status bar let both items fly.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { TipsManager } from '../../src/core/tips-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { ShopType } from '../../src/player/user-shop-data-model';
import { buyGood } from '../../src/store/shop/goods';
import { getShowModelByType } from '../../src/store/shop/sections';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { openBoard } from '../support/play-by-touch';
import { GameRun } from './start-game';

test('an item that is bought while the board is open goes onto the board, or into the box with a tip if the board is full', async () => {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  const { playerData, resData, unclaimedData } = PlayerManager.instance.userData;
  playerData.level = 9;
  resData.addResource(ResourceType.Diamond, 5000, GetType.None);
  await openBoard(run);
  const { gameBoard } = BoardController.boardDatas.get(BoardType.MAIN)!;
  // An offer of a single item changes the counts by exactly one.
  const [good] = getShowModelByType(ShopType.TimeDis).filter(({ itemsnum }) => itemsnum === '1');
  const { items: itemId } = good!;
  const lying = () => gameBoard.freeItems.filter((item) => item.itemId === itemId).length;
  const waiting = () => unclaimedData.unclaimedItemData.countOf(itemId);

  // Both spies only record, and the real methods still run.
  const flights = vi.spyOn(run.controller(StatusBarViewController), 'flyItemToBoard');
  const told = vi.spyOn(TipsManager.instance, 'show');
  const from = { x: 375, y: 800 };
  expect(await buyGood(good!, from)).toBe(true);
  expect([lying(), waiting(), told.mock.calls]).toEqual([1, 0, []]);
  // Looked up before the board is filled, because afterwards several cells could hold an item with
  // this id.
  const cell = gameBoard.boardGrids.find(({ item }) => item?.itemId === itemId)!;
  const place = GameBoardView.findByType(BoardType.MAIN)!.toScreen(cell.center);
  // Fills only the empty cells. An item that already lies on the board is good enough, since only
  // the lack of space matters.
  for (const grid of gameBoard.boardGrids) grid.item ??= gameBoard.freeItems[0]!;
  expect(await buyGood(good!, from)).toBe(true);
  expect([waiting(), run.logged]).toEqual([1, []]);
  expect(told).toHaveBeenCalledWith('reward_in_lane');
  // The first item flies to its cell, and the second one to the box.
  const reward = expect.objectContaining({ itemId });
  // A flight without a place on the board has `undefined` as its target.
  expect(flights.mock.calls).toEqual([
    [reward, from, place],
    [reward, from, undefined],
  ]);
});
