import type { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { UserType } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { PipelineContext, Task } from '../../core/pipeline';
import { PromiseError } from '../../core/promise-error';
import { clock, registered, timers } from '../../engine';
import { keptLogin } from '../../player/kept-login';
import { UserDataModel, UserModelOptions } from '../../player/user-data-model';
import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { NetworkRequest } from '../../protocol/network-request';
import type { NetworkResponse } from '../../protocol/network-response';
import { serverState } from '../../protocol/server-state';
import { LoginBanPromptViewController } from '../front/login-ban-prompt-view-controller';
import { TipsType } from '../front/login-tips-view';
import { LoginTipsViewController } from '../front/login-tips-view-controller';
import { PlatformManager } from '../platform-manager';
import { loadingScreen } from '../ports';
import { LoginKey } from '../sdk-info';
import { SDKManager } from '../sdk-manager';
import { RETRY_LOGIN } from './login-agent';
import { LoginContext } from './login-keys';
import { readLoginReply } from './read-login-reply';
import { tellRole } from './tell-role';

const { EnCode, EnMid } = pbMsg;

/** The server doesn't know the player any more: they begin anew. */
const forgotten: ReadonlySet<number> = new Set([
  EnCode.CODE_INVALID_USER,
  EnCode.CODE_INVALID_TOKEN,
  EnCode.CODE_WX_AUTH_FAIL,
]);

/** Answers that stay the same however often the game asks. */
const refusals: ReadonlyMap<number, TipsType> = new Map([
  [EnCode.CODE_ACCOUNT_IS_BAN, TipsType.AccountDiabled],
  [EnCode.CODE_BAN_LOGIN, TipsType.Platform],
  [EnCode.CODE_INVALID_PB_VERSION, TipsType.pbVersionLow],
]);

/** Seconds. */
const REQUEST_TIMEOUT = 5;
const FIRST_PAUSE = 0.2;
const LONGEST_PAUSE = 2;
/** For so long the game tries by itself; then the player is asked. */
const PATIENCE = 10;

/**
 * Logs the player in and leaves in the pipeline's context what the server says. The same task may
 * run again: it begins afresh each time.
 */
@registered('LoginTask')
export class LoginTask extends Task {
  /** Who played last on this device; there before the rest of the record. */
  static userData: UserDataModel;

  /** Comes again until it is answered: a guest whose reply got lost would else be made twice. */
  private unanswered: NetworkRequest | null = null;

  constructor() {
    super('LoginTask');
    LoginTask.userData = readPlayer();
  }

  protected onExecute(): void {
    this.logIn().then(
      () => this.onExecuteComplete(true),
      (error: unknown) => this.onExecuteComplete(false, error),
    );
  }

  private async logIn(): Promise<void> {
    let end = clock.time + PATIENCE;
    for (let pause = FIRST_PAUSE; ; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
      try {
        return await this.attempt();
      } catch (error) {
        const answer = this.unanswered?.response;
        const code = answer?.errorCode ?? 0;
        if (code) this.unanswered = null;
        if (code === EnCode.CODE_ACCOUNT_AUTO_BAN) {
          const prompt = dialog(LoginBanPromptViewController);
          await (prompt?.waitUntilOver(answer?.errorMessage() ?? '') ?? timers.sleep(pause));
          end = clock.time + PATIENCE;
          continue;
        }
        // The server has told the player already.
        if (serverState.tipAnswered) throw error;
        const refusal = refusals.get(code);
        if (refusal || clock.time >= end) {
          if (code) tellWhy(refusal ?? TipsType.InternetError, answer?.errorMessage());
          throw error;
        }
        Logger.warn('The login is tried again:', error);
        if (forgotten.has(code)) forgetPlayer();
        await timers.sleep(pause);
      }
    }
  }

  private async attempt(): Promise<void> {
    const context = this.context ?? new PipelineContext();
    const { playerData } = LoginTask.userData;
    context.clear();
    context.putDataIntoEnvironment(LoginContext.LastLoginKey, playerData.lastLoginTime);
    signWith(keptLogin.read());

    this.unanswered ??= await makeRequest();
    const request = this.unanswered;
    request.timeout = REQUEST_TIMEOUT;
    await request.sendAsync();
    this.unanswered = null;

    const userType = userTypes.get(request.cmd) ?? playerData.userType;
    context.putDataIntoEnvironment(LoginContext.UserTypeKey, userType);
    readLoginReply(request.response as NetworkResponse, context);
    const login = context.retrieveDataFromEnvironment<pbMsg.NsUserLogin>(LoginContext.LoginKey);
    if (login) {
      const isNewId = login.uid !== playerData.userId;
      context.putDataIntoEnvironment(LoginContext.IsNewUserIdKey, isNewId);
      // The save that says so may not have reached the server.
      if (!isNewId && playerData.watchedStory) {
        context.putDataIntoEnvironment(LoginContext.UserWatchStoryKey, true);
      }
      welcome(login);
    }
    loadingScreen.hideLoginButtons();
    dialog(LoginTipsViewController)?.hideView();
    dialog(LoginBanPromptViewController)?.hideView();
  }
}

const userTypes: ReadonlyMap<number, UserType> = new Map([
  [EnMid.MID_NC_VISITOR_LOGIN, UserType.Guest],
  [EnMid.MID_NC_WX_AUTH_LOGIN, UserType.Wechat],
]);

/** The way in that fits the platform and whether somebody was logged in here. */
async function makeRequest(): Promise<NetworkRequest> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  const { platform } = PlatformManager.instance;
  const wasLoggedIn = keptLogin.read() !== null;
  if (platform?.enableLoginChoice(wasLoggedIn)) return loadingScreen.showLoginButtons();
  if (wasLoggedIn && platform?.enableAutoLogin()) return agent.autoLoginRequest();
  try {
    return agent.serverLoginRequest(await agent.login());
  } catch (error) {
    const offerAgain = error === RETRY_LOGIN && platform?.enableLoginRetryBtn();
    if (offerAgain) return loadingScreen.showLoginButtons();
    throw error;
  }
}

/** From now on the player is known: to this device, to the server and to all services. */
function welcome(login: pbMsg.NsUserLogin): void {
  const { playerData } = LoginTask.userData;
  playerData.updatePlayerData(login);
  signWith(login);
  loadingScreen.setUID(login.uid);

  const channels = readChannels(login.channelData);
  for (const [channel, value] of channels) {
    SDKManager.Analytics.userSetOnce(`first_${channel}`, value);
  }
  const { uid, openId, unionId, isNew } = login;
  SDKManager.setUserId(uid, { openId, unionId, channel: channels.at(-1)?.[0] });
  tellRole(playerData, isNew ? LoginKey.CreateRole : LoginKey.EnterServer);
}

/** Where the player came from, by channel. What can't be read is no reason to keep anybody out. */
function readChannels(text: string): [string, string][] {
  try {
    return Object.entries(JSON.parse(text || '{}'));
  } catch (error) {
    Logger.warn('The channels of the player are damaged:', error);
    return [];
  }
}

function signWith(login: { readonly uid: string; readonly token: string } | null): void {
  const { configuration } = NetworkManager.session;
  configuration.addParamerter('uid', login?.uid);
  configuration.addParamerter('token', login?.token);
}

function forgetPlayer(): void {
  LoginTask.userData.delete();
  LoginTask.userData = readPlayer();
}

const readPlayer = (): UserDataModel => new UserDataModel(UserModelOptions.Player);

function tellWhy(kind: TipsType, message: string | undefined): void {
  const text = kind === TipsType.AccountDiabled ? message : undefined;
  dialog(LoginTipsViewController)?.showView([kind, text]);
}

/** The dialogs are there from the first moment of the start, but not where only the login runs. */
const dialog = <T extends BaseController>(type: new () => T): T | null => Entry.getController(type);
