import { loadItemSprite } from '../board/model/item-sprites';
import { MergeItemModel } from '../config/models';
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { viewModules } from '../core/define-feature';
import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { startHooks } from '../core/ports';
import { fonts, timers } from '../engine';
import { isGuideDue } from '../guide/guide-gates';
import { TutorialViewController } from '../guide/tutorial-view-controller';
import { PlayerManager } from '../player/player-manager';
import { MigrateViewController } from '../rooms/migrate/migrate-view-controller';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { RoomResourceLoader } from '../rooms/model/room-resource-loader';
import { UnclaimedItemListViewController } from '../tasks/unclaimed/unclaimed-item-list-view-controller';
import { type AnyViewController, ViewManager } from '../ui';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';
import { MainViewController } from '../ui/main/main-view-controller';
import { ScreenTouchViewController } from '../ui/main/screen-touch-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { pageOf } from '../ui/tabs/pages';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import { TabStage } from '../ui/tabs/tab-stage';
import { MainScene } from './loading/main-scene';

/** Returns the tab bar, the room and the board of the module that the player is in. */
export function screensOfCurrentModule() {
  const { currentGameModule, currentTabViewController: tabs } = Entry.require(TabBarManager);
  const room = pageOf(currentGameModule, TabStage.Room);
  const board = pageOf(currentGameModule, TabStage.Board);
  if (!tabs || !room || !board) {
    throw new Error(
      `No feature provides a room and a board for the module "${GameModule[currentGameModule]}".`,
    );
  }
  return { tabs, room, board };
}

/** Returns the views around the pages, from bottom to top. */
const screensAroundPages = (): AnyViewController[] => [
  Entry.require(StatusBarViewController),
  Entry.require(MainViewController),
  Entry.require(AnimationViewController),
  Entry.require(ScreenTouchViewController),
];

const views = (): ViewManager => Entry.require(ViewManager);

/**
 * Gives players who still have the earlier kind of rooms the stars for what they had built there.
 * This happens only once.
 */
export async function refundOldRoomsOnce(isNewPlayer = false): Promise<void> {
  const { roomData } = PlayerManager.instance.userData;
  if (roomData.migrated) return;
  const migration = Entry.require(MigrateViewController);
  if (!isNewPlayer && migration.calculateCostBuildCoins() > 0) {
    MainScene.stopProgress();
    await migration.migrate();
    MainScene.resumeProgress();
  }
  roomData.migrated = true;
  PlayerManager.sync();
}

/**
 * Fonts load in parts. The first two parts contain the characters of the first screens and lessons,
 * and the third those of the first hour.
 */
export const LESSON_FONT_SHARDS = 2;
const HOUR_FONT_SHARDS = 3;

const preloadAll = (screens: readonly AnyViewController[]) =>
  screens.map((one) => views().preloadViewController(one));

/**
 * Starts to load the files of the main screen early. Otherwise, a slow connection would be idle
 * while the code of the main screen loads and starts, and again before the room's page asks for its
 * room.
 */
export function preloadBundlesOfMainScreen(): void {
  const { roomId } = RoomInfoProvider.mainRoom;
  for (const path of [
    'gameassets/common-5',
    dirOf(RoomResourceLoader.roomPrefabPathWithId(roomId)),
  ]) {
    AssetsManager.instance.preloadAssetBundle(path).catch(() => {});
  }
}

const dirOf = (path: string): string => path.slice(0, path.lastIndexOf('/'));

/**
 * Loads everything that the player sees first. Files that have already loaded aren't loaded again.
 */
export async function loadFirstScreens(): Promise<void> {
  const { tabs, room } = screensOfCurrentModule();
  const screens = [tabs, ...screensAroundPages(), room];
  if (isGuideDue('RookieGuideChecker')) screens.push(Entry.require(TutorialViewController));
  await Promise.all([...preloadAll(screens), fonts.preload(LESSON_FONT_SHARDS)]);
}

/**
 * Loads the board and the pictures of all items. All these pictures are in one atlas, so it is
 * enough to load the picture of any item.
 */
export async function loadBoardScreens(): Promise<void> {
  const screens = [screensOfCurrentModule().board, Entry.require(UnclaimedItemListViewController)];
  const items = loadItemSprite(MergeItemModel.modelsArray[0]?.id ?? '');
  await Promise.all([...preloadAll(screens), items]);
}

/**
 * Starts to load code of the main screen while the player's saved record isn't there yet. For
 * returning players, because they go straight to the main screen.
 */
export function preloadCodeOfMainScreen(): void {
  viewModules.MainView?.().catch(() => {});
}

/** Lets the room's page load its room while the page is still hidden. */
export async function loadHiddenRoomPage(): Promise<void> {
  const { room } = screensOfCurrentModule();
  await views().placeView(room, false);
  await room.loadAllRoomResources?.();
}

/**
 * Shows the room's page. Resolves when the room is visible. If that takes too long, it resolves
 * anyway, because the player can use the board meanwhile.
 */
export async function showRoom(): Promise<void> {
  const { room } = screensOfCurrentModule();
  if (!room.view?.isActive()) await views().placeView(room);
  await room.loadAllRoomResources?.();
}

/** Shows the views around the room. If `areVisible` is false, they are only prepared. */
export async function placeViewsAroundRoom(areVisible = true): Promise<void> {
  const screens = [...screensAroundPages(), screensOfCurrentModule().tabs];
  await Promise.all(screens.map((controller) => views().placeView(controller, areVisible)));
}

/** Prepares the board and hides it, unless the player has already opened it. */
export async function loadHiddenBoardPage(): Promise<void> {
  await loadBoardScreens();
  const { board } = screensOfCurrentModule();
  if (board.isViewVisible) return;
  await views().placeView(board, false);
  // The row of orders above the board still lacks the cards of live events, so they load now.
  void board.loadAllRoomResources?.();
}

/** Folders that the player will soon need, the most urgent ones first. */
const soonNeeded = [
  // Sounds are in this list because a sound that is downloaded only when it should play comes too
  // late.
  'remote/-audio/main',
  'remote/-cup/cuplist',
  'remote/-views/giftpack',
  'remote/-views/power',
  'remote/-views/store',
  'remote/-views/roomroadmap',
  'remote/-card/singlecard',
  'remote/-views/doublebet',
  'remote/-views/boardorder',
];

/** Sounds for the first finished room, the first card box and the first pass. */
const neededLater = [
  'remote/-jigsaw/audio',
  'remote/-audio/roomloadmap',
  'remote/-audio/puzzle',
  'remote/-audio/card',
  'remote/-passCard/passCardAudio',
];

/**
 * Seconds until the game begins to download folders in advance. Until then, the connection is
 * needed for the music and for what the first taps open.
 */
const PRELOAD_DELAY = 20;
/**
 * Number of folders that download at the same time. It is small, so that most of a slow connection
 * is left for what the player opens meanwhile.
 */
const PRELOADS = 2;

/** Downloads what the player will probably open next. */
export async function preloadLikelyBundles(): Promise<void> {
  const assets = AssetsManager.instance;
  const isPresent = () => Entry.getManager(AssetsManager) === assets;
  await Promise.all([fonts.preload(HOUR_FONT_SHARDS), timers.sleep(PRELOAD_DELAY)]);
  await fonts.preload();
  if (!isPresent()) return;
  const there = [...soonNeeded, ...startHooks.preloadBundles.collect(), ...neededLater].filter(
    (folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets.bundleNameFromDirectory(folder)),
  );
  const load = (folder: string) => assets.preloadAssetBundle(folder);
  const missing: string[] = [];
  const waiting = there.values();
  const preloadInTurn = async () => {
    for (const folder of waiting) {
      if (!isPresent()) return;
      await load(folder).catch(() => missing.push(folder));
    }
  };
  await Promise.all(Array.from({ length: PRELOADS }, preloadInTurn));
  await Promise.all(missing.map((one) => retryLoadWhileWanted(one, () => load(one), isPresent)));
}
