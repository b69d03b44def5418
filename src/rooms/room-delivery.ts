import { loadWhileWanted } from '../core/assets/load-while-wanted';
import { timers } from '../engine';
import type { BaseRoomView } from './base-room-view';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import type { Room } from './room';

/** Seconds that anybody waits for a room, and for its furniture once the room itself stands. */
const PATIENCE = { room: 3, furniture: 1 } as const;
/** Seconds until the page shows something else in place of the room. */
const LATE = 2;

/**
 * Brings a room onto its page, and then its furniture, piece by piece. What can't be had now is
 * asked for again for as long as the page shows this room.
 */
export class RoomDelivery {
  /** The room itself stands: its walls, and places that may still be empty. Null if it never will. */
  readonly room: Promise<Room | null>;
  /** Everything stands, or the room has left the page. */
  readonly whole: Promise<unknown>;
  /** Those that are due can begin. */
  private readonly puzzles: Promise<void>;
  private hasEnded = false;
  private isFurnitureDue = false;

  /** `first` comes before the furniture. */
  constructor(
    private readonly page: BaseRoomView,
    readonly loader: RoomResourceLoader,
    private readonly first: Promise<unknown>,
  ) {
    void first.then(() => {
      this.isFurnitureDue = true;
    });
    this.room = this.bringRoom();
    this.puzzles = this.room.then(async (room) => {
      if (roomPuzzles.hasUnfinishedPuzzle) await room?.bringPuzzles();
    });
    this.whole = this.room.then((room) => room && this.furnish(room));
  }

  /** For those who would rather go on than wait for a file: settles after a short while at most. */
  async soon(): Promise<void> {
    const furniture = this.room.then(async () => {
      if (this.isFurnitureDue) await timers.sleep(PATIENCE.furniture);
    });
    const enough = Promise.all([this.puzzles, Promise.race([this.whole, furniture])]);
    await timers.atMost(PATIENCE.room, enough);
  }

  /** The room leaves the page, and its pictures the memory. */
  end(): void {
    this.hasEnded = true;
    this.page.removeRoom();
    RoomResourceLoader.releaseRoomLoader(this.loader);
  }

  private async bringRoom(): Promise<Room | null> {
    const { page, loader } = this;
    const isWanted = () => !this.hasEnded;
    const lateness = timers.delay(LATE, () => isWanted() && page.showLateRoom());
    const bring = async () => {
      const prefab = await loader.loadRoomBasePrefab();
      return isWanted() ? page.setRoom(prefab, loader) : null;
    };
    const room = await loadWhileWanted(`Room ${loader.roomId}`, bring, isWanted);
    timers.cancel(lateness);
    return room;
  }

  private async furnish(room: Room): Promise<void> {
    await this.first;
    if (!roomPuzzles.hasUnfinishedPuzzle) void room.showPuzzleOutcome();
    await room.showObjectsWithoutAnimation(this.page.viewController.room.builtObjectIds);
  }
}
