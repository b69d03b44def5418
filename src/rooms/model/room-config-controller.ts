import type { ConfigModel, RecordOf } from '../../config/config-model';
import {
  ChallengeChapterModel,
  ChallengeLockAreaModel,
  ChallengeSceneModel,
  ChapterModel,
  LockAreaModel,
  SceneModel,
} from '../../config/models';
import { GameModule } from '../../core/game-enum';

export type RoomRow = RecordOf<'LockArea'>;
/** An object that the player can build in a room. */
export type RoomObjectRow = RecordOf<'Scene'>;
export type ChapterRow = RecordOf<'Chapter'>;

interface RoomTables {
  readonly rooms: ConfigModel<RoomRow>;
  readonly objects: ConfigModel<RoomObjectRow>;
  readonly chapters: ConfigModel<ChapterRow>;
}

/** The main rooms and the rooms of the cups have tables of the same structure. */
const tables: Partial<Record<GameModule, RoomTables>> = {
  [GameModule.Main]: { rooms: LockAreaModel, objects: SceneModel, chapters: ChapterModel },
  [GameModule.Cup]: {
    rooms: ChallengeLockAreaModel,
    objects: ChallengeSceneModel,
    chapters: ChallengeChapterModel,
  },
};

/** Value of `exunlockArea` for the first room, which no other precedes. */
const NO_ROOM_BEFORE = '0';

/**
 * Reads the tables of rooms, their objects and their chapters. A module without rooms has empty
 * tables.
 */
export class RoomConfigController {
  static get initRoomId(): string {
    const first = LockAreaModel.modelsArray.find(
      ({ exunlockArea }) => exunlockArea === NO_ROOM_BEFORE,
    );
    return first?.id ?? '1060001';
  }

  // ---- rooms ----

  static getAllRoomModels(module: GameModule): readonly RoomRow[] {
    return tables[module]?.rooms.modelsArray ?? [];
  }

  static roomModelWithRoomId(module: GameModule, roomId: string): RoomRow | undefined {
    return tables[module]?.rooms.getModelById(roomId);
  }

  static nextRoomModelWithRoomId(module: GameModule, roomId: string): RoomRow | undefined {
    return RoomConfigController.getAllRoomModels(module).find(
      ({ exunlockArea }) => exunlockArea === roomId,
    );
  }

  /**
   * Whether the room belongs to the main game, which is true for all rooms that aren't in the table
   * of the cups' rooms. The table of the main rooms isn't used, because a table from the server may
   * lack a room whose pictures still exist.
   */
  static isRoomInMain(roomId: string): boolean {
    return ChallengeLockAreaModel.getModelById(roomId) === undefined;
  }

  // ---- the objects of a room ----

  static getObjectModelsWithRoomId(module: GameModule, roomId: string): readonly RoomObjectRow[] {
    const objects = tables[module]?.objects.modelsArray ?? [];
    return objects.filter(({ belongArea }) => String(belongArea) === roomId);
  }

  /**
   * Returns the ids whose objects still belong to the room. The room's table may have changed since
   * the player built them.
   */
  static existingObjectIds(module: GameModule, roomId: string, ids: readonly string[]): string[] {
    const objects = tables[module]?.objects;
    return ids.filter((id) => String(objects?.getModelById(id)?.belongArea) === roomId);
  }

  static roomObjectModelWithObjectId(module: GameModule, objectId: string): RoomObjectRow {
    const row = tables[module]?.objects.getModelById(objectId);
    if (!row) throw new Error(`RoomObjectModel with objectId ${objectId} not found`);
    return row;
  }

  /**
   * Returns the objects of a room, grouped into lines. The objects of a line are built one after
   * the other.
   */
  static roomObjectModelsWithObjectId(
    module: GameModule,
    roomId: string,
  ): readonly (readonly RoomObjectRow[])[] {
    const objects = RoomConfigController.getObjectModelsWithRoomId(module, roomId);
    return objects
      .filter(({ unlockType }) => unlockType === '')
      .map((head) => RoomConfigController.findModelLineStartWith(head, objects));
  }

  static findModelLineStartWith(
    head: RoomObjectRow,
    candidates: readonly RoomObjectRow[],
  ): readonly RoomObjectRow[] {
    const line: RoomObjectRow[] = [];
    let next: RoomObjectRow | undefined = head;
    while (next) {
      const { id }: RoomObjectRow = next;
      line.push(next);
      next = candidates.find(({ unlockType }) => unlockType === id);
    }
    return line;
  }

  static roomBelongChapterModel(module: GameModule, roomId: string): ChapterRow | undefined {
    return tables[module]?.chapters.modelsArray.find(({ belongArea }) =>
      belongArea.includes(roomId),
    );
  }

  static chapterIndexOfRoom(roomId: string): number {
    return ChapterModel.modelsArray.findIndex(({ belongArea }) => belongArea.includes(roomId));
  }
}
