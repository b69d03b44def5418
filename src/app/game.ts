import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { isMissingOnServer, newerGame } from '../core/assets/newer-game';
import { AudioManager } from '../core/audio-manager';
import type { BaseController } from '../core/base-controller';
import type { Feature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import type { IGame } from '../core/main-game';
import { isLost, retryPause } from '../engine';
import { LoginTipsViewController } from '../platform/front/login-tips-view-controller';
import { SDKManager } from '../platform/sdk-manager';
import { loginFeature } from '../player/feature';
import type { LoginResult } from '../player/login-result';
import { PlayerManager } from '../player/player-manager';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';
import { networkPort } from '../protocol/ports';
import { serverState } from '../protocol/server-state';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { roomPuzzles } from '../rooms/model/room-puzzles';
import { RoomResourceLoader } from '../rooms/model/room-resource-loader';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import { EnterGameFlow } from './enter-game-flow';
import { loadMainViews, screensOfCurrentModule } from './enter-tasks';
import { MainScene } from './loading/main-scene';
import { firstPicture } from './ports';
import { Preparation } from './prepare';
import { registerCheckers, reportFutureLevelUps, reportStep } from './report';
import { StoryViewController } from './story/story-view-controller';

/** Seconds. */
const LONGEST_PAUSE = 30;

/** Start-up asks it for every step on the way to the main screen. */
export class Game implements IGame {
  /** What the last login brought. */
  login: LoginResult | null = null;
  /** Called once, when the player sees the game instead of the loading screen. */
  onEntered: () => void = () => {};

  private readonly preparation = new Preparation();
  private readonly enterFlow = new EnterGameFlow(this);
  /** Steps of the start that have failed. */
  private failures = 0;

  readonly features: readonly Feature[];

  constructor(features: readonly Feature[]) {
    this.features = [...features, loginFeature(() => this.login)];
  }

  // ---- the steps of the start ----

  async prepare(): Promise<void> {
    this.login = await this.preparation.run();
  }

  onLoadRootViewStart(): void {
    reportStep('load_root_view');
    MainScene.showHint('loading_shelves');
    roomPuzzles.isEnabled = this.login?.versionConfig?.enableRoomPuzzle === true;
    void MainScene.showLoadingAnimationTo(6, 92);
    Entry.require(TabBarManager).chooseModule();
    if (!this.showStory) this.preloadMainScreen();
    // To decode it would only keep the player waiting.
    AudioManager.instance.beginSilence('loading');
    if (this.showStory || this.hasUnfinishedRoomPuzzle) return;
    AudioManager.instance.scheduleToPlayMusic(AudioManager.instance.getCurBGM(), 1);
  }

  rootViewController(): BaseController {
    return this.showStory ? Entry.require(StoryViewController) : screensOfCurrentModule().room;
  }

  startGameLogic(): void {
    Logger.info('Start game logic.');
    // What the start has changed by itself, before a touch could make it look like play.
    PlayerManager.synchronizeUserData();
    registerCheckers();
    reportFutureLevelUps();
    SDKManager.Analytics.setCommonParameters('invite_uid', this.login?.user?.inviteId ?? '');
    void this.enterFlow.enter();
  }

  /** A step failed: says so, and settles when the player wants to try it again, or the line is back. */
  async waitForRetry(error: unknown): Promise<void> {
    // Nobody waits any more for what a game began that is closed.
    if (Entry.instance?.game !== this) return new Promise(() => {});
    Logger.error(error);
    if (serverState.tipAnswered) return serverState.tipAnswered;
    // Before the player has begun, a newer page costs nothing.
    const isOutdated = isMissingOnServer(error) && (await newerGame.isAvailable());
    if (isOutdated || AssetBundleInfoChecker.rejectFaultyBuild(error)) {
      networkPort.restartGame();
      return new Promise(() => {});
    }
    let isWaiting = true;
    const lineBack = this.untilConnectionIsBack(error, () => isWaiting);
    const dialog = i18nManager.has('login_again') && Entry.getController(LoginTipsViewController);
    const hasAnswered = dialog && (await dialog.waitForRetry(lineBack));
    if (!hasAnswered) await firstPicture.waitForRetry(lineBack);
    isWaiting = false;
  }

  /** Never settles when it isn't the line that has failed. */
  private async untilConnectionIsBack(error: unknown, isWanted: () => boolean): Promise<void> {
    if (isLost(error)) return new Promise(() => {});
    // If the server replies and the step fails all the same, the player gets ever more time to read why.
    await retryPause(Math.min(2 ** ++this.failures, LONGEST_PAUSE));
    // Before that, the step itself begins with a small file.
    if (!NetworkManager.hasSession) return;
    const ask = () =>
      NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG).sendAsync();
    await loadWhileWanted('The server', ask, isWanted);
  }

  // ---- for others ----

  /** Until the player has seen how it all began. */
  get showStory(): boolean {
    return Entry.getManager(PlayerManager)?.userData.playerData.watchedStory === false;
  }

  get hasUnfinishedRoomPuzzle(): boolean {
    return Entry.require(TabBarManager).isInMainModule && roomPuzzles.hasUnfinishedPuzzle;
  }

  /** It follows on the root view. Whatever fails here is asked for again then. */
  private preloadMainScreen(): void {
    const { roomId } = RoomInfoProvider.currentRoom ?? {};
    if (roomId)
      RoomResourceLoader.roomLoaderWithId(roomId)
        .loadRoomBasePrefab()
        .catch(() => {});
    loadMainViews().catch(() => {});
  }
}
