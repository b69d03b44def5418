import { registered } from '../engine';
import { BaseRoomView } from './base-room-view';

/** Shows the current main room, below all other views. */
@registered('RoomView')
export class RoomView extends BaseRoomView {
  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }
}
