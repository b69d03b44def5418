import { registered } from '../../../engine';
import { BaseRoomView } from '../../../rooms/base-room-view';

/** The page of the lane's rooms, with the room of a cup in it. */
@registered('CupRoomView')
export class CupRoomView extends BaseRoomView {
  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  override get viewPrefabPath(): string {
    return `${this.viewPrefabDirectory()}/room_view`;
  }
}
