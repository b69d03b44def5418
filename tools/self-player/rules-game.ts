import { gameConfig } from '../../content/tables/game-config';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { breakBubble } from '../../src/board/model/board-time';
import { connectPlayer } from '../../src/board/model/connect-player';
import { dropItem } from '../../src/board/model/drag-items';
import { BoardType } from '../../src/board/model/game-board-define';
import { BornActionResult } from '../../src/board/model/item-define';
import { sellItem, unlockBox } from '../../src/board/model/operate-items';
import { itemBorn } from '../../src/board/model/use-items';
import { wareHouse } from '../../src/board/view/screens/warehouse/ware-house';
import { ClientConfigManager, gameConfigAsset } from '../../src/config/client-config-manager';
import { Entry } from '../../src/core/entry';
import '../../src/core/event-manager';

import '../../src/core/tips-manager';
import { setHost, stage, timers } from '../../src/engine';
import { keptLogin } from '../../src/player/kept-login';
import '../../src/player/on-game-start-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { playerPorts } from '../../src/player/ports';
import { pbMsg, pbVersion } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkManager } from '../../src/protocol/network-manager';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { buyRefill, refillPrice } from '../../src/store/energy/energy-refill';
import { claimItem } from '../../src/tasks/claim-item';
import { TaskManager } from '../../src/tasks/task-manager';
import { dispatch, type Move, type MoveTable } from './moves';
import { AppHost, type Phone } from './phone';
import type { PlayedGame } from './played-game';

const { EnMid } = pbMsg;

const managers = [
  ...['EventManager', 'TickManager', 'TipsManager', 'PlayerManager', 'TaskManager'],
  'OnGameStartManager',
];
const controllers = ['BoardTimeController', 'ThemeController'];

const CORNER = { x: 0, y: 0 };

const board = (): BoardData => BoardController.boardDatas.get(BoardType.MAIN) as BoardData;

/** The rules of the whole game with its record and its server, and no screen: hours in seconds. */
export class RulesGame implements PlayedGame {
  readonly frame = Number.POSITIVE_INFINITY;
  private host: AppHost | null = null;

  constructor(private readonly phone: Phone) {}

  get isDead(): boolean {
    return this.host?.isDead ?? true;
  }
  get isWaiting(): boolean {
    return this.host?.isBusy ?? false;
  }

  async open(): Promise<void> {
    this.kill();
    this.host = new AppHost(this.phone, { width: 1, height: 1 });
    setHost(this.host);
    await logIn();
    if (this.isDead) return;
    gameConfigAsset.read = async () => tables;
    await ClientConfigManager.loadBytes();
    connectPlayer();
    const entry = stage.root.addComponent(Entry);
    for (const name of managers) entry.createManager(name);
    for (const name of controllers) entry.createController(name);
    entry.startAll();
    TaskManager.instance.getNextTasks(BoardType.MAIN);
  }

  kill(): void {
    this.host?.kill();
    Entry.instance?.destroy();
  }

  sleep(): void {
    this.host?.events.emit('hide');
  }
  wake(): void {
    this.host?.events.emit('show');
  }

  async ready(): Promise<void> {}

  async perform(move: Move): Promise<boolean> {
    dispatch(acts, move);
    TaskManager.instance.refreshTasks(BoardType.MAIN);
    return true;
  }
}

const tables = pbMsg.ClientConfig.encode(gameConfig);

const acts: MoveTable<void> = {
  tap({ grid }) {
    const { itemId } = grid.item ?? {};
    const { actionResult } = itemBorn(board(), grid);
    if (actionResult !== BornActionResult.Success) {
      throw new Error(`A tap on ${itemId} gave ${BornActionResult[actionResult]}.`);
    }
  },
  drag: ({ grid, to }) => void dropItem(board(), grid, to),
  openBox: ({ grid }) => void unlockBox(board(), grid),
  sell: ({ grid }) => void sellItem(board(), grid),
  store: ({ grid }) => void wareHouse.store(grid),
  takeBack: ({ slot }) => void wareHouse.takeBack(board(), [slot], CORNER),
  claim: ({ itemId }) => void claimItem(BoardType.MAIN, itemId, CORNER),
  freeBubble: ({ bubble }) => breakBubble(board(), bubble, bubble.item.itemId),
  deliver({ task }) {
    if (!TaskManager.instance.deliver(task, BoardType.MAIN, CORNER)) {
      throw new Error(`Order ${task.taskId} could not be delivered.`);
    }
  },
  build({ objectId }) {
    RoomInfoProvider.mainRoom.unlockRoomObject(objectId);
  },
  refill() {
    buyRefill(refillPrice());
  },
  nextRoom() {
    const { mainRoom, sceneData } = RoomInfoProvider;
    if (mainRoom.nextRoom) sceneData.gotoScene(mainRoom.nextRoom.id);
    PlayerManager.sync();
  },
};

/** As the start of the game does it, and again until the server answers. */
async function logIn(): Promise<void> {
  NetworkManager.setupDefaultBaseURL(DefaultBaseURL);
  NetworkManager.registerInterpolators();
  const { session } = NetworkManager;
  const known = keptLogin.read();
  const parameters = { vPb: pbVersion, uid: known?.uid, token: known?.token };
  for (const [key, value] of Object.entries(parameters)) {
    session.configuration.addParamerter(key, value);
  }
  const request = session.POST(known ? EnMid.MID_NC_AUTO_LOGIN : EnMid.MID_NC_VISITOR_LOGIN);
  while (!(await request.sendAsync().catch(() => null))) await timers.sleep(1);
  const context = playerPorts.loginContext;
  const part = (type: typeof pbMsg.NsUserLogin | typeof pbMsg.NsUserData) =>
    request.response?.takeResponsePart(type as typeof pbMsg.NsUserLogin)?.content;
  context.putDataIntoEnvironment('Login', part(pbMsg.NsUserLogin));
  context.putDataIntoEnvironment('UserData', part(pbMsg.NsUserData));
}
