import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { PayTagModel, WarehouseModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { setupFreshRules } from '../../core/setup-rules';
import { stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { clock, host, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { RewardAdSpot, type VideoEnd } from '../../platform/ads/ad-define';
import { AdSDKManager } from '../../platform/ads/ad-sdk-manager';
import { adsFeature } from '../../platform/ads/feature';
import { adWindows } from '../../platform/ads/ports';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import '../../platform/hosts/web/ad-default-sdk-agent';
import { AdChannel } from '../../platform/sdk-info';
import { dailyResetFeature, playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BoardController } from './board-controller';
import { boardRulesFeature } from './feature';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import { ItemFactory } from './item-factory';
import { player } from './ports';
import type { ProduceItem } from './produce-item';
import { itemBorn } from './use-items';
import { moveToBoard, storeItem } from './warehouse-items';

const START = 1_700_000_000;

/** Starts the game with the record that is saved on this device. */
function start(now = START): void {
  const features = [playerFeature, adsFeature, boardRulesFeature, dailyResetFeature];
  setupFreshRules(features, now).startServices();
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

describe('a video for energy', () => {
  type Video = readonly [seconds: number, end: VideoEnd, game: 'runs' | 'stands still'];

  let endVideo = (_: VideoEnd): void => {};
  const floating = () => new GameBoardBubble(ItemFactory.createItem('wood5')!);

  beforeEach(() => {
    PayTagModel.replaceModels([{ id: '1290001' }]);
    AdSDKManager.instance.setup([{ channel: AdChannel.Default }]);
    const playStandInVideo = () =>
      new Promise<VideoEnd>((resolve) => {
        endVideo = resolve;
      });
    stubSlot(adWindows, { playStandInVideo });
    board().addBubble(floating());
  });

  async function beginVideo(): Promise<{ readonly watching: Promise<boolean> }> {
    const watching = earnByVideoOrCoupon(RewardAdSpot.VideoGetPower, () => {});
    await new Promise((resolve) => setImmediate(resolve));
    return { watching };
  }

  test.each<[string, ...Video[]]>([
    ['is watched to its end', [30, 'watched', 'runs']],
    ['is closed, on a host that stops the game meanwhile', [30, 'closed', 'stands still']],
    ['fails, and another one follows', [15, 'failed', 'runs'], [15, 'watched', 'stands still']],
  ])('takes no time from the bubbles of any board if it %s', async (_, ...videos) => {
    const otherBoard = boardWith({}, BoardType.CHEF);
    otherBoard.addBubble(floating());
    BoardController.boardDatas.set(BoardType.CHEF, otherBoard);
    for (const [seconds, end, game] of videos) {
      const { watching } = await beginVideo();
      if (game === 'runs') for (let left = seconds; left > 0; left--) clock.runFrame(1.001);
      endVideo(end);
      await watching;
      clock.runFrame(game === 'runs' ? 1.001 : seconds);
    }
    const secondsLeft = () =>
      [board(), otherBoard].map(({ gameBubbles: [one] }) => one?.secondsLeft);
    expect(secondsLeft()).toEqual([120, 120]);
    clock.runFrame(20);
    expect(secondsLeft()).toEqual([100, 100]);
  });

  test('takes no time from the bubbles if the app is killed meanwhile', async () => {
    clock.runFrame(100);
    await beginVideo();
    start(START + 200);
    clock.runFrame(1.1);
    expect(board().gameBubbles).toMatchObject([{ secondsLeft: 119 }]);
  });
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
