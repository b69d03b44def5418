import { Entry } from '../../core/entry';
import { GameModule } from '../../core/game-enum';
import { slot } from '../../core/port';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import type { BaseRoomViewController } from '../base-room-view-controller';
import { CurrentRoom } from './current-room';
import { UserSceneDataModel } from './user-scene-data-model';

const sceneData = (): UserSceneDataModel =>
  PlayerManager.instance.userData.getArea(UserSceneDataModel);

const mainRoom = new CurrentRoom(GameModule.Main, ResourceType.Star, sceneData);

/** The current room of each module that has rooms: the main game, and others such as the cup. */
export const moduleRooms = slot<Partial<Record<GameModule, CurrentRoom>>>('moduleRooms', {
  [GameModule.Main]: mainRoom,
});

export const moduleRoomPages = slot<Partial<Record<GameModule, () => BaseRoomViewController>>>(
  'moduleRoomPages',
  {},
);

/** Gives access to the rooms that the player is building: one for each module that has rooms. */
export class RoomInfoProvider {
  /** The module that the player is in: the main game or the cup. Each has its own rooms. */
  static get currentGameModule(): GameModule {
    return Entry.getManager(TabBarManager)?.currentGameModule || GameModule.Main;
  }

  static get currentRoom(): CurrentRoom | null {
    return RoomInfoProvider.getRoom(RoomInfoProvider.currentGameModule);
  }

  static getRoom(module: GameModule): CurrentRoom | null {
    return moduleRooms[module] ?? null;
  }

  static get currentRoomViewController(): BaseRoomViewController | null {
    return RoomInfoProvider.getRoomViewController(RoomInfoProvider.currentGameModule);
  }

  static getRoomViewController(module: GameModule): BaseRoomViewController | null {
    return moduleRoomPages[module]?.() ?? null;
  }

  static get mainRoom(): CurrentRoom {
    return mainRoom;
  }

  /** The saved room of the main game, even while the player is in the cup. */
  static get sceneData(): UserSceneDataModel {
    return sceneData();
  }
}
