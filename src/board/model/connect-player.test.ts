import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { WarehouseModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { setupFreshRules } from '../../core/setup-rules';
import { TickManager } from '../../core/tick-manager';
import { clock, host, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { dailyResetFeature, playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BoardController } from './board-controller';
import { boardRulesFeature } from './feature';
import { ItemFactory } from './item-factory';
import { player } from './ports';
import type { ProduceItem } from './produce-item';
import { itemBorn } from './use-items';
import { moveToBoard, storeItem } from './warehouse-items';

const START = 1_700_000_000;

/** Starts the game with the record that is saved on this device. */
function start(now = START): void {
  setupFreshRules([playerFeature, boardRulesFeature, dailyResetFeature], now).startServices();
}

beforeEach(() => {
  setHost(new NodeHost());
  useSmallTables();
  WarehouseModel.replaceModels([{ id: '1', beginLock: 1 }]);
  start();
});
afterEach(() => {
  Entry.instance?.destroy();
  BoardController.boardDatas.clear();
});

const board = () => BoardController.getCurBoardData()!;

test("the board uses the energy, resources and unclaimed items of the player's record, and is saved with it", () => {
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
  clock.runFrame(1.1);
  // Three items were left in the store, and one refill has passed.
  expect(cell(board(), '3,4').item).toMatchObject({ produceCount: 4 });
});

test("time passes on boards that aren't on the screen", () => {
  itemBorn(board(), cell(board(), '3,4'));
  const tree = cell(board(), '3,4').item;
  for (let second = 0; second < 110; second++) clock.runFrame(1.01);
  expect(tree).toMatchObject({ produceCount: 4, isRefilling: false });
});

describe('a night', () => {
  const EVENING = Date.parse('2030-06-05T20:00:00+08:00') / 1000;
  const HOURS = 14;
  const ways: Readonly<Record<string, () => void>> = {
    'played through'() {
      for (let minute = 0; minute < HOURS * 60; minute++) clock.runFrame(60);
    },
    'asleep until the first reply of the server'() {
      host().events.emit('hide');
      host().events.emit('show');
      TickManager.syncTimestamp(EVENING + HOURS * 3600);
    },
    'with the app closed'() {
      PlayerManager.forceSync();
      start(EVENING + HOURS * 3600);
    },
    'in the warehouse'() {
      const { userData } = PlayerManager.instance;
      const slot = userData.unclaimedData.wareHouseDatas[0]!;
      const grid = cell(board(), '3,4');
      storeItem(grid, slot);
      PlayerManager.forceSync();
      start(EVENING + HOURS * 3600);
      const [stored] = PlayerManager.instance.userData.unclaimedData.wareHouseDatas;
      moveToBoard(board(), stored!, cell(board(), '3,4').center);
    },
  };

  test.each(Object.keys(ways))(
    '%s refills a producer equally and resets its refill time',
    (way) => {
      useSmallTables({ tree2: { cdTime: 7200, cdupTime: 3600, outPut: 1, storeNum: 9 } });
      start(EVENING);
      const tree = ItemFactory.createItem('tree2') as ProduceItem;
      Object.assign(tree, { produceCount: 0, recoverTimes: 3 });
      tree.recover();
      cell(board(), '3,4').item = tree;
      ways[way]?.();
      clock.runFrame(1.1);
      // The first refill takes 5 hours, until 1:00. Midnight resets the refill time, so the next
      // ones take 3, 4 and 5 hours.
      const { produceCount, recoverTimes, curRoundCdTime } = cell(board(), '3,4')
        .item as ProduceItem;
      expect([produceCount, recoverTimes]).toEqual([3, 3]);
      expect(curRoundCdTime / 3600).toBeCloseTo(3, 1);
    },
  );
});
