import { ClientConfigManager } from '../config/client-config-manager';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { i18nManager, Language } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import { PromiseError } from '../core/promise-error';
import { TimeRecorder } from '../core/time-recorder';
import { timers } from '../engine';
import { AntiAddictionFlow } from '../platform/anti-addiction-flow';
import { LoginNoticeViewController } from '../platform/front/login-notice-view-controller';
import { LoginTipsViewController } from '../platform/front/login-tips-view-controller';
import { PrivacyViewController } from '../platform/front/privacy-view-controller';
import { LoginTask } from '../platform/login/login-task';
import { PlatformManager } from '../platform/platform-manager';
import { SDKManager } from '../platform/sdk-manager';
import { ServerConfigManager } from '../platform/server-config-manager';
import type { LoginResult } from '../player/login-result';
import { storedLogin } from '../player/stored-login';
import { pbMsg } from '../protocol/messages';
import { NetworkError } from '../protocol/network-defines';
import { NetworkManager } from '../protocol/network-manager';
import { ViewManager } from '../ui';
import { preloadCodeOfMainScreen } from './enter-tasks';
import { MainScene } from './loading/main-scene';
import { configureNetworkParams } from './network-parameters';
import { reportLoadingScreen, reportStep } from './report';

const TABLES = 'gameassets/config/game_config';
/**
 * Seconds that the server has to send its changes to the tables. After that, the game uses the
 * tables that it ships with.
 */
const CONFIG_TIMEOUT = 5;
const FONTS = ['gameassets/fonts/lane-round', 'gameassets/fonts/lane-text'];
/**
 * Seconds until the game stops waiting for its fonts and continues with the system's font
 * (FONT_TIMEOUT), and seconds until the first retry of a font that has failed to load
 * (FONT_RETRY_PAUSE).
 */
const FONT_TIMEOUT = 10;
const FONT_RETRY_PAUSE = 2;

/**
 * Prepares everything that the game needs, and logs the player in. All files start to load at the
 * beginning, while the steps run one after the other. It can run again after a failure.
 */
export class Preparation {
  private loginTask: LoginTask | null = null;
  private fonts: Promise<unknown> | null = null;

  async run(): Promise<LoginResult> {
    Logger.info('Game prepare.');
    SDKManager.setup();
    configureNetworkParams();
    if (!this.loginTask) {
      reportLoadingScreen();
      void MainScene.replaceHostStartPicture();
    }
    const loginTask = this.loginTask ?? new LoginTask();
    this.loginTask = loginTask;
    MainScene.showProgress(23);
    void MainScene.showLoadingAnimationTo(6, 50);

    this.fonts ??= Promise.all(FONTS.map((path) => loadFont(path)));
    const { fonts } = this;
    const texts = ignoreEarlyFailure(loadTexts());
    const tables = ignoreEarlyFailure(loadTables());

    const { platform } = PlatformManager.instance;
    const isReviewed = platform.enableReview();
    await timed('Request Server Config', () => ServerConfigManager.requestServerConfig(isReviewed));
    reportStep('agree_privacy');
    // Some hosts show terms that are part of the game's texts, so these must have loaded.
    if (platform.customPrivacyConfig()) await texts;
    const privacy = Entry.require(PrivacyViewController);
    await timed('Try Agree Privacy', () => privacy.waitForNext());
    reportStep('load_config');
    await timed('Load Config', () => tables);
    reportStep('load_i18n');
    await timed('Load i18n', () => texts);
    MainScene.showHint('loading_sweep');
    preloadLoginDialog();
    reportStep('user_login');
    const replied = PromiseError.withContext('Game network prepare failed.', logIn(loginTask));
    if (storedLogin.read()) preloadCodeOfMainScreen();
    const login = await timed('Prepare WF', () => replied);
    MainScene.showHint('loading_doors');
    await timed('Real Name', checkRealName);
    await timed('Load fonts', () => timers.withTimeout(FONT_TIMEOUT, fonts));
    return login;
  }
}

/**
 * Logs the player in. The server's changes to the tables load at the same time. They needn't wait
 * for the login, because they are the same for all players.
 */
async function logIn(task: LoginTask): Promise<LoginResult> {
  const changes = ignoreEarlyFailure(loadTableChanges());
  const login = await task.run();
  const notices = Entry.require(LoginNoticeViewController);
  await notices.tryShowLoginNoticeView();
  await notices.turnAwayIfGameIsClosed();
  const tables = await changes.catch(retryTableChanges).catch((error) => {
    Logger.info('Load config failed.', error);
  });
  if (tables) ClientConfigManager.override(tables);
  return login;
}

async function loadTableChanges(): Promise<pbMsg.NsGameConfig | null> {
  const request = NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_CONFIG);
  request.timeout = CONFIG_TIMEOUT;
  const { response } = await request.sendAsync();
  const part = response?.takeResponsePart(pbMsg.NsGameConfig);
  return part?.isSuccess ? part.content : null;
}

/**
 * Requests the table changes again after a failure. This may work now, because the player has
 * logged in since. After a timeout there is no second request: on a slow network, it would take
 * just as long.
 */
function retryTableChanges(error: unknown): Promise<pbMsg.NsGameConfig | null> {
  return error === NetworkError.Timeout ? Promise.reject(error) : loadTableChanges();
}

/**
 * Checks the player's real name, as the law requires. A player who fails the check logs in again,
 * with the button that appears after every failure of the start.
 */
function checkRealName(): Promise<void> {
  const { userId, isNew } = LoginTask.userData.playerData;
  return AntiAddictionFlow.start(userId, isNew);
}

/**
 * Keeps trying until the font has loaded. Texts change to the font as soon as it arrives, and
 * nobody has to wait for a font that has failed.
 */
async function loadFont(path: string, pause = FONT_RETRY_PAUSE): Promise<void> {
  try {
    await AssetsManager.instance.loadFontAsync(path);
  } catch (error) {
    Logger.error(`The font "${path}" did not load and is tried again in ${pause} seconds:`, error);
    timers.delay(pause, () => void loadFont(path, 2 * pause));
  }
}

async function loadTables(): Promise<void> {
  ClientConfigManager.loadBytes(await AssetsManager.instance.loadBytesAsync(TABLES));
  AssetsManager.instance.releaseAsset(TABLES, 'bytes');
}

function loadTexts(): Promise<void> {
  return i18nManager.setupLanguage(Language.zh, async (path) => {
    const table = await AssetsManager.instance.loadJsonAsync(path);
    AssetsManager.instance.releaseAsset(path, 'json');
    return table;
  });
}

/**
 * Loads the dialog that reports a lost network. This happens early, because the dialog can't be
 * loaded any more once the network is lost.
 */
function preloadLoginDialog(): void {
  const tips = Entry.require(LoginTipsViewController);
  Entry.require(ViewManager)
    .preloadViewController(tips)
    .catch((error) => Logger.warn('The login dialog could not be preloaded:', error));
}

const timed = <T>(label: string, step: () => Promise<T>): Promise<T> =>
  TimeRecorder.promiseTaken(step, label);

/**
 * Keeps an error from counting as unhandled if it happens before the result is awaited. The error
 * is then handled where the result is awaited.
 */
function ignoreEarlyFailure<T>(work: Promise<T>): Promise<T> {
  work.catch(() => {});
  return work;
}
