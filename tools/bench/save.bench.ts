import '../../src/engine/host/node/environment';
import { gameConfig } from '../../content/tables/game-config';
import { features } from '../../src/app/features';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { Entry } from '../../src/core/entry';
import { Logger, LoggerLevel } from '../../src/core/logger';
import { setupFreshRules } from '../../src/core/setup-rules';
import { setHost } from '../../src/engine/host/host';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { stage } from '../../src/engine/stage';
import { provideLoginResult } from '../../src/player/feature';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkManager } from '../../src/protocol/network-manager';
import { type Measurements, ms, timeOf } from './measure';
import { yearOldRecord } from './year-old';

async function open(): Promise<void> {
  Logger.setLogLevel(LoggerLevel.ONLINE);
  // The server never replies, so that only the save itself is measured.
  setHost(new NodeHost({ network: () => new Promise(() => {}) }));
  NetworkManager.setupDefaultBaseURL('/');
  const login = {
    user: pbMsg.NsUserLogin.create({ uid: '1', token: 'bench' }),
    userData: pbMsg.NsUserData.create({ data: yearOldRecord, version: 1 }),
    activities: [],
    rankSettlements: [],
  };
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  setupFreshRules([...features, provideLoginResult(() => login)]);
}

export const measurements: Measurements = {
  'the record of a player after a year': () => ({
    value: pbMsg.UserData.encode(yearOldRecord).length / 1000,
    unit: 'kB',
  }),
  'decoding and encoding this record': async () => {
    const bytes = pbMsg.UserData.encode(yearOldRecord);
    const value = await timeOf(() => pbMsg.UserData.encode(pbMsg.UserData.decode(bytes)));
    return ms(value, 8);
  },
  'saving it on the device after a change': async () => {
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
    return ms(value, 2);
  },
};
