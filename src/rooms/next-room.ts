import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import type { Prefab } from '../engine';
import { AnalyticsSpot } from '../platform/analytics/analytics-spot';
import { SDKManager } from '../platform/sdk-manager';
import { PlayerManager } from '../player/player-manager';
import { type AnyViewController, CommonViewController, LoadingManager } from '../ui';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';
import { feature } from '../ui/tabs/feature';
import { atMost } from './flights';
import { RoomConfigController, type RoomRow } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { RoomResourceLoader } from './model/room-resource-loader';
import { PassRoomViewController } from './pass/pass-room-view-controller';
import { roomPorts } from './ports';
import { roomPuzzles } from './puzzle/room-puzzles';
import { Room } from './room';
import type { RoomViewController } from './room-view-controller';
import { cleanGameUI, resetGameUI } from './screen-space';

/** The map shows how the next room opens. */
interface ChapterMap extends AnyViewController {
  preload(): Promise<unknown>;
  playRoomUnlockAnimation(currentRoomId: string, nextRoomId: string): Promise<unknown>;
}

/** A room may begin with a question or two. */
interface Puzzles extends AnyViewController {
  startPuzzleTour(): Promise<void>;
}

/** Seconds that the player waits at most for something that only looks nice. */
const LONGEST_SHOW = 8;
/** Behind the curtain, until the furniture of the next room is there. */
const LONGEST_CURTAIN = 4;

/**
 * From a finished room to the next one. The record moves on only when the next room is here; until
 * then the player may stay where he is and go on later. Answers whether he went.
 */
export async function goToNextRoom(page: RoomViewController, next: RoomRow): Promise<boolean> {
  const former = page.roomId;
  const popup = Entry.getController(PassRoomViewController);
  const map = feature<ChapterMap>('ChapterMapViewController');
  const loader = RoomResourceLoader.roomLoaderWithId(next.id);
  prepare(loader).catch(() => {});
  if (map) page.viewManager.preloadViewController(map).catch(() => {});
  cleanGameUI();
  let isBehindCurtain = false;
  try {
    await atMost(LONGEST_SHOW, page.playRoomCompleteAnimation());
    await popup?.playCatHappyAnimation(former, next.id);
    if (!(await untilLoaded(loader))) {
      RoomResourceLoader.releaseRoomLoader(loader);
      return false;
    }
    popup?.hideView();
    if (map) await atMost(LONGEST_SHOW, openOnMap(map, former, next.id));
    if (needsChapterStory(former, next.id)) {
      await roomPorts.showChapterStory(chapterOf(next.id) ?? '').catch((e) => Logger.error(e));
    }

    moveOn(former, next.id);
    isBehindCurtain = true;
    await curtain('playCloseCurtainAnimation');
    await atMost(LONGEST_CURTAIN, page.loadAllRoomResources());
    return true;
  } finally {
    popup?.hideView();
    map?.hideView();
    page.keepRoomShown();
    const puzzles = isBehindCurtain && puzzlesOf(page);
    // Nothing is for sale before they are solved.
    if (puzzles) page.view?.hideAllShortcutButtons();
    if (isBehindCurtain) await curtain('playOpenCurtainAnimation');
    if (puzzles) await puzzles.startPuzzleTour();
    resetGameUI();
    if (isBehindCurtain && !puzzles) void popup?.playNewRoomAnimation(next.id);
  }
}

/** Null for a room without any, and for one that is still on its way. */
function puzzlesOf({ view, roomId }: RoomViewController): Puzzles | null {
  const isHere = view?.getRoom()?.roomId === roomId;
  return isHere && roomPuzzles.hasUnfinishedPuzzle ? feature('RoomPuzzleViewController') : null;
}

/** The room and its furniture come while the player celebrates. */
async function prepare(loader: RoomResourceLoader): Promise<void> {
  const room = new Room(await loader.loadRoomBasePrefab(), loader);
  const paths = room.objects.map(({ spinePath }) => spinePath);
  room.destroy();
  await Promise.all(paths.map((path) => loader.loadRoomObjectSkeletonData(path)));
}

/** A bad line is told, and the player decides whether to wait or to go on another time. */
async function untilLoaded(loader: RoomResourceLoader): Promise<Prefab | null> {
  for (;;) {
    const waiting = LoadingManager.instance.showLoading();
    try {
      return await loader.loadRoomBasePrefab();
    } catch (error) {
      Logger.warn(`The next room is not here yet: ${error}`);
    } finally {
      LoadingManager.instance.hideLoading(waiting);
    }
    if (!(await askForPatience())) return null;
  }
}

const askForPatience = (): Promise<boolean> =>
  new Promise((resolve) => {
    const dialog = Entry.getController(CommonViewController);
    const answer = (again: boolean) => () => resolve(again);
    const [text, button] = ['room_next_late', 'room_try_again'].map((key) =>
      i18nManager.getLabel(key),
    );
    if (dialog) dialog.showTip(text ?? '', answer(true), answer(false), button);
    else resolve(false);
  });

async function openOnMap(map: ChapterMap, former: string, next: string): Promise<void> {
  try {
    await map.preload();
    await map.playRoomUnlockAnimation(former, next);
  } catch (error) {
    Logger.warn('The map stays closed:', error);
  }
}

/** From here on the player does up the next room. */
function moveOn(former: string, next: string): void {
  RoomInfoProvider.sceneData.gotoScene(next);
  PlayerManager.sync();
  const { Analytics } = SDKManager;
  Analytics.trackEvent(AnalyticsSpot.StartLevel).parameter('level', former).flush();
  Analytics.trackEvent(AnalyticsSpot.FinishLevel).parameter('level', next).flush();
  Analytics.trackEvent('new_scene').parameter('scene_id', Number(next)).flush();
}

const chapterOf = (roomId: string): string | undefined =>
  RoomConfigController.roomBelongChapterId(GameModule.Main, roomId);

/** With the first room of a chapter that has one. */
export function needsChapterStory(former: string, next: string): boolean {
  const chapter = RoomConfigController.roomBelongChapterModel(GameModule.Main, next);
  if (!chapter || chapter.story === 0 || chapter.id === chapterOf(former)) return false;
  return [...chapter.belongArea].sort()[0] === next;
}

const curtain = (play: 'playCloseCurtainAnimation' | 'playOpenCurtainAnimation'): Promise<void> =>
  new Promise((resolve) => {
    const controller = Entry.getController(AnimationViewController);
    if (controller) controller[play](resolve);
    else resolve();
  });
