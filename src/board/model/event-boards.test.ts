import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { gameConfig } from '../../../content/tables/game-config';
import { cell, itemsOn } from '../../../tests/support/small-tables';
import { ClientConfigManager } from '../../config/client-config-manager';
import { RandomGenerator } from '../../core/random-generator';
import { random } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { BoardData } from './board-data';
import { breakBubble } from './board-time';
import { dropItem } from './drag-items';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import { ItemFactory } from './item-factory';
import { ProduceItem } from './produce-item';
import { itemBorn } from './use-items';

beforeEach(async () => {
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  const chance = new RandomGenerator(1);
  vi.spyOn(random, 'next').mockImplementation(() => chance.random());
});
afterEach(() => vi.restoreAllMocks());

test.each([
  ['cup', BoardType.CUP, /^16100[12]/, '1610031'],
  ['kitchen', BoardType.CHEF, /^16200[12]/, '1620077'],
] as const)('the board of the %s has its own items and bubbles', (_, type, goods, leftOver) => {
  const board = new BoardData(type);
  const grid = cell(board, '3,4');
  expect(grid.item).toBeInstanceOf(ProduceItem);

  // Sooner or later, repeated taps give two equal items.
  const [first] = itemBorn(board, grid).puts;
  let twin = itemBorn(board, grid).puts[0];
  while (twin && twin.item.itemId !== first?.item.itemId) twin = itemBorn(board, grid).puts[0];
  const [from, to] = [first?.putGrid, twin?.putGrid];
  expect(from?.item?.itemId).toMatch(goods);
  dropItem(board, from!, to);
  expect(to?.item?.itemId).toBe(first?.item.itemConfig.mergeTarget);

  const bubble = new GameBoardBubble(ItemFactory.createItem(grid.item!.itemId)!);
  board.addBubble(bubble);
  breakBubble(board, bubble, board.kind.bubbleBreakItemId());
  expect(Object.values(itemsOn(board))).toContain(leftOver);

  const saved = pbMsg.UserBoardData.decode(pbMsg.UserBoardData.encode(board.serialization()));
  expect(itemsOn(new BoardData(type, saved))).toEqual(itemsOn(board));
});

test('the mini board of the mid-autumn event begins with two items that merge', () => {
  const board = new BoardData(BoardType.AUTUMN);
  expect(board.gameBoard.boardGrids).toHaveLength(25);
  dropItem(board, cell(board, '2,0'), cell(board, '3,0'));
  expect(itemsOn(board)).toEqual({ '3,0': '1740011' });
});
