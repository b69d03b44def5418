import { AudioPath } from '../../core/audio-path';
import { Node, type Prefab, registered, timers, uiSound } from '../../engine';
import { BaseView } from '../../ui';
import type { RoomResourceLoader } from '../model/room-resource-loader';
import { Room } from '../room';
import type { CompleteRoomViewController } from './complete-room-view-controller';

/** Seconds from one object to the next: it begins to come while the former still settles. */
const PACE = 0.65;

/** A finished room, empty at first. */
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

  /** Fails when a part of it can't be loaded. */
  async setRoom(prefab: Prefab, loader: RoomResourceLoader): Promise<void> {
    const room = new Room(prefab, loader);
    this.room = room;
    this.parts.room_container.addChild(room.node);
    void room.showPuzzleOutcome();
    await Promise.all(room.objects.map((group) => group.loadSpineResource()));
    await room.showObjectsWithoutAnimation([]);
  }

  /** Everything comes back in the order in which it may be built: each group's first object first. */
  async replay(): Promise<void> {
    const { room } = this;
    if (!room) return;
    await timers.sleep(0.5);
    const arrivals: Promise<void>[] = [];
    const cheer = () => uiSound.play(AudioPath.SFX_BUILD);
    const steps = Math.max(0, ...room.objects.map(({ objectIds }) => objectIds.length));
    for (let step = 0; step < steps; step++) {
      for (const { objectIds } of room.objects) {
        const id = objectIds[step];
        if (!id || !this.isValid()) continue;
        arrivals.push(room.playBuildAnimationWithId(id, cheer));
        await timers.sleep(PACE);
      }
    }
    await Promise.all(arrivals);
    if (this.isValid()) await room.playCompleteAnimation();
  }

  protected override onDestroy(): void {
    this.viewController.releaseRoom();
  }
}
