import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { timers } from '../engine';
import type { BaseRoomView } from './base-room-view';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import type { Room } from './room';

/** Seconds that anybody waits for a room, and for its furniture once the room itself stands. */
const LONGEST_WAIT = { room: 3, furniture: 1 } as const;
/** Seconds until the page shows something else in place of the room. */
const PLACEHOLDER_DELAY = 2;

/**
 * Brings a room onto its page, and then its furniture, piece by piece. What can't be had now is
 * asked for again for as long as the page shows this room.
 */
export class RoomDelivery {
  /** The room itself stands: its walls, and places that may still be empty. Null if it never will. */
  readonly room: Promise<Room | null>;
  /** Everything stands, or the room has left the page. */
  readonly untilFurnished: Promise<unknown>;
  /** Those that are due can begin. */
  private readonly untilPuzzlesLoaded: Promise<void>;
  private hasEnded = false;
  private mayLoadFurniture = false;

  /** `first` comes before the furniture. */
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
      if (roomPuzzles.hasUnfinishedPuzzle) await room?.loadPuzzles();
    });
    this.untilFurnished = this.room.then((room) => room && this.showFurniture(room));
  }

  /** For those who would rather go on than wait for a file: settles after a short while at most. */
  async untilUsable(): Promise<void> {
    const furniture = this.room.then(async () => {
      if (this.mayLoadFurniture) await timers.sleep(LONGEST_WAIT.furniture);
    });
    const enough = Promise.all([
      this.untilPuzzlesLoaded,
      Promise.race([this.untilFurnished, furniture]),
    ]);
    await timers.atMost(LONGEST_WAIT.room, enough);
  }

  /** The room leaves the page, and its pictures the memory. */
  removeRoom(): void {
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
    const room = await loadWhileWanted(`Room ${loader.roomId}`, bring, isWanted);
    timers.cancel(lateness);
    return room;
  }

  private async showFurniture(room: Room): Promise<void> {
    await this.first;
    if (!roomPuzzles.hasUnfinishedPuzzle) void room.showPuzzleOutcome();
    await room.showObjectsWithoutAnimation(this.page.viewController.room.builtObjectIds);
  }
}
