import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { setupFreshRules } from '../../core/setup-rules';
import { TickManager } from '../../core/tick-manager';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { BoardController } from './board-controller';
import { BoardData } from './board-data';
import { advanceBoard, BoardTimeController, breakBubble } from './board-time';
import { predictDragResult } from './drag-items';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import { DragResult, ItemState } from './item-define';
import { ItemFactory } from './item-factory';
import type { CollectItem, CustomBoxItem } from './item-kinds';
import {
  BalloonPayload,
  BalloonType,
  ButterFlyPayload,
  ButterFlyType,
  FireflyPayload,
} from './item-payload';
import { putItemInBoard } from './move-items';
import { guideState, player } from './ports';
import type { BoxProduceItem, ProduceItem } from './produce-item';
import { itemBorn } from './use-items';
import { moveToBoard, storeItem } from './warehouse-items';

const START = 1_700_000_000;

beforeEach(() => {
  useSmallTables();
  setHost(new NodeHost());
  setupFreshRules([], START);
});
afterEach(() => vi.restoreAllMocks());

const { MAIN } = BoardType;

/** Saves the board and loads it again, as a restart of the app does. */
function reload(board: BoardData): BoardData {
  const bytes = pbMsg.UserBoardData.encode(board.serialization());
  return new BoardData(board.boardType, pbMsg.UserBoardData.decode(bytes));
}

test('a new board gets its start layout, but a saved empty board stays empty', () => {
  const board = new BoardData(MAIN);
  expect(itemsOn(board)).toEqual({ '3,4': 'tree2', '4,4': 'wood1', '5,4': 'wood2' });
  const states = ['3,4', '4,4', '5,4'].map((place) => cell(board, place).item?.state);
  expect(states).toEqual([ItemState.Normal, ItemState.Sealed, ItemState.Invisible]);
  expect(cell(board, '3,4').item).toMatchObject({ isInit: true, produceCount: 4 });
  expect(itemsOn(reload(boardWith({})))).toEqual({});
});

test('a restart restores everything on a board', () => {
  const board = boardWith({
    '0,0': 'tree2',
    '1,0': 'box1',
    '2,0': 'bag1',
    '3,0': 'choice1',
    '4,0': 'bottle1',
    '0,8': 'star1',
    '6,8': 'wood5',
    '3,4': 'oven1',
  });
  const at = (place: string) => cell(board, place).item!;
  const [tree, box, choice, bottle] = ['0,0', '1,0', '3,0', '4,0'].map(at);
  itemBorn(board, cell(board, '0,0'));
  (box as BoxProduceItem).unlock();
  (choice as CustomBoxItem).selectedItems = ['wood2', 'wood1'];
  (bottle as CollectItem).addValue(1);
  at('6,8').state = ItemState.Sealed;
  at('0,8').payload.butterFly = new ButterFlyPayload(ButterFlyType.Color, START);
  at('0,8').payload.firefly = new FireflyPayload(START + 60);
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood5')!);
  bubble.position = { x: 120, y: 40 };
  board.addBubble(bubble);

  const later = reload(board);
  expect(later.serialization()).toEqual(board.serialization());
  expect(itemsOn(later)).toEqual(itemsOn(board));
  expect(cell(later, '0,0').item).toMatchObject({ produceCount: 3, isRefilling: true });
  expect(cell(later, '3,0').item).toMatchObject({ hasShow: true });
  expect(later.gameBubbles).toMatchObject([{ id: bubble.id, position: { x: 120, y: 40 } }]);
  const next = [board, later].map((one) => itemBorn(one, cell(one, '0,0')).bornItem?.itemId);
  expect(next[0]).toBe(next[1]);
  expect((tree as ProduceItem).seed).toBe((cell(later, '0,0').item as ProduceItem).seed);
});

test('items that are missing from the tables for a day keep their cells', () => {
  const board = boardWith({ '0,0': 'wood5', '1,0': 'tree2' });
  board.addBubble(new GameBoardBubble(ItemFactory.createItem('wood5')!));
  const before = board.serialization();
  useSmallTables({ wood5: { id: 'wood5b' } });
  const without = reload(board);
  expect(itemsOn(without)).toEqual({ '1,0': 'tree2' });
  expect(without.gameBubbles).toEqual([]);
  expect(predictDragResult(cell(without, '1,0'), cell(without, '0,0'))).toBe(DragResult.Reset);
  expect(without.gameBoard.validGridCount).toBe(61);
  useSmallTables();
  expect(reload(without).serialization()).toEqual(before);
});

test("a record that names a cell twice, or a cell that doesn't exist, loses no item", () => {
  const item = (id: string) => pbMsg.BoardItem.create({ id });
  const grids = [
    { x: 0, y: 0, item: item('wood1') },
    { x: 0, y: 0, item: item('wood2') },
    { x: 9, y: 9, item: item('wood3') },
  ].map((grid) => pbMsg.UserBoardGrid.create(grid));
  const board = new BoardData(MAIN, pbMsg.UserBoardData.create({ grids }));
  expect(itemsOn(board)).toEqual({ '0,0': 'wood1', '1,0': 'wood2', '2,0': 'wood3' });
});

describe('a bubble', () => {
  const floating = () => {
    const board = boardWith({});
    const bubble = new GameBoardBubble(ItemFactory.createItem('wood5')!);
    bubble.position = cell(board, '3,3').center;
    board.addBubble(bubble);
    return { board, bubble };
  };
  const pass = (board: BoardData, seconds: number): void => {
    TickManager.syncTimestamp(TickManager.timestamp + seconds);
    advanceBoard(board, TickManager.timestamp);
  };

  test('leaves a star item behind when its time is over', () => {
    const countBrokenBubble = vi.spyOn(player, 'countBrokenBubble');
    const { board } = floating();
    pass(board, 119);
    expect(board.gameBubbles).toHaveLength(1);
    pass(board, 1);
    expect(itemsOn(board)).toEqual({ '3,3': '10215' });
    expect(board.gameBubbles).toEqual([]);
    expect(countBrokenBubble).toHaveBeenCalledTimes(1);
  });

  test('covers a new item only if no other cell is free', () => {
    const { board, bubble } = floating();
    const put = () => putItemInBoard(board, ItemFactory.createItem('wood1')!, bubble.position);
    for (let left = 62; left > 0; left--) put();
    expect([cell(board, '3,3').item, board.gameBoard.validGridCount]).toEqual([null, 1]);
    put();
    expect(board.gameBoard.isFull).toBe(true);
  });

  test('loses no time while it is paused', () => {
    const { board, bubble } = floating();
    pass(board, 70);
    bubble.pause();
    pass(board, 1000);
    bubble.resume();
    expect(bubble.secondsLeft).toBe(50);
    breakBubble(board, bubble, bubble.item.itemId);
    expect(itemsOn(board)).toEqual({ '3,3': 'wood5' });
  });

  test('loses no time while a lesson runs', () => {
    setupFreshRules([], START).getOrCreate(BoardTimeController);
    const { board, bubble } = floating();
    BoardController.boardDatas.set(MAIN, board);
    const isExecuting = vi.spyOn(guideState, 'isExecuting').mockReturnValue(true);
    const lived = [true, false].map((isLesson) => {
      isExecuting.mockReturnValue(isLesson);
      playerHooks.secondPassed.emit(1, TickManager.timestamp);
      TickManager.syncTimestamp(TickManager.timestamp + 70);
      playerHooks.secondPassed.emit(70, TickManager.timestamp);
      return bubble.secondsLeft;
    });
    BoardController.boardDatas.clear();
    expect(lived).toEqual([120, 50]);
  });
});

test('a stored item is on no board, and catches up on its refills when it returns', () => {
  const board = boardWith({ '3,3': 'tree2', '0,0': 'wood1' });
  const slot = { itemData: null };
  const tree = cell(board, '3,3').item as ProduceItem;
  tree.minusProduceCount(4);
  tree.recover();
  expect(storeItem(cell(board, '3,3'), slot)).toBe(true);
  expect(storeItem(cell(board, '0,0'), slot)).toBe(false);
  expect(itemsOn(board)).toEqual({ '0,0': 'wood1' });
  TickManager.syncTimestamp(START + 150);
  const grid = moveToBoard(board, slot, cell(board, '5,5').center);
  expect(grid).toBe(cell(board, '5,5'));
  expect(grid?.item).toMatchObject({ produceCount: 2, curRoundCdTime: 50 });
  expect(slot.itemData).toBeNull();
});

test('timed payloads turn normal after a while, which is longer on higher items', () => {
  const board = boardWith({ '0,0': 'wood9', '1,0': 'wood5' });
  const [high, low] = ['0,0', '1,0'].map((place) => cell(board, place).item!.payload);
  high!.butterFly = new ButterFlyPayload(ButterFlyType.Color, START);
  low!.balloon = new BalloonPayload(BalloonType.LIMIT, START);
  const typesAt = (seconds: number) => {
    advanceBoard(board, START + seconds);
    return [high!.butterFly?.type, low!.balloon?.type];
  };
  expect(typesAt(947)).toEqual([ButterFlyType.Color, BalloonType.LIMIT]);
  expect(typesAt(948)).toEqual([ButterFlyType.Color, BalloonType.NORMAL]);
  expect(typesAt(1800)).toEqual([ButterFlyType.Normal, BalloonType.NORMAL]);
});
