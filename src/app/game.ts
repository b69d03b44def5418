import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { isMissingOnServer, newerGame } from '../core/assets/newer-game';
import { AudioManager } from '../core/audio-manager';
import type { BaseController } from '../core/base-controller';
import type { Feature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import type { IGame } from '../core/main-game';
import { isPermanentFailure, waitBeforeRetry } from '../engine';
import { LoginTipsViewController } from '../platform/front/login-tips-view-controller';
import { SDKManager } from '../platform/sdk-manager';
import { provideLoginResult } from '../player/feature';
import type { LoginResult } from '../player/login-result';
import { PlayerManager } from '../player/player-manager';
import { pbMsg } from '../protocol/messages';
import { NetworkManager } from '../protocol/network-manager';
import { gameControl } from '../protocol/ports';
import { stateFromReplies } from '../protocol/state-from-replies';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { roomPuzzles } from '../rooms/model/room-puzzles';
import { RoomResourceLoader } from '../rooms/model/room-resource-loader';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import { EnterGameFlow } from './enter-game-flow';
import { loadFirstScreens, screensOfCurrentModule } from './enter-tasks';
import { MainScene } from './loading/main-scene';
import { hostStartPicture } from './ports';
import { Preparation } from './prepare';
import { registerCheckers, reportFutureLevelUps, reportStep } from './report';
import { StoryViewController } from './story/story-view-controller';

/** Longest pause before an automatic retry, in seconds. */
const LONGEST_PAUSE = 30;

/** Carries out the start, from the empty page to the main screen. `startUp` calls its steps. */
export class Game implements IGame {
  login: LoginResult | null = null;
  /** Called once, when the player sees the game instead of the loading screen. */
  onEntered: () => void = () => {};

  private readonly preparation = new Preparation();
  private readonly enterFlow = new EnterGameFlow(this);
  /** Number of steps of the start that have failed. */
  private failures = 0;

  readonly features: readonly Feature[];

  constructor(features: readonly Feature[]) {
    this.features = [...features, provideLoginResult(() => this.login)];
  }

  // ---- the steps of the start ----

  /** Loads what the game needs, and logs the player in. */
  async prepare(): Promise<void> {
    this.login = await this.preparation.run();
  }

  /** Chooses the module, and starts to load the main screen while the root view loads. */
  onLoadRootViewStart(): void {
    reportStep('load_root_view');
    MainScene.showHint('loading_shelves');
    roomPuzzles.isEnabled = this.login?.versionConfig?.enableRoomPuzzle === true;
    void MainScene.showLoadingAnimationTo(6, 92);
    Entry.require(TabBarManager).chooseModule();
    if (!this.showStory) this.preloadMainScreen();
    // The music doesn't play yet, because decoding it would make the player wait longer for the
    // game.
    AudioManager.instance.beginSilence('loading');
    if (this.showStory || this.hasUnfinishedRoomPuzzle) return;
    AudioManager.instance.scheduleToPlayMusic(AudioManager.instance.getCurBGM(), 1);
  }

  /** Returns the screen that opens first: the story if it is still to be seen, or else the room. */
  rootViewController(): BaseController {
    return this.showStory ? Entry.require(StoryViewController) : screensOfCurrentModule().room;
  }

  /** Called when the root view is visible. Leads the player on to the main screen. */
  startGameLogic(): void {
    Logger.info('Start game logic.');
    // Saves what the start itself has changed. After the first touch, these changes could be
    // mistaken for the player's own.
    PlayerManager.synchronizeUserData();
    registerCheckers();
    reportFutureLevelUps();
    SDKManager.Analytics.setCommonParameters('invite_uid', this.login?.user?.inviteId ?? '');
    void this.enterFlow.enter();
  }

  /**
   * Tells the player that a step has failed. Resolves when they want to try again, or when the
   * connection is back. If only another version of the game can help, restarts the game instead.
   */
  async waitForRetryOrRestart(error: unknown): Promise<void> {
    // If this game has been closed, nobody is waiting for its start any more.
    if (Entry.instance?.game !== this) return new Promise(() => {});
    Logger.error(error);
    if (stateFromReplies.tipAnswered) return stateFromReplies.tipAnswered;
    // If a file is missing because the server has a newer version of the game, restart. The player
    // loses nothing, because they haven't begun to play yet.
    const isOutdated = isMissingOnServer(error) && (await newerGame.isAvailable());
    if (isOutdated || AssetBundleInfoChecker.rejectFaultyBuild(error)) {
      gameControl.restartGame();
      return new Promise(() => {});
    }
    let isWaiting = true;
    // If the error is permanent, don't try again when the connection is back, because the
    // connection isn't the cause.
    const connectionBack = isPermanentFailure(error)
      ? new Promise<void>(() => {})
      : this.untilConnectionIsBack(() => isWaiting);
    const dialog = i18nManager.has('login_again') && Entry.getController(LoginTipsViewController);
    const hasAnswered = dialog && (await dialog.tryShowUntilRetry(connectionBack));
    if (!hasAnswered) await hostStartPicture.waitForRetry(connectionBack);
    isWaiting = false;
  }

  private async untilConnectionIsBack(isWanted: () => boolean): Promise<void> {
    // A step can fail again and again although the server replies. So the pause gets longer with
    // each failure, which gives the player enough time to read the message.
    await waitBeforeRetry(Math.min(2 ** ++this.failures, LONGEST_PAUSE));
    // Before the address of the server is known, nothing can test the connection. So the failed
    // step simply runs again.
    if (!NetworkManager.hasServerAddress) return;
    const ask = () =>
      NetworkManager.session.POST(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG).sendAsync();
    await retryLoadWhileWanted('The server', ask, isWanted);
  }

  // ---- state of the start, for other code ----

  /** Whether the player still has to see the story. */
  get showStory(): boolean {
    return Entry.getManager(PlayerManager)?.userData.playerData.watchedStory === false;
  }

  /**
   * Whether the main game is shown, and the player must solve puzzles before building anything in
   * its room.
   */
  get hasUnfinishedRoomPuzzle(): boolean {
    return Entry.require(TabBarManager).isInMainModule && roomPuzzles.hasUnfinishedPuzzle;
  }

  /**
   * Starts to load the main screen, which opens after the root view. Errors are ignored, because
   * the files are requested again when it opens.
   */
  private preloadMainScreen(): void {
    const { roomId } = RoomInfoProvider.currentRoom ?? {};
    if (roomId)
      RoomResourceLoader.roomLoaderWithId(roomId)
        .loadRoomBasePrefab()
        .catch(() => {});
    loadFirstScreens().catch(() => {});
  }
}
