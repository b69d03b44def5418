import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { tip } from '../core/tips-manager';
import { clock, type Prefab, timers } from '../engine';
import { withWaitingScreen } from '../player/with-waiting-screen';
import { CommonViewController } from '../ui';
import { closeCurtain, openCurtain } from '../ui/curtain/curtain';
import { BuildRoomViewController } from './building/build-room-view-controller';
import { PassRoomViewController } from './finished/pass-room-view-controller';
import { ChapterMapViewController } from './map/chapter-map-view-controller';
import {
  type ChapterStory,
  chapterStoryBetweenRooms,
  gameEndingAfter,
  setStoryStateUnlessTold,
} from './model/chapter-story';
import { makeNextRoomCurrent } from './model/make-next-room-current';
import { RoomResourceLoader } from './model/room-resource-loader';
import { Room } from './room';
import type { RoomViewController } from './room-view-controller';
import {
  blockTouchesDuring,
  hideGameUI,
  showGameUI,
  untilInterruptingWindowsClose,
} from './screen-space';
import { ChapterStoryViewController } from './story/chapter-story-view-controller';

/**
 * Maximum time in seconds that the player waits for files or for an animation. After that, the step
 * is skipped, or the player is asked whether to wait longer.
 */
const LONGEST_WAIT = 8;
/**
 * Longest time in seconds for which the furniture celebrates and the photos of the room load. Then
 * the next step begins.
 */
const LONGEST_CHEER = 3;

/** Shows everything that follows a finished room. Touches are blocked between its windows. */
export class RoomFinishFlow {
  private readonly popup = Entry.require(PassRoomViewController);
  private readonly map = Entry.require(ChapterMapViewController);
  private readonly stories = Entry.require(ChapterStoryViewController);
  private readonly roomId: string;

  constructor(private readonly page: RoomViewController) {
    this.roomId = page.roomId;
  }

  /**
   * Shows the celebration, the map and the story of a new chapter, and changes to the next room
   * behind the curtain. The change is saved only after the next room has loaded and its story was
   * shown. Before that, the player can stay and continue later. Returns whether the player has
   * moved.
   */
  async celebrateAndMoveOn(nextRoomId: string): Promise<boolean> {
    const { page } = this;
    const story = chapterStoryBetweenRooms(this.roomId, nextRoomId);
    const loader = RoomResourceLoader.roomLoaderWithId(nextRoomId);
    // Errors are ignored here, because every file is loaded again when it is needed.
    preloadNextRoom(loader).catch(() => {});
    page.viewManager.preloadViewController(this.map).catch(() => {});
    if (story) void this.stories.preloadChapterResources(story);
    let hasMoved = false;
    try {
      await this.celebrateRoomUntilTap(nextRoomId);
      if (this.isCancelled || !(await loadOrAskPlayer(loader))) return false;
      await blockTouchesDuring(this.showNextRoomOnMap(nextRoomId));
      await untilInterruptingWindowsClose();
      if (story) await this.showAndRecordStory(story);
      hasMoved = !this.isCancelled && makeNextRoomCurrent();
      if (hasMoved) await blockTouchesDuring(this.closeCurtainAndLoadRoom());
      return hasMoved;
    } finally {
      if (!hasMoved) RoomResourceLoader.releaseRoomLoader(loader);
      if (!this.isCancelled) {
        await this.closeOwnWindows();
        if (hasMoved) await this.openCurtainAndStartRoom();
      }
    }
  }

  /** Celebrates the last room like any other. The ending then says that more rooms will follow. */
  async playGameEnding(): Promise<void> {
    const ending = gameEndingAfter(this.roomId);
    void this.stories.preloadChapterResources(ending);
    try {
      await this.celebrateRoomUntilTap(null);
      const isTold = !this.isCancelled && (await this.showAndRecordStory(ending));
      if (!isTold && !this.isCancelled) tip('map_watch_failed');
    } finally {
      await this.returnToRoomBehindCurtain();
    }
  }

  async showMissedStory(story: ChapterStory): Promise<void> {
    if (await this.showAndRecordStory(story)) await this.returnToRoomBehindCurtain();
    else if (!this.isCancelled) this.stories.close();
  }

  /** Whether the page is gone, because the game has ended meanwhile. */
  private get isCancelled(): boolean {
    return !this.page.view?.isValid();
  }

  /**
   * Lets the furniture celebrate, then shows the photo of the room. Resolves when the player taps
   * the button to continue.
   */
  private async celebrateRoomUntilTap(nextRoomId: string | null): Promise<void> {
    const { page, popup, roomId } = this;
    hideGameUI();
    const cheer = Promise.all([
      page.playRoomCompleteAnimation(),
      popup.preloadWindowAndPhotos(roomId),
    ]);
    await blockTouchesDuring(timers.withTimeout(LONGEST_CHEER, cheer));
    await untilInterruptingWindowsClose();
    await popup.playCatHappyAnimation(roomId, nextRoomId);
  }

  private async showNextRoomOnMap(nextRoomId: string): Promise<void> {
    const isOpen = await this.map.preload();
    this.popup.hideView();
    if (!isOpen) return;
    await timers.withTimeout(
      LONGEST_WAIT,
      this.map.playRoomUnlockAnimation(this.roomId, nextRoomId),
    );
  }

  /**
   * Shows a story and returns whether it was shown. If its pictures take too long to load, the
   * player continues without it, and the next start of the game shows it.
   */
  private async showAndRecordStory(story: ChapterStory): Promise<boolean> {
    const load = this.stories.preloadChapterResources(story);
    const pictures = await withWaitingScreen(timers.withTimeout(LONGEST_WAIT, load));
    const isTold = pictures ? await this.stories.showChapterStory(story, pictures) : false;
    if (isTold || !this.isCancelled) setStoryStateUnlessTold(story, isTold ? 'told' : 'missed');
    return isTold;
  }

  private async closeCurtainAndLoadRoom(): Promise<void> {
    await closeCurtain();
    Entry.require(BuildRoomViewController).releaseBuildList();
    await this.page.loadAllRoomResources();
  }

  /** The room starts with its puzzles. If none can be shown, its name appears for a moment. */
  private async openCurtainAndStartRoom(): Promise<void> {
    const { page } = this;
    const { hasPuzzlesToShow } = page;
    if (hasPuzzlesToShow) page.view?.hideAllShortcutButtons();
    await blockTouchesDuring(openCurtain());
    if (hasPuzzlesToShow) await page.startPuzzleTour();
    else void this.popup.playNewRoomAnimation(page.roomId);
  }

  private async returnToRoomBehindCurtain(): Promise<void> {
    if (this.isCancelled) return;
    await blockTouchesDuring(closeCurtain());
    await this.closeOwnWindows();
    showGameUI();
    await blockTouchesDuring(openCurtain());
  }

  /**
   * Closes the windows of the celebration. Resolves only when they have disappeared, so that the
   * opening curtain doesn't reveal how they close.
   */
  private async closeOwnWindows(): Promise<void> {
    const windows = [this.popup, this.map];
    for (const window of windows) window.hideView();
    this.stories.close();
    await Promise.all(windows.map((window) => window.untilClosed()));
  }
}

/** Loads the next room with its furniture and puzzles while the player still celebrates. */
async function preloadNextRoom(loader: RoomResourceLoader): Promise<void> {
  const room = new Room(await loader.loadRoomBasePrefab(), loader);
  const paths = room.skeletons.map(({ spinePath }) => spinePath);
  const hasPuzzles = room.roomEditor?.puzzles.length;
  room.node.destroy();
  const skeletons = paths.map((path) => loader.loadRoomObjectSkeletonData(path));
  await Promise.all([hasPuzzles && loader.loadPuzzleAtlas(), ...skeletons]);
}

/**
 * Loads the next room and returns whether it is there. If that fails or takes too long, asks the
 * player whether to wait. Each time that the player agrees, the game keeps trying for some seconds.
 */
async function loadOrAskPlayer(loader: RoomResourceLoader): Promise<boolean> {
  const load = () => loader.loadRoomBasePrefab();
  const soon = (room: Promise<Prefab | null>) =>
    withWaitingScreen(timers.withTimeout(LONGEST_WAIT, room));
  let room = await soon(load().catch(() => null));
  while (!room && (await askToRetry())) {
    const end = clock.time + LONGEST_WAIT;
    room = await soon(retryLoadWhileWanted('The next room', load, () => clock.time < end));
  }
  return room !== null;
}

const askToRetry = (): Promise<boolean> =>
  new Promise((resolve) =>
    Entry.require(CommonViewController).showTip(
      i18nManager.getLabel('room_next_late'),
      () => resolve(true),
      () => resolve(false),
      i18nManager.getLabel('room_try_again'),
    ),
  );
