import { gameConfig } from '../../content/tables/game-config';
import { features } from '../../src/app/features';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { BaseController } from '../../src/core/base-controller';
import type { Feature } from '../../src/core/define-feature';
import { startRules } from '../../src/core/start-rules';
import { setHost, timers } from '../../src/engine';
import { loginReplied } from '../../src/platform/ports';
import { SDKManager } from '../../src/platform/sdk-manager';
import { loginFeature } from '../../src/player/feature';
import { readLoginReply } from '../../src/player/login-result';
import { credentialsOf, storedLogin } from '../../src/player/stored-login';
import { pbMsg, pbVersion } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkManager } from '../../src/protocol/network-manager';
import type { NetworkResponse } from '../../src/protocol/network-response';
import { endGame } from '../../tests/game/end-game';
import type { Driver } from './driver';
import type { Move } from './feature';
import { willingPlayer } from './paying';
import { AppHost } from './phone';
import type { Session } from './session';

const { EnMid } = pbMsg;

/** The rules of the whole game with its record and its server, and no screen: hours in seconds. */
export class RulesDriver implements Driver {
  readonly frame = Number.POSITIVE_INFINITY;
  private host: AppHost | null = null;
  private hasTables = false;

  constructor(private readonly session: Session) {}

  get isDead(): boolean {
    return this.host?.isDead ?? true;
  }
  get isBusy(): boolean {
    return this.host?.isBusy ?? false;
  }

  async open(): Promise<void> {
    await this.kill();
    this.host = new AppHost(this.session.phone, { width: 1, height: 1 });
    setHost(this.host);
    SDKManager.setup();
    const reply = await logIn();
    if (this.isDead) return;
    // No rule changes a table, and to read them takes longer than all the rest of a start.
    if (!this.hasTables) ClientConfigManager.loadBytes(tables);
    this.hasTables = true;
    startRules([...features, willingPlayer, ...loggedInBy(reply)], reply.serverTime).startAll();
    BoardController.enterBoard(BoardType.MAIN);
  }

  kill(): Promise<void> {
    this.host?.kill();
    return endGame();
  }

  hide(): void {
    this.host?.events.emit('hide');
  }
  show(): void {
    this.host?.events.emit('show');
  }

  async ready(): Promise<void> {}

  async approach(): Promise<boolean> {
    return false;
  }

  async perform(move: Move): Promise<boolean> {
    await move.byRules();
    return true;
  }
}

const tables = pbMsg.ClientConfig.encode(gameConfig);

/** As the start of the game does it, and again until the server replies. */
async function logIn(): Promise<NetworkResponse> {
  NetworkManager.setupDefaultBaseURL(DefaultBaseURL);
  NetworkManager.registerInterpolators();
  const { session } = NetworkManager;
  // With the first one also a server that was restored lets the player in.
  const [known] = storedLogin.readAll().flatMap(credentialsOf);
  const parameters = { vPb: pbVersion, uid: known?.uid, token: known?.token };
  for (const [key, value] of Object.entries(parameters)) {
    session.configuration.addParamerter(key, value);
  }
  const request = session.POST(known ? EnMid.MID_NC_AUTO_LOGIN : EnMid.MID_NC_VISITOR_LOGIN);
  while (!(await request.sendAsync().catch(() => null))) await timers.sleep(1);
  return request.response as NetworkResponse;
}

/** They stand last in the list, so that every feature is listening when the reply is handed out. */
function loggedInBy(reply: NetworkResponse): Feature[] {
  const login = readLoginReply(reply);
  class LoginReader extends BaseController {
    protected override onInit(): void {
      loginReplied.emit(reply);
    }
  }
  return [loginFeature(() => login), { front: [LoginReader] }];
}
