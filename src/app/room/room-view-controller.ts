import { registered } from '../../engine';
import { BaseView, BaseViewController } from '../../ui';

/** The lane with the player's house, under all other views. */
@registered('RoomView')
export class RoomView extends BaseView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/room';
  }
}

@registered('RoomViewController')
export class RoomViewController extends BaseViewController<RoomView> {}
