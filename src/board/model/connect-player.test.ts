import { afterEach, beforeEach, expect, test } from 'vitest';
import { Entry } from '../../core/entry';
import { startRules } from '../../core/start-rules';
import { clock, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BoardController } from './board-controller';
import { boardRulesFeature } from './feature';
import { ItemFactory } from './item-factory';
import { player } from './ports';
import { cell, itemsOn, useSmallTables } from './small-tables';
import { itemBorn } from './use-items';

const START = 1_700_000_000;

/** Starts the app on the same device. */
function start(now = START): void {
  startRules([playerFeature, boardRulesFeature], now);
}

beforeEach(() => {
  setHost(new NodeHost());
  useSmallTables();
  start();
});
afterEach(() => {
  Entry.instance?.destroy();
  BoardController.boardDatas.clear();
});

const board = () => BoardController.getCurBoardData()!;

test('the board lives in the record: what it takes, gives and holds', () => {
  const { userResData: resources, userData } = PlayerManager.instance;
  expect(itemBorn(board(), cell(board(), '3,4')).bornItem).toBeTruthy();
  expect(resources.getResourceByType(ResourceType.Power)).toBe(99);

  for (const grid of board().gameBoard.boardGrids) grid.item ??= ItemFactory.createItem('star1');
  player.keepForLater('wood1');
  itemBorn(board(), cell(board(), '0,0'));
  expect(resources.getResourceByType(ResourceType.Star)).toBe(3);
  expect(userData.unclaimedData.unclaimedItemData.countOf('wood1')).toBe(1);

  const before = itemsOn(board());
  PlayerManager.forceSync();
  start(START + 100);
  expect(itemsOn(board())).toEqual(before);
  // Three were left, and one round has passed.
  expect(cell(board(), '3,4').item).toMatchObject({ produceCount: 4 });
});

test('time passes on boards that nobody looks at', () => {
  itemBorn(board(), cell(board(), '3,4'));
  const tree = cell(board(), '3,4').item;
  for (let second = 0; second < 110; second++) clock.step(1.01);
  expect(tree).toMatchObject({ produceCount: 4, isCooling: false });
});
