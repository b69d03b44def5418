import { Node, type Prefab, registered, timers, uiSound } from '../../engine';
import { BaseView } from '../../ui';
import type { RoomResourceLoader } from '../model/room-resource-loader';
import { Room } from '../room';
import type { CompleteRoomViewController } from './complete-room-view-controller';

/** Seconds between the beginnings of two objects' animations. They overlap a little. */
const PACE = 0.65;

/** Shows a finished room. It is empty at first, then its objects appear one after the other. */
@registered('CompleteRoomView')
export class CompleteRoomView extends BaseView {
  declare viewController: CompleteRoomViewController;

  private readonly parts = this.needs({ room_container: Node });
  private room: Room | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  protected override onInit(): void {
    this.parts.room_container.on('touch-end', (touch) => this.room?.hopTouchedFurniture(touch));
  }

  /**
   * Shows the room as it was before anything was built, and loads what `replayBuilding` shows.
   * Rejects if any part of the room can't be loaded.
   */
  async showUnbuiltRoom(prefab: Prefab, loader: RoomResourceLoader): Promise<void> {
    const room = new Room(prefab, loader);
    this.room = room;
    this.parts.room_container.addChild(room.node);
    void room.showPuzzlesAsSolved();
    await Promise.all(room.objects.map((group) => group.loadSpineResource()));
    await room.showObjectsWithoutAnimation([]);
  }

  /**
   * Shows the objects in an order in which they could be built: the first object of each group,
   * then the second of each, and so on.
   */
  async replayBuilding(): Promise<void> {
    const { room } = this;
    if (!room) return;
    await timers.sleep(0.5);
    const arrivals: Promise<void>[] = [];
    const playSound = (path: string) => uiSound.play(path);
    const steps = Math.max(0, ...room.objects.map(({ objectIds }) => objectIds.length));
    for (let step = 0; step < steps; step++) {
      for (const { objectIds } of room.objects) {
        const id = objectIds[step];
        if (!id || !this.isValid()) continue;
        arrivals.push(room.playBuildAnimationWithId(id, playSound));
        await timers.sleep(PACE);
      }
    }
    await Promise.all(arrivals);
    if (this.isValid()) await room.playCompleteAnimation();
  }

  protected override onDestroy(): void {
    this.viewController.discardFilesUnlessCurrent();
  }
}
