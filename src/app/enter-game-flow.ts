import { BoardFuncHelper } from '../board/model/board-func-helper';
import { mergeNotes } from '../board/view/merge-note';
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../core/assets/assets-manager';
import { AudioManager } from '../core/audio-manager';
import { AudioPath } from '../core/audio-path';
import { Entry } from '../core/entry';
import { ViewLayer } from '../core/framework-enum';
import { Logger } from '../core/logger';
import { startHooks } from '../core/ports';
import { PromiseError } from '../core/promise-error';
import { retryUntilDone } from '../core/start-up';
import { TimeRecorder } from '../core/time-recorder';
import { startFiles, timers } from '../engine';
import { AnalyticsSpot } from '../platform/analytics/analytics-spot';
import { AntiAddictionFlow } from '../platform/anti-addiction-flow';
import { SDKManager } from '../platform/sdk-manager';
import { PlayerManager } from '../player/player-manager';
import { RoomViewController } from '../rooms/room-view-controller';
import { showGameUI } from '../rooms/screen-space';
import { LoadingManager } from '../ui';
import { MainViewController } from '../ui/main/main-view-controller';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import {
  loadBoardScreens,
  loadFirstScreens,
  loadHiddenBoardPage,
  loadHiddenRoomPage,
  placeViewsAroundRoom,
  preloadBundlesOfMainScreen,
  preloadLikelyBundles,
  refundOldRoomsOnce,
  showRoom,
} from './enter-tasks';
import type { Game } from './game';
import { MainScene } from './loading/main-scene';
import { reportStep, reportUserUnclaimedData } from './report';
import { StoryViewController } from './story/story-view-controller';

/**
 * Sounds of a new player's first minutes, in the order in which they are needed: taps, merges, and
 * the first order, object, gift and unlocked tab.
 */
const firstSounds = [
  AudioPath.SFX_BUTTONPRESS,
  ...mergeNotes,
  AudioPath.WHEEL_CUP_SHOW,
  AudioPath.SFX_STAGE_SUCCESS,
  AudioPath.COLLECT_COIN,
  AudioPath.SFX_BLOCKERTREATBOX,
  AudioPath.ITEM_BUILD_LOOP,
  AudioPath.SFX_DINGDONG,
  AudioPath.POINT_RACING_SHOW,
  AudioPath.SFX_LEVELUP,
  AudioPath.PB_LEVEL_SHOW,
  AudioPath.BUFF_CLAIM,
  AudioPath.SFX_OPEN,
];

/**
 * Runs the steps from the root view to the main screen. A step that fails is repeated when the
 * player asks for it, or when the connection is back.
 */
export class EnterGameFlow {
  constructor(private readonly game: Game) {}

  async enter(): Promise<void> {
    await retryUntilDone(this.game, () => refundOldRoomsOnce(this.game.login?.user?.isNew));
    if (this.game.showStory) {
      await this.enterThroughStory();
      return;
    }
    await retryUntilDone(this.game, () => this.preloadGameNeedResources());
    await retryUntilDone(this.game, showRoom);
    const room = Entry.require(RoomViewController);
    const inPuzzle = room.hasPuzzlesToShow;
    if (inPuzzle) room.view?.hideAllShortcutButtons();
    await retryUntilDone(this.game, () => placeViewsAroundRoom(!inPuzzle));
    // When the room's page opens, it shows the buttons over the room and the tab bar. So both have
    // to be moved away here.
    if (inPuzzle) {
      Entry.require(MainViewController).hideUI();
      Entry.require(TabBarManager).currentTabViewController?.getTabBarOutOfVision(false);
    }
    await this.closeLoadingScreen();
    this.game.onEntered();
    // The guide starts before the first frame, so that its dark layer covers the room from the
    // beginning.
    const isGuided = !inPuzzle && startHooks.beginRookieGuide.some();
    // Removes the mask that blocks all touches, because the guide itself decides what the player
    // may touch.
    if (isGuided) Entry.require(MainViewController).hideWorldMask();
    await this.finishStartOnceVisible();
    await retryUntilDone(this.game, loadHiddenBoardPage);
    if (inPuzzle) {
      await room.startPuzzleTour();
      // The main screen stayed hidden until the end of the room puzzles.
      await retryUntilDone(this.game, () => placeViewsAroundRoom());
      showGameUI();
    }
    this.afterShowViews(isGuided);
  }

  /**
   * Starts everything that had to wait until the player can use the main screen, such as the first
   * guide, the music and further downloads.
   */
  private afterShowViews(isGuideRunning = false): void {
    if (!isGuideRunning && !startHooks.beginRookieGuide.some()) {
      void this.resumeRoomChange().then(() => {
        startHooks.afterRookieGuideEnd.emit();
        startHooks.gameStartProcess.emit();
      });
    }
    Entry.require(MainViewController).hideWorldMask();
    const audio = AudioManager.instance;
    audio.scheduleToPlayMusic(audio.getCurBGM(), 1);
    void audio.preloadSounds(firstSounds);
    startFiles
      .saveForNextStart()
      .catch((error) =>
        Logger.warn('The files for the next start were not stored, so it will take longer:', error),
      );
    preloadLikelyBundles().catch((error) => Logger.warn('Preload remote failed:', error));
    startHooks.warmUp.emit();
    AntiAddictionFlow.countingPlayGameTime();
    reportUserUnclaimedData();
  }

  /**
   * Continues what was cut short when the game last ended: the change to the next room, the ending,
   * or the story of a chapter.
   */
  private async resumeRoomChange(): Promise<void> {
    await Entry.require(RoomViewController)
      .tryGotoNextRoom()
      .catch((error) => Logger.error('The way to the next room could not be shown:', error));
  }

  /** Shows the story while the main screen loads behind it, and then leads the player there. */
  private async enterThroughStory(): Promise<void> {
    const story = Entry.require(StoryViewController);
    await retryUntilDone(this.game, () => story.showMeTheCampy());
    await this.closeLoadingScreen();
    this.game.onEntered();
    // Nothing else may use the connection before the story's first picture has arrived.
    await this.finishStartOnceVisible();
    // These sounds play when the player turns a page of the story.
    const audio = AudioManager.instance;
    void audio.preloadSounds([AudioPath.SFX_BUTTONPRESS]);
    story.preloadPageSounds();
    preloadBundlesOfMainScreen();
    const screens = retryUntilDone(this.game, () => this.preloadGameNeedResources());
    // The first lesson leads to the board. So the board loads before the furniture and the music.
    let isBoardHere = false;
    Entry.require(RoomViewController).furniturePrecondition = screens.then(loadBoardScreens).then(
      () => {
        isBoardHere = true;
      },
      () => {},
    );
    const loading = screens.then(() => retryUntilDone(this.game, loadHiddenRoomPage));
    audio.beginSilence('loading');
    await story.waitForEnd();
    const waiting = LoadingManager.instance.showLoading(ViewLayer.Top);
    PlayerManager.instance.userData.playerData.watchedStory = true;
    PlayerManager.forceSync();
    await loading;
    await retryUntilDone(this.game, showRoom);
    await retryUntilDone(this.game, () => placeViewsAroundRoom());
    // If the player has skipped the story, the board may still be loading. The player then already
    // sees the room.
    const isReady = isBoardHere;
    if (isReady) await retryUntilDone(this.game, loadHiddenBoardPage);
    LoadingManager.instance.hideLoading(waiting);
    story.fadeOutAndClose();
    const isGuided = startHooks.beginRookieGuide.some();
    if (isGuided) Entry.require(MainViewController).hideWorldMask();
    if (!isReady) await retryUntilDone(this.game, loadHiddenBoardPage);
    audio.endSilence('loading');
    this.afterShowViews(isGuided);
  }

  private async preloadGameNeedResources(): Promise<void> {
    const loading = TimeRecorder.promiseTaken(loadFirstScreens, 'Preload res');
    reportStep('preload_res');
    await PromiseError.withContext('Preload res failed.', loading);
  }

  private async closeLoadingScreen(): Promise<void> {
    await MainScene.showLoadingAnimationTo(0.1, 100);
    MainScene.destroySplash();
  }

  /**
   * Waits until the player sees the game. Then it does what had to wait until now: it reports the
   * start, confirms that the new build works, and deletes old files.
   */
  private async finishStartOnceVisible(): Promise<void> {
    // The next frame draws the game, and after one more frame it is visible on the screen.
    await timers.sleep(0);
    await timers.sleep(0);
    AudioManager.instance.endSilence('loading');
    reportStep('enter_game');
    AssetBundleInfoChecker.markBuildAsGood();
    // Deletes the files of earlier builds. Until now they were needed, because the game could still
    // have returned to the last build.
    void AssetsManager.instance.deleteObsoleteBundleCachesSoftly();
    SDKManager.Analytics.trackEvent(AnalyticsSpot.Activate).flush();
    SDKManager.Analytics.trackEvent(AnalyticsSpot.GameStart)
      .parameter('double_bet_switch', BoardFuncHelper.isDoubleBetEnable)
      .flush();
  }
}
