import { Entry } from '../core/entry';
import { i18nManager } from '../core/i18n-manager';
import { Logger } from '../core/logger';
import type { Prefab } from '../engine';
import { type AnyViewController, CommonViewController, LoadingManager } from '../ui';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';
import { feature } from '../ui/tabs/feature';
import { atMost } from './flights';
import { type ChapterStory, endingAfter, storyBetween } from './model/chapter-story';
import { enterNextRoom } from './model/enter-next-room';
import type { RoomRow } from './model/room-config-controller';
import { RoomResourceLoader } from './model/room-resource-loader';
import { PassRoomViewController } from './pass/pass-room-view-controller';
import { roomPuzzles } from './puzzle/room-puzzles';
import { Room } from './room';
import type { RoomViewController } from './room-view-controller';
import { cleanGameUI, resetGameUI, withoutTouches } from './screen-space';
import { ChapterStoryViewController } from './story/chapter-story-view-controller';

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
 * From a finished room to the next one. The record moves on only when the next room is here and its
 * story is told; until then the player may stay and go on later. Returns whether the record moved.
 */
export async function goToNextRoom(page: RoomViewController, next: RoomRow): Promise<boolean> {
  const former = page.roomId;
  const popup = Entry.require(PassRoomViewController);
  const stories = Entry.require(ChapterStoryViewController);
  const map = feature<ChapterMap>('ChapterMapViewController');
  const story = storyBetween(former, next.id);
  const loader = RoomResourceLoader.roomLoaderWithId(next.id);
  prepare(loader).catch(() => {});
  if (map) page.viewManager.preloadViewController(map).catch(() => {});
  if (story) void stories?.preloadChapterResources(story);
  let hasMoved = false;
  try {
    await celebrate(page, next.id);
    if (!(await untilLoaded(loader))) return false;
    popup?.hideView();
    if (map) await withoutTouches(atMost(LONGEST_SHOW, openOnMap(map, former, next.id)));
    if (story) await tell(story);

    hasMoved = enterNextRoom();
    if (hasMoved) await withoutTouches(loadBehindCurtain(page));
    return hasMoved;
  } finally {
    if (!hasMoved) RoomResourceLoader.releaseRoomLoader(loader);
    popup?.hideView();
    map?.hideView();
    stories?.close();
    page.keepRoomShown();
    const puzzles = hasMoved && puzzlesOf(page);
    // Nothing is for sale before they are solved.
    if (puzzles) page.view?.hideAllShortcutButtons();
    if (hasMoved) await withoutTouches(curtain('playOpenCurtainAnimation'));
    if (puzzles) await puzzles.startPuzzleTour();
    resetGameUI();
    if (hasMoved && !puzzles) void popup?.playNewRoomAnimation(next.id);
  }
}

/** The last room is celebrated like the others; then the ending says that more rooms will come. */
export async function playEnding(page: RoomViewController): Promise<void> {
  const stories = Entry.require(ChapterStoryViewController);
  const ending = endingAfter(page.roomId);
  void stories?.preloadChapterResources(ending);
  try {
    await celebrate(page, null);
    await tell(ending);
    await withoutTouches(curtain('playCloseCurtainAnimation'));
  } finally {
    Entry.require(PassRoomViewController).hideView();
    stories?.close();
    await withoutTouches(curtain('playOpenCurtainAnimation'));
    resetGameUI();
  }
}

/** The furniture cheers, then the photo comes. Settles when the player taps on. */
async function celebrate(page: RoomViewController, nextRoomId: string | null): Promise<void> {
  const popup = Entry.require(PassRoomViewController);
  cleanGameUI();
  const cheer = Promise.all([page.playRoomCompleteAnimation(), popup?.preloadPhotos(page.roomId)]);
  await withoutTouches(atMost(LONGEST_SHOW, cheer));
  await popup?.playCatHappyAnimation(page.roomId, nextRoomId);
}

/** A story whose pictures don't come is left out: it must not keep the player from the room. */
async function tell(story: ChapterStory): Promise<void> {
  const stories = Entry.require(ChapterStoryViewController);
  if (!stories) return;
  const pictures = await withSpinner(atMost(LONGEST_SHOW, stories.preloadChapterResources(story)));
  if (pictures) await stories.showChapterStory(story, pictures);
}

async function loadBehindCurtain(page: RoomViewController): Promise<void> {
  await curtain('playCloseCurtainAnimation');
  await atMost(LONGEST_CURTAIN, page.loadAllRoomResources());
}

async function withSpinner<T>(load: Promise<T>): Promise<T> {
  const spinner = LoadingManager.instance.showLoading();
  try {
    return await load;
  } finally {
    LoadingManager.instance.hideLoading(spinner);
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
    try {
      return await withSpinner(loader.loadRoomBasePrefab());
    } catch (error) {
      Logger.warn(`The next room is not here yet: ${error}`);
    }
    if (!(await askForPatience())) return null;
  }
}

const askForPatience = (): Promise<boolean> =>
  new Promise((resolve) => {
    const dialog = Entry.require(CommonViewController);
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

const curtain = (play: 'playCloseCurtainAnimation' | 'playOpenCurtainAnimation'): Promise<void> =>
  new Promise((resolve) => {
    const controller = Entry.require(AnimationViewController);
    if (controller) controller[play](resolve);
    else resolve();
  });
