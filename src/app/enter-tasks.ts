import { loadItemSprite } from '../board/model/item-sprites';
import { MergeItemModel } from '../config/models';
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../core/assets/assets-manager';
import { loadWhileWanted } from '../core/assets/load-while-wanted';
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

/** The tabs, the room and the board of the module that the player is in. */
export function screensOfCurrentModule() {
  const { currentGameModule, currentTabViewController: tabs } = Entry.require(TabBarManager);
  const room = pageOf(currentGameModule, TabStage.Room);
  const board = pageOf(currentGameModule, TabStage.Board);
  if (!tabs || !room || !board) {
    throw new Error(`No feature has the module ${GameModule[currentGameModule]}.`);
  }
  return { tabs, room, board };
}

/** What stands round the pages, from the bottom up. */
const screensAroundPages = (): AnyViewController[] => [
  Entry.require(StatusBarViewController),
  Entry.require(MainViewController),
  Entry.require(AnimationViewController),
  Entry.require(ScreenTouchViewController),
];

const views = (): ViewManager => Entry.require(ViewManager);

/** Gives players of an earlier kind of rooms the stars for what they had built, once. */
export async function migrateRooms(isNew = false): Promise<void> {
  const { roomData } = PlayerManager.instance.userData;
  if (roomData.migrated) return;
  const migration = Entry.require(MigrateViewController);
  if (!isNew && migration.calculateCostBuildCoins() > 0) {
    MainScene.stopProgress();
    await migration.migrate();
    MainScene.resumeProgress();
  }
  roomData.migrated = true;
  PlayerManager.sync();
}

/** The characters of the first screens and of the first lessons; with the next ones, those of the first hour. */
export const LESSON_FONT_SHARDS = 2;
const HOUR_FONT_SHARDS = 3;

const preloadAll = (screens: readonly AnyViewController[]) =>
  screens.map((one) => views().preloadViewController(one));

/**
 * A slow line would stand still while the code of the main screen comes and begins, and again before the room's
 * page asks for its room.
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

/** Loads all that the player sees first. What has been loaded is not loaded again. */
export async function loadMainViews(): Promise<void> {
  const { tabs, room } = screensOfCurrentModule();
  const screens = [tabs, ...screensAroundPages(), room];
  if (isGuideDue('RookieGuideChecker')) screens.push(Entry.require(TutorialViewController));
  await Promise.all([...preloadAll(screens), fonts.preload(LESSON_FONT_SHARDS)]);
}

/** Loads the board, with the pictures of all items: they are in the atlas of any of them. */
export async function loadBoard(): Promise<void> {
  const screens = [screensOfCurrentModule().board, Entry.require(UnclaimedItemListViewController)];
  const items = loadItemSprite(MergeItemModel.modelsArray[0]?.id ?? '');
  await Promise.all([...preloadAll(screens), items]);
}

/** What no record is needed for: who was here before comes to the main screen. */
export function preloadCodeOfMainScreen(): void {
  viewModules.MainView?.().catch(() => {});
}

/** Has the room's page load its room unseen. */
export async function loadRoomUnseen(): Promise<void> {
  const { room } = screensOfCurrentModule();
  await views().placeView(room, false);
  await room.loadAllRoomResources?.();
}

/**
 * Shows the room's page. Settles when the room stands there, or when that takes too long: without it
 * the player has the board.
 */
export async function showRoom(): Promise<void> {
  const { room } = screensOfCurrentModule();
  if (!room.view?.isActive()) await views().placeView(room);
  await room.loadAllRoomResources?.();
}

/** Shows what stands round the room. */
export async function showMainViews(visible = true): Promise<void> {
  const screens = [...screensAroundPages(), screensOfCurrentModule().tabs];
  await Promise.all(screens.map((controller) => views().placeView(controller, visible)));
}

/** Makes the board ready and hides it, unless the player was quicker to open it. */
export async function placeBoard(): Promise<void> {
  await loadBoard();
  const { board } = screensOfCurrentModule();
  if (board.isViewVisible) return;
  await views().placeView(board, false);
  // Its strip still lacks the events' cards.
  void board.loadAllRoomResources?.();
}

/** The first ones first. */
const soonNeeded = [
  // A sound that has to come from afar is heard too late.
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

/** Sounds of the first finished room, card box and pass. */
const neededLater = [
  'remote/-jigsaw/audio',
  'remote/-audio/roomloadmap',
  'remote/-audio/puzzle',
  'remote/-audio/card',
  'remote/-passCard/passCardAudio',
];

/** In seconds. Until then the line belongs to the music and to what the first taps need. */
const PRELOAD_DELAY = 20;
/** Folders that come at a time: most of a slow line is for what the player opens meanwhile. */
const PRELOADS = 2;

/** Brings to the device what the player will probably open next. */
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
  await Promise.all(missing.map((one) => loadWhileWanted(one, () => load(one), isPresent)));
}
