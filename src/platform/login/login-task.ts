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
import { stateFromReplies } from '../../protocol/state-from-replies';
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

/**
 * Result codes with which the server refuses the stored login that signed a request. The game then
 * tries the next stored login.
 */
const badLoginCodes: ReadonlySet<number> = new Set([
  EnCode.CODE_INVALID_USER,
  EnCode.CODE_INVALID_TOKEN,
  EnCode.CODE_WX_AUTH_FAIL,
]);

/**
 * Refusals that have nothing to do with the network. Another login, perhaps with another account,
 * may succeed.
 */
const loginRefusals: ReadonlySet<number> = new Set([
  ...badLoginCodes,
  EnCode.CODE_TT_AUTH_FAIL,
  EnCode.CODE_QQ_AUTH_FAIL,
]);

/** Refusals that stay the same however often the game retries, with the message for the player. */
const finalRefusals: ReadonlyMap<number, TipsType> = new Map([
  [EnCode.CODE_ACCOUNT_IS_BAN, TipsType.AccountDiabled],
  [EnCode.CODE_BAN_LOGIN, TipsType.Platform],
  [EnCode.CODE_INVALID_PB_VERSION, TipsType.pbVersionLow],
]);

const SIGN_IN = 'loading_sign_in';

/** Seconds before the first retry. Each later pause is twice as long, up to `LONGEST_PAUSE`. */
const FIRST_PAUSE = 0.2;
const LONGEST_PAUSE = 2;
/**
 * Seconds for which the game retries by itself, with at least two attempts. After that the player
 * is asked.
 */
const RETRY_PERIOD = 10;
/** Seconds after which the player is told why the login takes so long. */
const SLOW_HINT_DELAY = 4;
/**
 * Seconds that a login at the host may take before the login buttons appear. The host may be
 * waiting for the player, who can start the login again with a button.
 */
const BUTTONS_DELAY = 15;

interface Attempt {
  readonly request: NetworkRequest;
  /** The stored login that signed the request. */
  readonly credentials: Credentials | null;
  /** The player to whom the credentials belong. */
  readonly player: UserDataModel | null;
  /**
   * Whether the player has started this login with a button. If it is refused, the buttons appear
   * again.
   */
  readonly isChosen: boolean;
}

type ChosenRequest = Pick<Attempt, 'request' | 'isChosen'>;

/**
 * Logs the player in. If `run` fails, it can be called again. It then repeats the request that has
 * no reply yet.
 */
export class LoginTask {
  /**
   * The player who played last on this device. Only their area `playerData` is loaded, because the
   * tables that the rest of the record needs aren't there yet.
   */
  static userData: UserDataModel;

  /**
   * Whether the device could not store the login, so that the player may be unknown at the next
   * start.
   */
  static isStorageFull = false;

  /**
   * The request that has no reply yet. The same one is sent again, because a new request after a
   * lost reply would create a second guest.
   */
  private pending: Attempt | null = null;
  /**
   * Tokens that the server has refused since `run` was called. They stay on the device, and are
   * tried again when `run` is called again.
   */
  private readonly refused = new Set<string>();

  constructor() {
    LoginTask.userData = readPlayer();
  }

  async run(): Promise<LoginResult> {
    this.refused.clear();
    /**
     * Tip for a player whose login by a button has failed. It is shown when the buttons appear
     * again.
     */
    let buttonsTip: string | null = null;
    let failures = 0;
    let end = clock.time + RETRY_PERIOD;
    let pause = FIRST_PAUSE;
    for (;;) {
      try {
        this.pending ??= await this.prepareAttempt(buttonsTip);
        return await this.logIn(this.pending);
      } catch (error) {
        const { pending } = this;
        const code = pending?.request.refusalCode ?? 0;
        const message = pending?.request.response?.serverErrorText ?? '';
        if (code) this.pending = null;
        buttonsTip = code && pending?.isChosen ? tipForRefusal(code) : null;
        // Only an automatic login uses the stored credentials. If the server refuses a login with
        // an account, they may still be valid.
        const isByCredentials = pending?.request.cmd === EnMid.MID_NC_AUTO_LOGIN;
        if (pending?.credentials && isByCredentials && badLoginCodes.has(code)) {
          Logger.warn(
            `The server refused a stored login of player ${pending.credentials.uid}:`,
            error,
          );
          this.refused.add(pending.credentials.token);
          this.pending = await this.prepareSamePlayerAttempt(pending);
          continue;
        }
        if (code === EnCode.CODE_ACCOUNT_AUTO_BAN) {
          const prompt = findDialog(LoginBanPromptViewController);
          await (prompt?.waitOutBan(message) ?? timers.sleep(pause));
          end = clock.time + RETRY_PERIOD;
          buttonsTip = null;
          continue;
        }
        // A dialog has already told the player what the server's refusal means.
        if (stateFromReplies.tipAnswered) throw error;
        const refusal = finalRefusals.get(code);
        // A player who is about to see the login buttons again needs no dialog about the network.
        const isLasting = buttonsTip !== SIGN_IN && ++failures > 1 && clock.time >= end;
        if (refusal || isLasting) {
          if (code) showRefusalReason(refusal ?? TipsType.InternetError, message);
          throw error;
        }
        Logger.warn('The login failed, and is tried again:', error);
        showSlowNetworkHint();
        await timers.sleep(pause);
        pause = Math.min(pause * 2, LONGEST_PAUSE);
      }
    }
  }

  /**
   * Returns the first credentials on this device that the server hasn't refused. The credentials of
   * the latest login come first, and the backup copy in the device's files comes last.
   */
  private async findUntriedCredentials(): Promise<Credentials | null> {
    for (const read of [storedLogin.readAll, spareLogin.read]) {
      const all = (await read()).flatMap(credentialsOf);
      const untried = all.find(({ token }) => !this.refused.has(token));
      if (untried) return untried;
    }
    return null;
  }

  /**
   * Prepares a login with the next stored credentials. This may include a login at the host, or
   * wait until the player has chosen how to log in. `tipWithButtons` is shown only if the login
   * buttons appear.
   */
  private async prepareAttempt(tipWithButtons: string | null): Promise<Attempt> {
    const credentials = await this.findUntriedCredentials();
    setRequestCredentials(credentials);
    const player = credentials && readPlayer(credentials.uid);
    return {
      ...(await createLoginRequest(player?.playerData.userType, tipWithButtons)),
      credentials,
      player,
    };
  }

  /**
   * Repeats a refused request with the next credentials of the same player, so that a player who
   * has chosen how to log in isn't asked again for each token. Returns null if the next credentials
   * don't belong to this player.
   */
  private async prepareSamePlayerAttempt(refused: Attempt): Promise<Attempt | null> {
    const credentials = await this.findUntriedCredentials();
    if (credentials?.uid !== refused.credentials?.uid) return null;
    setRequestCredentials(credentials);
    const { cmd, rawData } = refused.request;
    return { ...refused, request: NetworkManager.session.POST(cmd, rawData), credentials };
  }

  private async logIn(attempt: Attempt): Promise<LoginResult> {
    const { request } = attempt;
    // From here on the loading screen shows the progress in place of the buttons.
    loadingScreen.hideLoginButtons();
    const notice = timers.delay(SLOW_HINT_DELAY, showSlowNetworkHint);
    await request.sendAsync().finally(() => timers.cancel(notice));
    this.pending = null;

    const response = request.response as NetworkResponse;
    const result = readLoginReply(response, userTypes.get(request.cmd));
    const { user } = result;
    // Without an id, nothing that is played from here on would ever be saved on the server.
    if (!user) throw new PromiseError('The reply to the login names no player.');
    if (await askWhetherToKeepGuest(attempt, result)) {
      this.pending = { ...attempt, request: createRequest(EnMid.MID_NC_AUTO_LOGIN) };
      return this.logIn(this.pending);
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
 * Returns whether to continue as the guest, after a login with an account. A new account takes over
 * what the guest has played, so there is nothing to choose. If the account already has a player of
 * its own, the player chooses, because the guest would be left behind.
 */
async function askWhetherToKeepGuest(
  { player }: Attempt,
  { user, userData }: LoginResult,
): Promise<boolean> {
  const isGuest = player?.playerData.userType === UserType.Guest;
  const choice = findDialog(PlayerChoiceViewController);
  if (!isGuest || player.userId === user?.uid || !choice) return false;
  const accountLevel = userData?.data?.playerData?.level || 1;
  return (await choice.ask({ guestLevel: player.level, accountLevel })) !== 'account';
}

/** Creates the login request that fits the platform and the player whom this device knows. */
async function createLoginRequest(
  known: KnownUserType,
  buttonsTip: string | null,
): Promise<ChosenRequest> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  const { ways, isChoice } = chooseLoginWays(known);
  if (isChoice) return letPlayerLogIn(known, buttonsTip);
  if (ways.includes('back')) return automaticRequest(agent.autoLoginRequest());
  try {
    const login = agent
      .login()
      .then((result) => automaticRequest(agent.serverLoginRequest(result)));
    return await raceWithLoginButtons(login, known);
  } catch (error) {
    if (error === RETRY_LOGIN) return letPlayerLogIn(known, buttonsTip);
    throw error;
  }
}

const automaticRequest = (request: NetworkRequest): ChosenRequest => ({ request, isChosen: false });

async function letPlayerLogIn(
  known: KnownUserType,
  buttonsTip: string | null = null,
): Promise<ChosenRequest> {
  const choice = loadingScreen.showLoginButtons(() => chooseLoginWays(known).ways);
  // The prompt about the previous login's ban may still be open. The ban is over, and the prompt
  // would cover the buttons.
  findDialog(LoginBanPromptViewController)?.hideView();
  if (buttonsTip) tip(buttonsTip);
  return { request: await choice, isChosen: true };
}

const tipForRefusal = (code: number): string =>
  loginRefusals.has(code) ? SIGN_IN : 'UI_login_internet_error';

/**
 * Waits for `login`. If that takes too long, the login buttons appear as well, and whichever
 * request is ready first counts. If `login` fails after that, the buttons stay.
 */
function raceWithLoginButtons(
  login: Promise<ChosenRequest>,
  known: KnownUserType,
): Promise<ChosenRequest> {
  return new Promise((resolve, reject) => {
    const notice = timers.delay(SLOW_HINT_DELAY, showSlowNetworkHint);
    let fail = reject;
    const offer = timers.delay(BUTTONS_DELAY, () => {
      fail = () => {};
      letPlayerLogIn(known).then(resolve, reject);
    });
    login
      .then(resolve, (error) => fail(error))
      .finally(() => {
        for (const timer of [notice, offer]) timers.cancel(timer);
      });
  });
}

/** Makes the player known to this device, to the server and to all services. */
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

/**
 * Returns the channels by which the player came to the game, each with its value. Damaged data is
 * only logged, because it is no reason to keep anybody out.
 */
function parseChannels(text: string): [string, string][] {
  try {
    return Object.entries(JSON.parse(text || '{}'));
  } catch (error) {
    Logger.warn("The player's channel data can't be read, and is ignored:", error);
    return [];
  }
}

function setRequestCredentials(login: Credentials | null): void {
  const { configuration } = NetworkManager.session;
  configuration.addParamerter('uid', login?.uid);
  configuration.addParamerter('token', login?.token);
}

/**
 * Loads only the identity of a player, by default of the player who logged in last. The record that
 * was saved last may belong to another player, because the app may have ended between the login and
 * the first save.
 */
const readPlayer = (uid = storedLogin.read()?.uid): UserDataModel =>
  new UserDataModel(UserModelOptions.Player, uid);

const showSlowNetworkHint = (): void => loadingScreen.showHint('loading_slow');

function showRefusalReason(kind: TipsType, message: string): void {
  const told = kind === TipsType.AccountDiabled ? message : '';
  findDialog(LoginTipsViewController)?.showView([kind, told]);
}

/**
 * Returns the controller of a dialog, or null in programs that run only the login, without the
 * screens.
 */
const findDialog = <T extends BaseController>(type: new () => T): T | null =>
  Entry.getController(type);
