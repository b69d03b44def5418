import { AssetsManager } from '../core/assets/assets-manager';
import { AudioManager } from '../core/audio-manager';
import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import { type IGame, main } from '../core/main-game';
import type { PipelineContext } from '../core/pipeline';
import { classNamed } from '../engine';
import { LoginTipsViewController } from '../platform/front/login-tips-view-controller';
import { BalanceData, LoginContext } from '../platform/login/login-keys';
import { SDKManager } from '../platform/sdk-manager';
import { playerPorts } from '../player/ports';
import type { pbMsg } from '../protocol/messages';
import { networkPort } from '../protocol/ports';
import { LoadMergeAtlasTask, LoadViewTask } from './enter-tasks';
import { MainScene } from './loading/main-scene';
import {
  controllerNames,
  customManagerNames,
  frontControllerNames,
  viewControllerNames,
} from './names';
import { features, firstPicture } from './ports';
import { Preparation } from './prepare';
import { registerCheckers, reportLevels, reportStep } from './report';
import { WayIn } from './way-in';
import { connectPorts } from './wiring';

const RETRIES_UNTIL_RESTART = 3;

/** The class that start-up creates first, and asks for every further step. */
@main('Game')
export class Game implements IGame {
  /** What the last login brought. */
  loginRspContext: PipelineContext | null = null;
  /** Called once, when the player sees the game instead of the loading screen. */
  onEntered: () => void = () => {};

  private readonly preparation = new Preparation();
  private readonly wayIn = new WayIn(this);
  private isConnected = false;
  private retries = 0;

  // ---- what start-up creates ----

  frontControllerNames(): readonly string[] {
    return frontControllerNames;
  }
  customManagerNames(): readonly string[] {
    return built(customManagerNames);
  }
  controllerNames(): readonly string[] {
    return built(controllerNames);
  }
  viewControllerNames(): readonly string[] {
    return built(viewControllerNames);
  }

  // ---- the steps of the start ----

  /** Pictures and tests give their host a safe area instead. */
  simulateSafeArea(): void {}

  async prepare(): Promise<void> {
    if (!this.isConnected) connectPorts(this);
    this.isConnected = true;
    const context = await this.preparation.run();
    this.loginRspContext = context;
    playerPorts.loginContext = context;
  }

  onLoadRootViewStart(): void {
    reportStep('load_root_view');
    MainScene.tell('loading_shelves');
    const versions = this.fromLogin<pbMsg.NsGameVersionConfig>(LoginContext.VersionConfigKey);
    features.enableRoomPuzzle(versions?.enableRoomPuzzle === true);
    for (const ranking of Object.values(BalanceData)) {
      const records = this.fromLogin<pbMsg.ActivityRankSettleRecord[]>(ranking);
      if (records) features.takeRankBalance(ranking, records);
    }
    void MainScene.showLoadingAnimationTo(6, 92);
    features.chooseModule();
    if (!this.showStory) this.preloadMainScreen();
    if (this.showStory || features.hasUnfinishedPuzzle()) return;
    const music = features.cupMusic() || AudioManager.instance.getCurBGM();
    AudioManager.instance.scheduleToPlayMusic(music, 1);
  }

  rootViewController(): string {
    if (this.showStory) return 'StoryViewController';
    return features.isInMainModule() ? 'RoomViewController' : 'CupRoomViewController';
  }

  startGameLogic(): void {
    Logger.info('Start game logic.');
    registerCheckers();
    reportLevels();
    void AssetsManager.instance.deleteObsoleteBundleCachesSoftly();
    SDKManager.Analytics.setCommonParameters('invite_uid', this.login?.inviteId ?? '');
    void this.wayIn.enter();
  }

  /** A step failed: says so, and settles when the player wants to try it again. */
  async waitForRetry(error: unknown): Promise<void> {
    // Nobody waits any more for what a game began that is closed.
    if (Entry.instance?.game !== this) return new Promise(() => {});
    Logger.error(error);
    if (networkPort.tipAnswered) return networkPort.tipAnswered;
    const dialog = i18nManager.has('login_again') && Entry.getController(LoginTipsViewController);
    await (dialog ? dialog.waitForRetry() : firstPicture.waitForRetry());
    // A page that stayed open while the server got new content asks for files that are gone.
    if (++this.retries % RETRIES_UNTIL_RESTART === 0) networkPort.restartGame();
  }

  // ---- for others ----

  get login(): pbMsg.NsUserLogin | undefined {
    return this.fromLogin(LoginContext.LoginKey);
  }

  /** Until the player has seen how it all began. */
  get showStory(): boolean {
    return this.loginRspContext !== null && !this.fromLogin(LoginContext.UserWatchStoryKey);
  }

  afterShowViews(): void {
    this.wayIn.afterShowViews();
  }

  afterRookieGuideEnd(): void {
    SDKManager.Pay.warmUp();
  }

  /** It follows on the root view. Whatever fails here is asked for again then. */
  private preloadMainScreen(): void {
    features.preloadRoom().catch(() => {});
    for (const task of [new LoadViewTask(), new LoadMergeAtlasTask()]) task.run(() => {});
  }

  private fromLogin<T>(key: string): T | undefined {
    return this.loginRspContext?.retrieveDataFromEnvironment<T>(key);
  }
}

/** Leaves out what isn't built yet, in one line of the log. */
function built(names: readonly string[]): readonly string[] {
  const present = names.filter((name) => classNamed(name));
  const missing = names.length - present.length;
  if (missing > 0) Logger.debug(`${missing} of ${names.length} features are not built yet.`);
  return present;
}
