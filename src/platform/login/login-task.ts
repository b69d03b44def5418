import type { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { UserType } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { PromiseError } from '../../core/promise-error';
import { tip } from '../../core/tips-manager';
import { clock, timers } from '../../engine';
import { type LoginResult, readLoginReply } from '../../player/login-result';
import { type Credentials, credentialsOf, storedLogin } from '../../player/stored-login';
import { UserDataModel, UserModelOptions } from '../../player/user-data-model';
import { createRequest } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { NetworkRequest } from '../../protocol/network-request';
import type { NetworkResponse } from '../../protocol/network-response';
import { serverState } from '../../protocol/server-state';
import { LoginBanPromptViewController } from '../front/login-ban-prompt-view-controller';
import { TipsType } from '../front/login-tips-view';
import { LoginTipsViewController } from '../front/login-tips-view-controller';
import { PlayerChoiceViewController } from '../front/player-choice-view-controller';
import { loadingScreen, loginReplied } from '../ports';
import { LoginKey } from '../sdk-info';
import { SDKManager } from '../sdk-manager';
import { RETRY_LOGIN } from './login-agent';
import { reportRoleInfo } from './report-role-info';
import { spareLogin } from './spare-login';
import { chooseLoginWays, type KnownUserType } from './ways-in';

const { EnCode, EnMid } = pbMsg;

/** The server doesn't take the login that the request was signed with: the next one is tried. */
const badLoginCodes: ReadonlySet<number> = new Set([
  EnCode.CODE_INVALID_USER,
  EnCode.CODE_INVALID_TOKEN,
  EnCode.CODE_WX_AUTH_FAIL,
]);

/** The line is not to blame: another login, perhaps by another account, may do better. */
const loginRefusals: ReadonlySet<number> = new Set([
  ...badLoginCodes,
  EnCode.CODE_TT_AUTH_FAIL,
  EnCode.CODE_QQ_AUTH_FAIL,
]);

/** Refusals that stay the same however often the game retries. */
const finalRefusals: ReadonlyMap<number, TipsType> = new Map([
  [EnCode.CODE_ACCOUNT_IS_BAN, TipsType.AccountDiabled],
  [EnCode.CODE_BAN_LOGIN, TipsType.Platform],
  [EnCode.CODE_INVALID_PB_VERSION, TipsType.pbVersionLow],
]);

const SIGN_IN = 'loading_sign_in';

/** Seconds. */
const FIRST_PAUSE = 0.2;
const LONGEST_PAUSE = 2;
/** For so long the game tries by itself, at least twice; then the player is asked. */
const RETRY_PERIOD = 10;
/** After these the player is told why it takes so long. */
const SLOW_HINT_DELAY = 4;
/** After these a login at the host, which may be waiting for the player, can be begun anew by a button. */
const BUTTONS_DELAY = 15;

interface Attempt {
  readonly request: NetworkRequest;
  /** They have signed it. */
  readonly credentials: Credentials | null;
  /** Whose they are. */
  readonly player: UserDataModel | null;
  /** The player has begun it by a button. When it is refused, the buttons come back. */
  readonly isChosen: boolean;
}

type ChosenRequest = Pick<Attempt, 'request' | 'isChosen'>;

/** Logs the player in. It may run again, and then goes on with the request that has no reply yet. */
export class LoginTask {
  /** Who played last on this device; there before the rest of the record. */
  static userData: UserDataModel;

  /** The device did not take the login, so the player may be unknown at the next start. */
  static isStorageFull = false;

  /** Is sent again until a reply comes: a guest whose reply got lost would else be made twice. */
  private pending: Attempt | null = null;
  /** Tokens that the server has refused in this run. They stay on the device for other runs. */
  private readonly refused = new Set<string>();

  constructor() {
    LoginTask.userData = readPlayer();
  }

  async run(): Promise<LoginResult> {
    this.refused.clear();
    /** For a player whose tap on a login button led to nothing; told when the buttons come back. */
    let advice: string | null = null;
    let failures = 0;
    let end = clock.time + RETRY_PERIOD;
    let pause = FIRST_PAUSE;
    for (;;) {
      try {
        this.pending ??= await this.prepareAttempt(advice);
        return await this.send(this.pending);
      } catch (error) {
        const { pending } = this;
        const code = pending?.request.refusalCode ?? 0;
        const message = pending?.request.response?.serverText ?? '';
        if (code) this.pending = null;
        advice = code && pending?.isChosen ? adviceForRefusal(code) : null;
        // Where an account was to prove who plays, the refusal says nothing about them.
        const isByCredentials = pending?.request.cmd === EnMid.MID_NC_AUTO_LOGIN;
        if (pending?.credentials && isByCredentials && badLoginCodes.has(code)) {
          Logger.warn(`The login of ${pending.credentials.uid} is refused:`, error);
          this.refused.add(pending.credentials.token);
          this.pending = await this.withNextCredentials(pending);
          continue;
        }
        if (code === EnCode.CODE_ACCOUNT_AUTO_BAN) {
          const prompt = findDialog(LoginBanPromptViewController);
          await (prompt?.waitForBanEnd(message) ?? timers.sleep(pause));
          end = clock.time + RETRY_PERIOD;
          advice = null;
          continue;
        }
        // The server has told the player already.
        if (serverState.tipAnswered) throw error;
        const refusal = finalRefusals.get(code);
        // Who is asked to log in needs no dialog that speaks of the network.
        const isLasting = advice !== SIGN_IN && ++failures > 1 && clock.time >= end;
        if (refusal || isLasting) {
          if (code) showRefusalReason(refusal ?? TipsType.InternetError, message);
          throw error;
        }
        Logger.warn('Retrying the login:', error);
        showSlowNetworkHint();
        await timers.sleep(pause);
        pause = Math.min(pause * 2, LONGEST_PAUSE);
      }
    }
  }

  /** The best on this device that have not been refused. */
  private async nextCredentials(): Promise<Credentials | null> {
    for (const read of [storedLogin.readAll, spareLogin.read]) {
      const all = (await read()).flatMap(credentialsOf);
      const untried = all.find(({ token }) => !this.refused.has(token));
      if (untried) return untried;
    }
    return null;
  }

  private async prepareAttempt(advice: string | null): Promise<Attempt> {
    const credentials = await this.nextCredentials();
    setRequestCredentials(credentials);
    const player = credentials && readPlayer(credentials.uid);
    return {
      ...(await chooseLoginRequest(player?.playerData.userType, advice)),
      credentials,
      player,
    };
  }

  /** Who has chosen how to log in is not asked again for each token of the same player. */
  private async withNextCredentials(refused: Attempt): Promise<Attempt | null> {
    const credentials = await this.nextCredentials();
    if (credentials?.uid !== refused.credentials?.uid) return null;
    setRequestCredentials(credentials);
    const { cmd, rawData } = refused.request;
    return { ...refused, request: NetworkManager.session.POST(cmd, rawData), credentials };
  }

  private async send(attempt: Attempt): Promise<LoginResult> {
    const { request } = attempt;
    // The player has chosen, and sees from now on how the game gets on.
    loadingScreen.hideLoginButtons();
    const notice = timers.delay(SLOW_HINT_DELAY, showSlowNetworkHint);
    await request.sendAsync().finally(() => timers.cancel(notice));
    this.pending = null;

    const response = request.response as NetworkResponse;
    const result = readLoginReply(response, userTypes.get(request.cmd));
    const { user } = result;
    // Whoever played on from here would never be saved on the server.
    if (!user) throw new PromiseError('The reply to the login names no player.');
    if (await shouldKeepGuest(attempt, result)) {
      this.pending = { ...attempt, request: createRequest(EnMid.MID_NC_AUTO_LOGIN) };
      return this.send(this.pending);
    }
    LoginTask.userData = readPlayer(user.uid);
    LoginTask.isStorageFull = !storedLogin.store(user);
    if (LoginTask.isStorageFull) await spareLogin.store(user);
    applyLogin(user);
    loginReplied.emit(response);
    findDialog(LoginTipsViewController)?.hideView();
    findDialog(LoginBanPromptViewController)?.hideView();
    return result;
  }
}

const userTypes: ReadonlyMap<number, UserType> = new Map([
  [EnMid.MID_NC_VISITOR_LOGIN, UserType.Guest],
  [EnMid.MID_NC_APPLE_AUTH_LOGIN, UserType.Guest],
  [EnMid.MID_NC_WX_AUTH_LOGIN, UserType.Wechat],
]);

/**
 * An account that is new takes over what the guest has played. One that has a player of its own would leave the
 * guest behind: the player decides.
 */
async function shouldKeepGuest(
  { player }: Attempt,
  { user, userData }: LoginResult,
): Promise<boolean> {
  const isGuest = player?.playerData.userType === UserType.Guest;
  const choice = findDialog(PlayerChoiceViewController);
  if (!isGuest || player.userId === user?.uid || !choice) return false;
  const accountLevel = userData?.data?.playerData?.level || 1;
  return (await choice.ask({ guestLevel: player.level, accountLevel })) !== 'account';
}

/** The login that fits the platform and whom the device can bring back. */
async function chooseLoginRequest(
  known: KnownUserType,
  advice: string | null,
): Promise<ChosenRequest> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  const { ways, isChoice } = chooseLoginWays(known);
  if (isChoice) return letPlayerChooseLogin(known, advice);
  if (ways.includes('back')) return automaticRequest(agent.autoLoginRequest());
  try {
    const login = agent
      .login()
      .then((result) => automaticRequest(agent.serverLoginRequest(result)));
    return await raceWithLoginButtons(login, known);
  } catch (error) {
    if (error === RETRY_LOGIN) return letPlayerChooseLogin(known, advice);
    throw error;
  }
}

const automaticRequest = (request: NetworkRequest): ChosenRequest => ({ request, isChosen: false });

async function letPlayerChooseLogin(
  known: KnownUserType,
  advice: string | null = null,
): Promise<ChosenRequest> {
  const choice = loadingScreen.showLoginButtons(() => chooseLoginWays(known).ways);
  // The ban of the last login is over, and its prompt would cover the buttons.
  findDialog(LoginBanPromptViewController)?.hideView();
  if (advice) tip(advice);
  return { request: await choice, isChosen: true };
}

const adviceForRefusal = (code: number): string =>
  loginRefusals.has(code) ? SIGN_IN : 'UI_login_internet_error';

/** Whichever comes first. A login that fails while the buttons are there leaves them to the player. */
function raceWithLoginButtons(
  login: Promise<ChosenRequest>,
  known: KnownUserType,
): Promise<ChosenRequest> {
  return new Promise((resolve, reject) => {
    const notice = timers.delay(SLOW_HINT_DELAY, showSlowNetworkHint);
    let fail = reject;
    const offer = timers.delay(BUTTONS_DELAY, () => {
      fail = () => {};
      letPlayerChooseLogin(known).then(resolve, reject);
    });
    login
      .then(resolve, (error) => fail(error))
      .finally(() => {
        for (const timer of [notice, offer]) timers.cancel(timer);
      });
  });
}

/** From now on the player is known: to this device, to the server and to all services. */
function applyLogin(login: pbMsg.NsUserLogin): void {
  const { playerData } = LoginTask.userData;
  playerData.updatePlayerData(login);
  setRequestCredentials(login);
  loadingScreen.setUID(login.uid);

  const channels = parseChannels(login.channelData);
  for (const [channel, value] of channels) {
    SDKManager.Analytics.userSetOnce(`first_${channel}`, value);
  }
  const { uid, openId, unionId, isNew } = login;
  SDKManager.setUserId(uid, { openId, unionId, channel: channels.at(-1)?.[0] });
  reportRoleInfo(playerData, isNew ? LoginKey.CreateRole : LoginKey.EnterServer);
}

/** Where the player came from, by channel. What can't be read is no reason to keep anybody out. */
function parseChannels(text: string): [string, string][] {
  try {
    return Object.entries(JSON.parse(text || '{}'));
  } catch (error) {
    Logger.warn('The channels of the player are damaged:', error);
    return [];
  }
}

function setRequestCredentials(login: Credentials | null): void {
  const { configuration } = NetworkManager.session;
  configuration.addParamerter('uid', login?.uid);
  configuration.addParamerter('token', login?.token);
}

/** The app may have ended between the login of another player and the first save. */
const readPlayer = (uid = storedLogin.read()?.uid): UserDataModel =>
  new UserDataModel(UserModelOptions.Player, uid);

const showSlowNetworkHint = (): void => loadingScreen.showHint('loading_slow');

function showRefusalReason(kind: TipsType, message: string): void {
  const told = kind === TipsType.AccountDiabled ? message : '';
  findDialog(LoginTipsViewController)?.showView([kind, told]);
}

/** The dialogs are there from the first moment of the start, but not where only the login runs. */
const findDialog = <T extends BaseController>(type: new () => T): T | null =>
  Entry.getController(type);
