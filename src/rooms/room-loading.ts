import { retryLoadWhileWanted } from '../core/assets/load-while-wanted';
import { timers } from '../engine';
import type { BaseRoomView } from './base-room-view';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import type { Room } from './room';

/**
 * The longest that the player waits, in seconds: `room` for a room with everything in it,
 * `furniture` for the furniture after the room itself has appeared.
 */
const LONGEST_WAIT = { room: 3, furniture: 1 } as const;
/** Seconds until the page shows a placeholder for a room that is still loading. */
const PLACEHOLDER_DELAY = 2;

/**
 * Loads a room for its page, then its furniture piece by piece. Files that fail to load are tried
 * again for as long as the page shows this room.
 */
export class RoomLoading {
  /**
   * Resolves when the room itself is on the page. Its furniture may still be missing. Resolves with
   * null if the room was removed before.
   */
  readonly room: Promise<Room | null>;
  /** Resolves when all furniture is there, or when the room was removed. */
  readonly untilFurnished: Promise<unknown>;
  /** Resolves when the pictures of the room's unsolved puzzles are loaded. */
  private readonly untilPuzzlesLoaded: Promise<void>;
  private hasEnded = false;
  private mayLoadFurniture = false;

  /** No furniture loads before `first` has resolved. */
  constructor(
    private readonly page: BaseRoomView,
    readonly loader: RoomResourceLoader,
    private readonly first: Promise<unknown>,
  ) {
    void first.then(() => {
      this.mayLoadFurniture = true;
    });
    this.room = this.showRoom();
    this.untilPuzzlesLoaded = this.room.then(async (room) => {
      if (roomPuzzles.hasUnfinishedPuzzle) await room?.loadPuzzleAssets();
    });
    this.untilFurnished = this.room.then((room) => room && this.showContents(room));
  }

  /**
   * Resolves when the player can use the room, or after a few seconds even if files are still
   * missing.
   */
  async untilUsableOrTimeout(): Promise<void> {
    const furniture = this.room.then(async () => {
      if (this.mayLoadFurniture) await timers.sleep(LONGEST_WAIT.furniture);
    });
    const enough = Promise.all([
      this.untilPuzzlesLoaded,
      Promise.race([this.untilFurnished, furniture]),
    ]);
    await timers.withTimeout(LONGEST_WAIT.room, enough);
  }

  unloadRoom(): void {
    this.hasEnded = true;
    this.page.removeRoom();
    RoomResourceLoader.releaseRoomLoader(this.loader);
  }

  private async showRoom(): Promise<Room | null> {
    const { page, loader } = this;
    const isWanted = () => !this.hasEnded;
    const lateness = timers.delay(
      PLACEHOLDER_DELAY,
      () => isWanted() && page.showPlaceholderRoom(),
    );
    const bring = async () => {
      const prefab = await loader.loadRoomBasePrefab();
      return isWanted() ? page.setRoom(prefab, loader) : null;
    };
    const room = await retryLoadWhileWanted(`Room ${loader.roomId}`, bring, isWanted);
    timers.cancel(lateness);
    return room;
  }

  private async showContents(room: Room): Promise<void> {
    await this.first;
    if (!roomPuzzles.hasUnfinishedPuzzle) void room.showPuzzlesAsSolved();
    await room.showObjectsWithoutAnimation(this.page.viewController.room.builtObjectIds);
  }
}
