/*
 * Exercises the board's windows and some of the rules behind them, using small tables instead of
 * the full game data. Each test gets a fresh harness on which four features are started, and the
 * harness settles before it is destroyed. The window tests call a port or a controller, wait with
 * `appears` until the panel is visible, and the box test then taps like a player. The others emit
 * hooks or call model functions directly and compare the outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../../tests/support/small-tables';
import { MergeItemModel, MergelineModel } from '../../../config/models';
import { AssetBundleInfoChecker } from '../../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../../core/assets/assets-manager';
import { Entry } from '../../../core/entry';
import { Logger } from '../../../core/logger';
import { stubSlot } from '../../../core/stub-port';
import { findVisibleNode } from '../../../engine/host/node/finger';
import { playerFeature } from '../../../player/feature';
import { PlayerManager } from '../../../player/player-manager';
import type { WareHouseGrid } from '../../../player/user-unclaimed-item-model';
import { pbMsg } from '../../../protocol/messages';
import { mainScreenFeature } from '../../../ui/main-screen-feature';
import { ViewHarness } from '../../../ui/view-harness';
import { BoardController } from '../../model/board-controller';
import { BoardFuncHelper } from '../../model/board-func-helper';
import { boardRulesFeature } from '../../model/feature';
import { BoardType } from '../../model/game-board-define';
import { ItemType } from '../../model/item-define';
import { ItemFactory } from '../../model/item-factory';
import type { CustomBoxItem } from '../../model/item-kinds';
import { player } from '../../model/ports';
import { retireChainsForGood } from '../../model/retire-chains';
import { boardScreensFeature } from '../feature';
import type { GameBoardView } from '../game-board-view';
import { boardPorts, boardViewHooks } from '../ports';
import { getDisplaySourceItems } from './chain/chain-items';
import { MergeLineViewController } from './chain/merge-line-view-controller';

let harness: ViewHarness;

beforeEach(async () => {
  Logger.divert(() => {});
  harness = await ViewHarness.create((path) =>
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  await AssetBundleInfoChecker.start();
  // `choice1` can create four items, one more than the three that the box test expects in an
  // offer. A second draw could therefore differ from the first.
  useSmallTables({ choice1: { createData: ['wood1_1_0', 'wood2_1_0', 'wood3_1_0', 'wood4_1_0'] } });
  await harness.start(playerFeature, mainScreenFeature, boardRulesFeature, boardScreensFeature);
  PlayerManager.instance.userData.playerData.level = 10;
});

afterEach(async () => {
  // Spies are removed first. Pending work then gets time to finish while the screen still exists,
  // and only after that is the harness destroyed. The double bet is set on a class and not on the
  // harness, so it has to be switched off separately.
  vi.restoreAllMocks();
  await harness.settle();
  harness.destroy();
  BoardFuncHelper.applyDoubleBet(false);
});

const isShown = (path: string) => findVisibleNode(path) !== null;
/** Waits for a view. Its prefab is read from the disk, which takes real time. */
const appears = (path: string) =>
  harness.screen.runUntilSettled(vi.waitFor(() => expect(isShown(path)).toBe(true), 4000));

test('a box offers the same items each time, until the player takes one', async () => {
  const box = ItemFactory.createItem('choice1') as CustomBoxItem;
  // The promise is kept and not awaited here, because it gives its answer only once the window is
  // closed, and the tap that closes it comes further down.
  const first = boardPorts.chooseFromBox(box);
  await appears('custom_box_view/panel');
  await harness.settle();
  harness.finger.tap('close_btn');
  await harness.settle();
  expect(await first).toBeNull();
  const offered = [...box.selectedItems];
  expect(new Set(offered).size).toBe(3);

  // The box is rebuilt from its serialized data, so this is a different object. The offer has to
  // travel in that data for the first choice to be `offered[0]` again.
  const second = boardPorts.chooseFromBox(
    ItemFactory.restoreItem(box.serialization()) as CustomBoxItem,
  );
  // The window has only just opened, so it ignores this tap: the player may still be tapping the
  // box.
  await harness.settle();
  harness.finger.tap('take_btn');
  await harness.settle(1);
  expect(isShown('custom_box_view/panel')).toBe(true);
  harness.finger.tap('choices/merge_line_item');
  harness.finger.tap('take_btn');
  await harness.settle();
  expect(await second).toBe(offered[0]);
});

test('the double bet is introduced after a minute on one board', async () => {
  const tell = vi.fn();
  stubSlot(boardPorts, { requestDoubleBetPopup: tell });
  const board = {} as GameBoardView;
  // The time on a board starts again at each opening. Two visits of 50 seconds make 100 together
  // and still cause no call, but a single visit of 90 seconds does. The mock is created before the
  // loop, so the numbers of calls are totals over all visits so far.
  for (const [seconds, calls] of [
    [50, 0],
    [50, 0],
    [90, 1],
  ] as const) {
    boardViewHooks.opened.emit(board);
    await harness.settle(seconds);
    boardViewHooks.closed.emit(board, false);
    expect(tell).toHaveBeenCalledTimes(calls);
  }
});

test('an undiscovered producer is shown in its chain, or with its products if it is alone in the chain', async () => {
  vi.spyOn(player, 'hasDiscovered').mockReturnValue(false);
  // The table now has just two chains. `tree2` has relatives to show, so the page of the chain
  // opens, whereas `bag1` is alone and gets the page with its products.
  MergelineModel.replaceModels([{ id: 'tree' }, { id: 'bag' }]);
  const chains = Entry.require(MergeLineViewController);
  chains.showView('tree2');
  await appears('merge_line_view/panel/chain_page');
  chains.showView('bag1');
  await appears('merge_line_view/panel/detail_page');
});

test('the sources of a chain begin with those on the board, and include only a few of each kind', () => {
  const line = pbMsg.Mergeline.create({
    id: 'x',
    source: ['tree1', 'tree2', 'tree3', 'box1', 'bag1'],
  });
  // `tree1` is on the board and leads, followed by `tree3`, while `tree2` is dropped to keep the
  // kind short. `bag1` is on the board too, so it overtakes `box1`, although it comes later in
  // `source`.
  const ids = getDisplaySourceItems(line, boardWith({ '1,1': 'tree1', '2,2': 'bag1' }));
  expect(ids.map(({ id }) => id)).toEqual(['tree1', 'tree3', 'bag1', 'box1']);
});

test('retired chains are replaced by stars and energy, except in the upper row of the warehouse', () => {
  const coins = [10216, 10217, 10218, 10219, 10220, 10221, 10222];
  // `replaceModels` swaps the whole table, so the rows already there are passed in again along
  // with the new ones.
  MergeItemModel.replaceModels([
    ...MergeItemModel.modelsArray,
    ...coins.map((id) => ({ id: String(id), isCreator: ItemType.Resource })),
  ]);
  const board = boardWith({ '1,1': 'wood1', '2,1': 'wood7', '3,1': 'tree2', '4,1': 'star1' });
  BoardController.boardDatas.set(BoardType.MAIN, board);
  const { unclaimedData, taskData } = PlayerManager.instance.userData;
  unclaimedData.unclaimedItemData.addItem('tree3', 2);
  const slot = (isVip: boolean): WareHouseGrid => ({
    ...{ wareId: '1', isVip, unlocked: true },
    itemData: pbMsg.BoardItem.create({ id: 'wood2' }),
  });
  unclaimedData.wareHouseDatas = [slot(false)];
  unclaimedData.vipWareHouseDatas = [slot(true)];
  // `tree` is listed beforehand to check that retiring it again adds no second entry: the list
  // ends as `old`, `wood`, `tree`.
  taskData.recycleMergeLines = ['tree', 'old'];
  // The replacement depends on the item's chain and level: `wood1` becomes 10215, `wood7` 10219
  // and `tree2` 10221. `star1` belongs to neither chain and stays. The two unclaimed `tree3`
  // become two of 10222, so the amount is kept.
  retireChainsForGood(['wood', 'tree']);
  expect(itemsOn(board)).toEqual({
    '1,1': '10215',
    '2,1': '10219',
    '3,1': '10221',
    '4,1': 'star1',
  });
  expect(unclaimedData.unclaimedItemData.countOf('10222')).toBe(2);
  expect(unclaimedData.wareHouseDatas[0]?.itemData?.id).toBe('10216');
  expect(unclaimedData.vipWareHouseDatas[0]?.itemData?.id).toBe('wood2');
  expect(taskData.recycleMergeLines).toEqual(['old', 'wood', 'tree']);
  expect(cell(board, '1,1').item?.isInit).toBe(false);
});
