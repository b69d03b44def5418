import { registered } from '../../../engine';
import { BaseRoomView } from '../../../rooms/base-room-view';

/** Shows a cup's room. It uses the same prefab as the rooms of the main game. */
@registered('CupRoomView')
export class CupRoomView extends BaseRoomView {
  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  override get viewPrefabPath(): string {
    return `${this.viewPrefabDirectory()}/room_view`;
  }
}
