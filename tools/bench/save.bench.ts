import '../../src/engine/host/node/environment';
import { gameConfig } from '../../content/tables/game-config';
import { features } from '../../src/app/features';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { Entry } from '../../src/core/entry';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { startRules } from '../../src/core/start-rules';
import { setHost } from '../../src/engine/host/host';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { stage } from '../../src/engine/stage';
import { loginFeature } from '../../src/player/feature';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkManager } from '../../src/protocol/network-manager';
import { type Measurements, timeOf } from './measure';

const times = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index));
const ids = (count: number, from = 1): string[] => times(count, (index) => String(from + index));

const item = (index: number) => ({
  id: String(10_001 + index),
  produceState: 1,
  endCoolDownTs: 1_700_000_000 + index,
  produceCount: 20,
  recoverCount: 2,
  produceSeed: 1_103_527_590 + index,
});
const board = () => ({
  grids: times(63, (cell) => ({ x: cell % 7, y: Math.floor(cell / 7), item: item(cell) })),
});

/** As of somebody who has played every day for a year, with all events. */
const yearOld = pbMsg.UserData.fromObject({
  playerData: { userId: '1', level: 60, noviceGuideOver: true, finishGuide: ids(70, 210_001) },
  boardData: board(),
  resourceData: {
    resMap: times(7, (type) => ({ type, value: 12_345 })),
    orderData: { storeOrder: ids(60, 1e9), mailId: ids(300, 1e9) },
  },
  propertyData: {
    warehouseGrids: times(60, (slot) => ({ id: String(slot), item: item(slot) })),
    unclaimedDatas: ids(30, 10_001).map((itemId) => ({ itemId, count: 3 })),
  },
  taskData: {
    typeTaskDatas: times(14, (index) => ({
      type: index + 1,
      completedTasks: ids(index === 0 ? 1500 : 150, 40_000),
      doingTasks: ids(3),
    })),
  },
  shopData: {
    cdTimeS: ids(80).map((id) => ({ id: `cd_${id}`, time: 1_700_000_000 })),
    goodsBuyData: ids(150).map((id) => ({ id: `g_${id}`, buyNumber: 3 })),
  },
  statisticData: {
    mergeItemIds: ids(900, 10_001),
    atlasDatas: times(4, (type) => ({
      type,
      areaDatas: ids(40).map((areaId) => ({ areaId, state: 2, ids: ids(6) })),
    })),
  },
  cardData: {
    mainDatas: ids(20).map((matchId) => ({
      matchId,
      cardGroupDatas: ids(12).map((groupId) => ({ groupId, data: '666666666|1,1,1,1,1,1,1,1,1' })),
    })),
  },
  cupData: { cupDatas: ids(8).map((cupId) => ({ cupId, boardData: board() })) },
  chefData: { boardData: board() },
  passCardData: {
    passCardDatas: ids(15).map((activityId) => ({ activityId, normalClaimedIds: ids(30) })),
  },
});

async function open(): Promise<void> {
  Logger.setLogLevel(LoggerLevel.ONLINE);
  // The server never replies, so that only the save itself is measured.
  setHost(new NodeHost({ network: () => new Promise(() => {}) }));
  NetworkManager.setupDefaultBaseURL('/');
  const login = {
    user: pbMsg.NsUserLogin.create({ uid: '1', token: 'bench' }),
    userData: pbMsg.NsUserData.create({ data: yearOld, version: 1 }),
    activities: [],
    rankSettlements: [],
  };
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  startRules([...features, loginFeature(() => login)]);
}

export const measurements: Measurements = {
  'record of a player after a year': () => ({
    value: pbMsg.UserData.encode(yearOld).length / 1000,
    unit: 'kB',
  }),
  'decoding and encoding it': async () => {
    const bytes = pbMsg.UserData.encode(yearOld);
    const value = await timeOf(() => pbMsg.UserData.encode(pbMsg.UserData.decode(bytes)));
    return { value, unit: 'ms', goal: 8 };
  },
  'saving it on the device after a step of play': async () => {
    await open();
    const { userResData } = PlayerManager.instance;
    const { gameBoard } = BoardController.boardDatas.get(BoardType.MAIN) ?? {};
    const [first] = gameBoard?.boardGrids.flatMap(({ item }) => item ?? []) ?? [];
    if (!first) throw new Error('The board is empty.');
    const value = await timeOf(() => {
      userResData.addResource(ResourceType.Star, 1);
      first.customValue++;
      PlayerManager.forceSync();
    }, 500);
    stage.root.getComponent(Entry)?.destroy();
    return { value, unit: 'ms', goal: 2 };
  },
};
