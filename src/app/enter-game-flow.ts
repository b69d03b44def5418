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
  loadBoard,
  loadMainViews,
  loadRoomUnseen,
  migrateRooms,
  placeBoard,
  preloadBundlesOfMainScreen,
  preloadLikelyBundles,
  showMainViews,
  showRoom,
} from './enter-tasks';
import type { Game } from './game';
import { MainScene } from './loading/main-scene';
import { reportStep, reportUserUnclaimedData } from './report';
import { StoryViewController } from './story/story-view-controller';

/** In the order of the first minutes: taps, merges, the first order, object, gift and lock. */
const firstSounds = [
  AudioPath.SFX_BUTTONPRESS,
  ...mergeNotes,
  AudioPath.WHEEL_CUP_SHOW,
  AudioPath.SFX_STAGE_SUCCESS,
  AudioPath.COLLECT_COIN,
  AudioPath.SFX_BLOCKERTREATBOX,
  AudioPath.ITEM_BUILD_LOOP,
  AudioPath.SFX_DINGDONG,
  AudioPath.SFX_BUILD,
  AudioPath.SFX_LEVELUP,
  AudioPath.PB_LEVEL_SHOW,
  AudioPath.BUFF_CLAIM,
  AudioPath.SFX_OPEN,
];

/**
 * From the root view to the main screen. A step that fails waits for the player's word and runs
 * again.
 */
export class EnterGameFlow {
  constructor(private readonly game: Game) {}

  async enter(): Promise<void> {
    await retryUntilDone(this.game, () => migrateRooms(this.game.login?.user?.isNew));
    if (this.game.showStory) {
      await this.enterByStory();
      return;
    }
    await retryUntilDone(this.game, () => this.preloadGameNeedResources());
    await retryUntilDone(this.game, showRoom);
    const room = Entry.require(RoomViewController);
    const inPuzzle = room.hasPuzzlesToShow;
    if (inPuzzle) room.view?.hideAllShortcutButtons();
    await retryUntilDone(this.game, () => showMainViews(!inPuzzle));
    // The room brings its buttons along when it appears.
    if (inPuzzle) {
      Entry.require(MainViewController).hideUI();
      Entry.require(TabBarManager).currentTabViewController?.getTabBarOutOfVision(false);
    }
    await this.endLoading();
    // Its veil lies over the room from the first frame on.
    const isGuided = !inPuzzle && startHooks.beginRookieGuide.some();
    // The guide says itself what may be touched.
    if (isGuided) Entry.require(MainViewController).hideWorldMask();
    await this.waitForFirstFrame();
    await retryUntilDone(this.game, placeBoard);
    if (inPuzzle) {
      await room.startPuzzleTour();
      // Until now the main screen stood hidden.
      await retryUntilDone(this.game, () => showMainViews());
      showGameUI();
    }
    this.afterShowViews(isGuided);
  }

  /** The main screen is the player's. */
  private afterShowViews(isGuided = false): void {
    if (!isGuided && !startHooks.beginRookieGuide.some()) void this.continueWithoutGuide();
    Entry.require(MainViewController).hideWorldMask();
    const audio = AudioManager.instance;
    audio.scheduleToPlayMusic(audio.getCurBGM(), 1);
    void audio.preloadSounds(firstSounds);
    Entry.require(StoryViewController).deleteAllStoryAssetBundles();
    startFiles
      .saveForNextStart()
      .catch((error) => Logger.warn('The next start will take longer:', error));
    preloadLikelyBundles().catch((error) => Logger.warn('Preload remote failed:', error));
    startHooks.warmUp.emit();
    AntiAddictionFlow.countingPlayGameTime();
    reportUserUnclaimedData();
  }

  private async continueWithoutGuide(): Promise<void> {
    await Entry.require(RoomViewController)
      .tryGotoNextRoom()
      .catch((error) => Logger.error(error));
    startHooks.afterRookieGuideEnd.emit();
    startHooks.gameStartProcess.emit();
  }

  /** While the story is told, the main screen is made ready behind it. */
  private async enterByStory(): Promise<void> {
    const story = Entry.require(StoryViewController);
    await retryUntilDone(this.game, () => story.showMeTheCampy());
    await this.endLoading();
    // The story's first picture comes before anything that would share the line with it.
    await this.waitForFirstFrame();
    // Its pages are turned with it.
    const audio = AudioManager.instance;
    void audio.preloadSounds([AudioPath.SFX_BUTTONPRESS]);
    preloadBundlesOfMainScreen();
    const screens = retryUntilDone(this.game, () => this.preloadGameNeedResources());
    // The first lesson leads to the board: it comes before the furniture and the music.
    let isBoardHere = false;
    Entry.require(RoomViewController).furniturePrecondition = screens.then(loadBoard).then(
      () => {
        isBoardHere = true;
      },
      () => {},
    );
    const loading = screens.then(() => retryUntilDone(this.game, loadRoomUnseen));
    audio.beginSilence('loading');
    await story.waitForEnd();
    const waiting = LoadingManager.instance.showLoading(ViewLayer.Top);
    PlayerManager.instance.userData.playerData.watchedStory = true;
    PlayerManager.forceSync();
    await loading;
    await retryUntilDone(this.game, showRoom);
    await retryUntilDone(this.game, () => showMainViews());
    // Whoever has skipped the story sees the room while the board is on its way.
    const isReady = isBoardHere;
    if (isReady) await retryUntilDone(this.game, placeBoard);
    LoadingManager.instance.hideLoading(waiting);
    story.fadeOut();
    const isGuided = startHooks.beginRookieGuide.some();
    if (isGuided) Entry.require(MainViewController).hideWorldMask();
    if (!isReady) await retryUntilDone(this.game, placeBoard);
    audio.endSilence('loading');
    this.afterShowViews(isGuided);
  }

  private async preloadGameNeedResources(): Promise<void> {
    const loading = TimeRecorder.promiseTaken(loadMainViews, 'Preload res');
    reportStep('preload_res');
    await PromiseError.withContext('Preload res failed.', loading);
  }

  private async endLoading(): Promise<void> {
    await MainScene.showLoadingAnimationTo(0.1, 100);
    MainScene.destroySplash();
    this.game.onEntered();
  }

  /** Settles when the player sees the game. All that can wait until then comes after it. */
  private async waitForFirstFrame(): Promise<void> {
    // The next frame draws it, and by the one after that it is on the screen.
    await timers.sleep(0);
    await timers.sleep(0);
    AudioManager.instance.endSilence('loading');
    reportStep('enter_game');
    AssetBundleInfoChecker.confirmBuild();
    // Until now the files of the last build were the way back.
    void AssetsManager.instance.deleteObsoleteBundleCachesSoftly();
    SDKManager.Analytics.trackEvent(AnalyticsSpot.Activate).flush();
    SDKManager.Analytics.trackEvent(AnalyticsSpot.GameStart)
      .parameter('double_bet_switch', BoardFuncHelper.isDoubleBetEnable)
      .flush();
  }
}
