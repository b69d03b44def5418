import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { MainTaskModel, MergeItemModel } from '../../../config/models';
import { AssetBundleInfoChecker } from '../../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../../core/assets/assets-manager';
import { Entry } from '../../../core/entry';
import { Logger } from '../../../core/logger';
import { uiRoot } from '../../../core/ports';
import { stage } from '../../../engine';
import { PlayerManager } from '../../../player/player-manager';
import { pbMsg } from '../../../protocol/messages';
import { ViewBench } from '../../../ui/view-bench';
import { BoardController } from '../../model/board-controller';
import { BoardFuncHelper } from '../../model/board-func-helper';
import { connectPlayer } from '../../model/connect-player';
import { BoardType } from '../../model/game-board-define';
import { ItemType } from '../../model/item-define';
import { ItemFactory } from '../../model/item-factory';
import type { CustomBoxItem } from '../../model/item-kinds';
import { player } from '../../model/ports';
import { boardWith, cell, itemsOn, useSmallTables } from '../../model/small-tables';
import type { GameBoardView } from '../game-board-view';
import { boardNews, boardPorts } from '../ports';
import { getDisplaySourceItems } from './chain/chain-items';
import './custom-box/custom-box-view-controller';
import { DoubleBetViewController } from './double-bet/double-bet-view-controller';
import { retireChains } from './retire-chains';

const neutral = { ...player };
let bench: ViewBench;

beforeEach(async () => {
  Logger.divert(() => {});
  bench = await ViewBench.open((path) => AssetsManager.instance.loadAssetAsync(path, 'prefab'));
  await AssetBundleInfoChecker.start();
  useSmallTables({ choice1: { createData: ['wood1_1_0', 'wood2_1_0', 'wood3_1_0', 'wood4_1_0'] } });
  connectPlayer();
  for (const name of ['TickManager', 'PlayerManager']) bench.entry.createManager(name);
  for (const name of ['CustomBoxViewController', 'DoubleBetViewController']) {
    const controller = bench.entry.createController(name);
    if (controller) uiRoot.adoptController(controller);
  }
  PlayerManager.instance.userData.playerData.level = 10;
});

afterEach(async () => {
  vi.restoreAllMocks();
  await bench.settle();
  bench.close();
  Object.assign(player, neutral);
  BoardFuncHelper.doubleBetSignal.next(false);
});

const isShown = (path: string) => {
  for (const node of stage.root.walk()) if (node.find(path)?.activeInHierarchy) return true;
  return false;
};
/** Prefabs are read from the disk. */
const appears = (path: string) =>
  bench.screen.until(vi.waitFor(() => expect(isShown(path)).toBe(true), 4000));

test('a box offers the same things each time, until one is taken', async () => {
  const box = ItemFactory.createItem('choice1') as CustomBoxItem;
  const first = boardPorts.chooseFromBox(box);
  await appears('custom_box_view/panel');
  await bench.settle();
  bench.finger.tap('close_btn');
  await bench.settle();
  expect(await first).toBeNull();
  const offered = [...box.selectedItems];
  expect(new Set(offered).size).toBe(3);

  const second = boardPorts.chooseFromBox(
    ItemFactory.restoreItem(box.serialization()) as CustomBoxItem,
  );
  await bench.settle();
  bench.finger.tap('choices/merge_line_item');
  bench.finger.tap('take_btn');
  await bench.settle();
  expect(await second).toBe(offered[0]);
});

test('the double bet is shown once, after a minute on a board that nothing covers', async () => {
  const bet = Entry.getController(DoubleBetViewController)!;
  let isTop = false;
  vi.spyOn(bet, 'isBoardViewTop').mockImplementation(() => isTop);
  const show = vi.spyOn(bet, 'showView').mockImplementation(() => bet.viewWillAppear());
  const board = {} as GameBoardView;
  boardNews.emit('opened', board);
  await bench.settle(50);
  boardNews.emit('closed', board, false);
  boardNews.emit('opened', board);
  await bench.settle(65);
  expect(show).not.toHaveBeenCalled();
  isTop = true;
  await bench.settle(10);
  boardNews.emit('opened', board);
  await bench.settle(90);
  expect(show).toHaveBeenCalledOnce();
});

test('a chain comes from what is on the board first, and from few of a kind', () => {
  const line = pbMsg.Mergeline.create({
    id: 'x',
    source: ['tree1', 'tree2', 'tree3', 'box1', 'bag1'],
  });
  const ids = getDisplaySourceItems(line, boardWith({ '1,1': 'tree1', '2,2': 'bag1' }));
  expect(ids.map(({ id }) => id)).toEqual(['tree1', 'tree3', 'bag1', 'box1']);
});

test('retired chains leave stars and energy behind, wherever their things are', () => {
  const coins = [10216, 10217, 10218, 10219, 10220, 10221, 10222];
  MergeItemModel.replaceModels([
    ...MergeItemModel.modelsArray,
    ...coins.map((id) => ({ id: String(id), isCreator: ItemType.Resource })),
  ]);
  MainTaskModel.replaceModels([{ id: '7', recyleLines: ['wood', 'tree'] }]);
  const board = boardWith({ '1,1': 'wood1', '2,1': 'wood7', '3,1': 'tree2', '4,1': 'star1' });
  BoardController.boardDatas.set(BoardType.MAIN, board);
  const { unclaimedData, taskData } = PlayerManager.instance.userData;
  unclaimedData.unclaimedItemData.addItem('tree3', 2);
  taskData.recycleMergeLines = ['tree', 'old'];
  retireChains('7');
  expect(itemsOn(board)).toEqual({
    '1,1': '10215',
    '2,1': '10219',
    '3,1': '10221',
    '4,1': 'star1',
  });
  expect(unclaimedData.unclaimedItemData.countOf('10222')).toBe(2);
  expect(taskData.recycleMergeLines).toEqual(['old', 'wood', 'tree']);
  expect(cell(board, '1,1').item?.isInit).toBe(false);
});
