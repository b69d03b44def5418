import { beforeEach, describe, expect, it, onTestFinished, test, vi } from 'vitest';
import { useTunables } from '../../tests/support/tunables';
import {
  LevelModel,
  MainboardModel,
  MergeItemModel,
  PropsModel,
  WarehouseModel,
} from '../config/models';
import { DAY } from '../core/calendar-time';
import { Entry } from '../core/entry';
import { GameSynchronizeKey } from '../core/game-const';
import { Logger } from '../core/logger';
import { PrefUtils } from '../core/pref-utils';
import { setupFreshRules } from '../core/setup-rules';
import { attachDuringTest, stubSlot } from '../core/stub-port';
import { TickManager } from '../core/tick-manager';
import { clock, host, setHost, stage } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { toBase64 } from '../protocol/base64';
import { type Plain, pbMsg } from '../protocol/messages';
import { wearIfOwned, wornDecoration } from './decorations';
import { dailyResetFeature, playerFeature } from './feature';
import { FunctionsUtils } from './functions-utils';
import { OnGameStartManager } from './on-game-start-manager';
import { payOrExplain } from './pay';
import { PlayerManager } from './player-manager';
import { playerHooks, playerPorts, rewardViews } from './ports';
import {
  type AreaKey,
  decodeAreas,
  encodeArea,
  UNKNOWN_AREAS,
  withUnknownAreasBundled,
} from './record-areas';
import { createAreaClass } from './record-model';
import { RecordStore } from './record-store';
import { GetType, ResourceType, UseType } from './resource-type';
import { rewardsOfProps } from './reward-tables';
import { applyChanges } from './server-changes';
import { areaModels, UserDataModel } from './user-data-model';

const { EnRewardType } = pbMsg;
/** Midnight in China. */
const MIDNIGHT = 1_700_064_000;

beforeEach(() => {
  Logger.divert(() => {});
  setHost(new NodeHost());
  stage.root.destroyAllChildren();
  WarehouseModel.replaceModels([
    { id: '1', beginLock: 1 },
    { id: '2', unlockType: 2 },
    { id: '3', unlockType: 3 },
  ]);
  MergeItemModel.replaceModels([{ id: '10001', ownchain: '1' }]);
  MainboardModel.replaceModels([{ item: 10001, type: 0 }]);
  LevelModel.replaceModels([
    { id: '1', needxp: 10, reward: ['10001'] },
    { id: '2', needxp: 5, reward: ['10001'] },
    { id: '3' },
  ]);
  useTunables();
});

function open(): PlayerManager {
  setupFreshRules([playerFeature, dailyResetFeature], MIDNIGHT + 100);
  return PlayerManager.instance;
}

/** Stores a record on the device as another version of the game may have left it. */
const storeOldRecord = (userData: unknown) =>
  PrefUtils.setString(GameSynchronizeKey.UserDataKey, JSON.stringify({ userData }));

describe('the record', () => {
  const saved = {
    playerData: { userId: '7', level: 3, version: 9, finishGuide: ['A', 'B'], eventTag: 5 },
    boardData: { grids: [{ x: 1, y: 2, item: { id: 'unknown', produceSeed: 3 } }] },
    resourceData: {
      resMap: [
        { type: ResourceType.Power, value: 7 },
        { type: ResourceType.Diamond, value: 0 },
        // A resource of a later release.
        { type: 99, value: 5 },
      ],
      orderData: { storeOrder: ['1'], mailId: ['2'] },
      decorateList: [{ type: 2, id: '5', endTime: -1 }],
      loginTime: 11,
    },
    propertyData: {
      unclaimedDatas: [{ itemId: '10001', count: 2 }],
      warehouseGrids: [
        { id: '3', item: { id: '10001', state: 2 } },
        { id: '1' },
        { id: '2', item: { id: 'unknown' } },
      ],
    },
    taskData: {
      typeTaskDatas: [
        { type: 1, completedTasks: ['1', '2'], doingTasks: ['3'] },
        {
          type: 6,
          doingTasks: ['4'],
          lastAcceptTime: 5,
          limitedTimeDatas: [{ taskId: '4', timestamp: 6 }],
        },
      ],
      recycleMergeLines: ['8'],
      boardTaskDatas: [{ boardType: 3, typeTaskDatas: [{ type: 11, doingTasks: ['5'] }] }],
    },
    shopData: {
      refreshTimeS: [{ id: 't_1', time: 1 }],
      cdTimeS: [{ id: 'cd_2', time: 2 }],
      buyTimeS: [{ id: 't_3', time: 3 }],
      goodsBuyData: [{ id: 'g_4', buyNumber: 4 }],
      shopShowData: [{ type: 't_1', goods: [{ id: 'g_4' }, { id: 'g_5' }] }],
      hotSaleId: [{ id: '6' }],
      giftBoxIds: [{ id: '7', triggerTime: 7 }],
      triggeredGifts: [{ id: '8', triggerTime: 8 }],
      isPaid: true,
      hotSaleData: { skipAdCard: true },
      growthFund: { gainRewards: ['1'], isPaied: true },
      lifelongLevelFund: { gainRewards: ['2'], isPaied: true },
      storeCards: [{ cardType: 1, startTime: 9 }],
    },
    statisticData: {
      mergeItemIds: ['10001', '9'],
      atlasDatas: [{ type: 1, areaDatas: [{ areaId: '1', state: 2 }] }],
      dayCompleteMainTaskCount: 3,
    },
    activityData: { jigsawData: { activityId: '5', blocks: [{ point: 1, value: 2 }] } },
    cupData: { curCupId: '2' },
    operationData: { data: toBase64(pbMsg.UserOperation.encode({ oprs: [{ id: '2' }] })) },
    miniBoardData: { nextItemId: '1740012', unclaimedDatas: [{ itemId: '1740010', count: 1 }] },
  } satisfies Plain<pbMsg.UserData>;

  test.each([
    ['plain fields', () => saved],
    ['base64', () => toBase64(pbMsg.UserData.encode(pbMsg.UserData.fromObject(saved)))],
  ])('is loaded completely from a text with %s, and saved unchanged', (_, text) => {
    storeOldRecord(text());
    const record = decodeAreas(new UserDataModel().encodeAll().values());
    expect(record).toMatchObject({ ...saved, operationData: { sign: '' } });
  });

  test("the sample above has every field of the store's record, so none can get lost unnoticed", () => {
    const declared = pbMsg.UserShopData.fieldNumbers.keys();
    expect(new Set(Object.keys(saved.shopData))).toEqual(new Set(declared));
  });

  it('keeps the pieces of the current jigsaw if a late reply is about the previous one', () => {
    storeOldRecord(saved);
    const record = new UserDataModel();
    const activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_JIGSAW;
    for (const [activityId, held] of [
      [4, 2],
      [5, 1],
    ] as const) {
      const change = { activityType, activityId, itemType: 1, changeAmount: -1, amount: 1 };
      applyChanges(record, [pbMsg.ResourceChange.create(change)], pbMsg.UserData.fromObject(saved));
      const { jigsawData } = record.activityData;
      expect(jigsawData).toMatchObject({ activityId: '5', blocks: [{ point: 1, value: held }] });
    }
  });

  it('adds a gift from the server even if the total exceeds a signed 32-bit number', () => {
    const held = { type: ResourceType.Diamond, value: 3_000_000_000 };
    const sent = pbMsg.UserData.fromObject({ resourceData: { resMap: [held] } });
    storeOldRecord(sent);
    const record = new UserDataModel();
    const total = {
      itemType: 1,
      itemId: String(held.type),
      changeAmount: 5,
      amount: 3_000_000_005,
    };
    const change = pbMsg.ResourceChange.decode(pbMsg.ResourceChange.encode(total));
    applyChanges(record, [change], sent);
    expect(record.resData.getResourceByType(held.type)).toBe(total.amount);
  });

  it('keeps warehouse slots that the table no longer has, and moves their items to where the player sees them', () => {
    storeOldRecord({ propertyData: { warehouseGrids: [{ id: '99', item: { id: '10001' } }] } });
    const { unclaimedData } = new UserDataModel();
    expect(unclaimedData.unclaimedItemData.firstItemId).toBe('10001');
    expect(unclaimedData.serialization().warehouseGrids.map(({ id }) => id)).toEqual(['1', '99']);
  });

  it('loads areas that an older game had kept without knowing them', () => {
    const kept = { value: 7, rewardedNodes: ['a'] };
    const store = new RecordStore();
    store.write(new Map([[UNKNOWN_AREAS, encodeArea('dreamActivityData', kept)]]));
    const record = new UserDataModel();
    expect(record.dreamData).toMatchObject(kept);
    record.dreamData.value = 8;
    record.store.write(record.encodeAll());
    expect(new UserDataModel().dreamData).toMatchObject({ ...kept, value: 8 });
  });

  it('keeps areas that a newer game has left on the device', () => {
    const areas = { garden: [0xc2, 0x3e, 0], orchard: [0xca, 0x3e, 0] };
    const texts = Object.entries(areas).map(
      ([name, bytes]) => [name as AreaKey, Uint8Array.from(bytes)] as const,
    );
    new RecordStore().write(new Map(texts));
    const record = new UserDataModel();
    record.store.write(record.encodeAll());
    const kept = new UserDataModel().encodeAll().get(UNKNOWN_AREAS);
    expect([...(kept ?? [])]).toEqual(Object.values(areas).flat());
  });

  test.each([
    ['this device has saved there since', 'phone:4', 2],
    ['another has played there since', 'tablet:5', 1],
  ])('takes an area of a later release from the copy that was played last: %s', (_, xyz, kept) => {
    const copyWith = (saved: number, trail: string, value: number) =>
      pbMsg.UserData.decode(
        Uint8Array.of(
          ...pbMsg.UserData.encode({ playerData: { version: saved }, xyzData: { xyz: trail } }),
          ...[0xc0, 0x3e, value],
        ),
      );
    const own = copyWith(9, 'phone', 2);
    new RecordStore().write(
      withUnknownAreasBundled(new Map([['xyzData', pbMsg.UserData.encode(own)]]), own),
    );
    const record = new UserDataModel();
    record.override(pbMsg.NsUserData.create({ data: copyWith(5, xyz, 1), version: 5 }));
    expect(record.encodeAll().get(UNKNOWN_AREAS)?.at(-1)).toBe(kept);
  });

  it('uses the class that a higher layer provides for an area', () => {
    class Scene extends createAreaClass(pbMsg.UserSceneData) {
      get isFirst() {
        return this.id === '';
      }
    }
    stubSlot(areaModels, { sceneData: Scene });
    expect(new UserDataModel().getArea(Scene).isFirst).toBe(true);
  });

  test.each([
    ['starts again if the rookie guide is not finished', {}, ''],
    ['is kept once that guide is over', { noviceGuideOver: true }, '3'],
    ['is kept when it has a level from before there was a guide', { level: 9 }, '3'],
    ['is kept when it has earned stars', { totalBornStar: 2 }, '3'],
  ])('%s', (_, player, room) => {
    stubSlot(playerPorts, { hasRookieGuide: () => true });
    const playerData = { userId: '7', level: 1, isNew: false, noviceCheck: true, ...player };
    storeOldRecord({ playerData, roomData: { id: '3' } });
    const { userData } = open();
    expect([userData.userId, userData.roomData.id]).toEqual(['7', room]);
  });

  test.each(['{}', 'null', '7', '{"number":9,"base":0,"sent":0,"areas":{"playerData":1}}'])(
    'can be loaded even if its table of contents is %s',
    (text) => {
      for (const side of 'ab') {
        PrefUtils.setString(`${GameSynchronizeKey.UserDataKey}/contents.${side}`, text);
      }
      expect([open().userData.level, PlayerManager.forceSync()]).toEqual([1, true]);
    },
  );
});

describe('without any screen', () => {
  const progress = ({ userData }: PlayerManager) => [
    userData.level,
    userData.resData.getResourceByType(ResourceType.Exp),
    userData.unclaimedData.unclaimedItemData.countOf('10001'),
  ];

  it('experience becomes levels with their rewards, up to the last level', async () => {
    const player = open();
    player.userResData.addResource(ResourceType.Exp, 25, { isNotShowAnimation: true });
    await vi.waitFor(() => expect(progress(player)).toEqual([3, 10, 2]));
    const unannounced = ({ unannouncedLevels: all }: PlayerManager) => all.map((one) => one.level);
    expect(unannounced(player)).toEqual([2, 3]);
    PlayerManager.forceSync();
    const next = open();
    next.onGameStart();
    expect(unannounced(next)).toEqual([3]);
  });

  it('a level-up that was interrupted by the end of the app happens once at the next start', () => {
    open().userResData.setResourceByType(ResourceType.Exp, 12);
    for (let start = 0; start < 2; start++) {
      PlayerManager.forceSync();
      const player = open();
      player.onGameStart();
      expect(progress(player)).toEqual([2, 2, 1]);
    }
  });

  it('energy has recovered by the first frame after the phone has slept', () => {
    const player = open();
    player.onGameStart();
    payOrExplain(ResourceType.Power, 50);
    clock.runFrameAt(0);
    clock.runFrameAt(600_000);
    expect(player.userResData.getResourceByType(ResourceType.Power)).toBe(55);
  });

  test.each([
    [10, true, 0],
    [0, true, 10],
    [11, false, 10],
    [-1, false, 10],
    [0.5, false, 10],
  ])('a price of %d is paid from 10 diamonds: %s', (price, isPaid, left) => {
    const { userResData } = open();
    expect(payOrExplain(ResourceType.Diamond, price)).toBe(isPaid);
    expect(userResData.getResourceByType(ResourceType.Diamond)).toBe(left);
  });
});

test('after a long absence, only fixed prices are paid in diamonds until the server replies', () => {
  const { userResData } = open();
  userResData.addResource(ResourceType.Diamond, 100);
  const device = vi.spyOn(clock, 'wallTime').mockReturnValue(0);
  onTestFinished(() => device.mockRestore());
  host().events.emit('hide');
  device.mockReturnValue(60_000);
  host().events.emit('show');
  const buy = () =>
    [UseType.Quicken, UseType.BuyItem].map((use) => payOrExplain(ResourceType.Diamond, 1, use));
  expect(buy()).toEqual([false, true]);
  TickManager.syncTimestamp(TickManager.timestamp + 60);
  expect(buy()).toEqual([true, true]);
});

describe('a new day', () => {
  test.each([
    ['begins at midnight in China', MIDNIGHT - 1, MIDNIGHT, 1],
    ['does not begin within a day', MIDNIGHT, MIDNIGHT + DAY - 9, 0],
    ['begins once after a long time away', MIDNIGHT, MIDNIGHT + 9 * DAY, 1],
    ['does not begin when the clock goes back', MIDNIGHT, MIDNIGHT - 1, 0],
    ['begins if the last one is days in the future', MIDNIGHT + 9 * DAY, MIDNIGHT, 1],
    ['begins for a new player', 0, MIDNIGHT, 1],
    ['does not begin before the server has sent the time', 0, 30, 0],
  ])('%s', (_, last, now, days) => {
    const { userResData, userData } = open();
    userResData.loginTime = last;
    PrefUtils.setInt('last_day', last);
    userData.adData.addAdNumBySpot(1);
    TickManager.syncTimestamp(now);
    const dayBegan = vi.fn();
    attachDuringTest(playerHooks.dayBegan, dayBegan);
    const manager = Entry.getManager(OnGameStartManager);
    manager?.onGameStart();
    for (let second = 0; second < 3; second++) clock.runFrame(1);
    expect([userResData.onlineDay, dayBegan.mock.calls.length]).toEqual([days, days]);
    expect(userData.adData.getAdNumBySpot(1)).toBe(1 - days);
    expect(PrefUtils.getInt('subscribePopCount', 0)).toBe(3 * days);
  });

  it('begins on this device too when it began on another', () => {
    const { userResData } = open();
    userResData.loginTime = MIDNIGHT;
    PrefUtils.setInt('last_day', MIDNIGHT - 1);
    TickManager.syncTimestamp(MIDNIGHT + 1);
    for (const left of [3, 1]) {
      Entry.getManager(OnGameStartManager)?.loginTimeCount();
      expect([PrefUtils.getInt('subscribePopCount', 0), userResData.onlineDay]).toEqual([left, 0]);
      PrefUtils.setInt('subscribePopCount', 1);
    }
  });
});

describe('rewards', () => {
  const reward = (type: number, amount: number, itemId = '') =>
    pbMsg.RewardItem.create({ type, itemId, amount });
  const diamonds = reward(EnRewardType.REWARD_TYPE_DIAMOND, 50);

  test.each([
    [
      'end at the first gap',
      { itemtype1: 1, item1: '2', itemnum1: 5, itemtype3: 1, item3: '2', itemnum3: 5 },
      [reward(EnRewardType.REWARD_TYPE_DIAMOND, 5)],
    ],
    [
      'can be cards and the stars of cups',
      { itemtype1: 6, item1: '7', itemnum1: 1, itemtype2: 1, item2: '18', itemnum2: 2 },
      [reward(EnRewardType.REWARD_TYPE_CARD, 1, '7'), reward(EnRewardType.REWARD_TYPE_CUP_STAR, 2)],
    ],
    ['leave out a resource that is no reward', { itemtype1: 1, item1: '4', itemnum1: 5 }, []],
  ])('of a row %s', (_, row, expected) => {
    PropsModel.replaceModels([{ id: '1', ...row }]);
    expect(rewardsOfProps('1')).toEqual(expected);
  });

  test.each([
    ['a card', reward(EnRewardType.REWARD_TYPE_CARD, 1, '7')],
    ['a pass', reward(EnRewardType.REWARD_TYPE_NATIONAL_PASS, 1, '7')],
    ['a type without an effect', reward(EnRewardType.REWARD_TYPE_BLESS, 7)],
  ])('that no feature takes are reported: %s', (_, lost) => {
    open();
    const error = vi.spyOn(Logger, 'error').mockClear();
    FunctionsUtils.takePbReward(lost);
    expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('7'));
  });

  test('an item that is in no table yet stays in the record', () => {
    open();
    FunctionsUtils.takePbReward(reward(EnRewardType.REWARD_TYPE_MERGE_ITEM, 2, '7'));
    PlayerManager.forceSync();
    open();
    expect(PlayerManager.instance.userData.unclaimedData.unclaimedItemData.countOf('7')).toBe(2);
  });

  it('can be an avatar frame, which is worn only until it expires', () => {
    const { userData } = open();
    const wear = () => wearIfOwned(userData, 'avatarBoxId', '180201');
    expect(wear()).toBe(false);
    FunctionsUtils.takePbReward(reward(EnRewardType.REWARD_TYPE_AVATAR_BOX, 60, '180201'));
    expect([wear(), wornDecoration(userData, 'avatarBoxId')]).toEqual([true, '180201']);
    TickManager.syncTimestamp(TickManager.timestamp + 60);
    expect(wornDecoration(userData, 'avatarBoxId')).toBe('180200');
  });

  it('are shown together, and all of them are added', () => {
    const show = vi.spyOn(rewardViews, 'open');
    const close = vi.fn();
    const { userResData, userData } = open();
    const pass = reward(EnRewardType.REWARD_TYPE_NATIONAL_PASS, 1);
    const items = reward(EnRewardType.REWARD_TYPE_MERGE_ITEM, 3, '10001');
    FunctionsUtils.takeAndShowReward([diamonds, items, diamonds, pass], GetType.Mail, close);
    FunctionsUtils.takeAndShowReward([pass], GetType.Mail, close);
    expect(show.mock.calls.map(([rewards]) => rewards)).toEqual([
      [reward(EnRewardType.REWARD_TYPE_DIAMOND, 100), items],
    ]);
    expect(close).toHaveBeenCalledTimes(2);
    expect(userResData.getResourceByType(ResourceType.Diamond)).toBe(110);
    expect(userData.unclaimedData.unclaimedItemData.countOf('10001')).toBe(3);
  });
});
