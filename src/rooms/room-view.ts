import { registered } from '../engine';
import { BaseRoomView } from './base-room-view';

/** The player's room in the lane, under all other views. */
@registered('RoomView')
export class RoomView extends BaseRoomView {
  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }
}
