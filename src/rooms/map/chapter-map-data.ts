import { ChapterModel } from '../../config/models';
import { GameModule } from '../../core/game-enum';
import { type ChapterRow, RoomConfigController } from '../model/room-config-controller';
import { RoomInfoProvider } from '../model/room-info-provider';

/** A chapter below the map. */
export interface ChapterIconData {
  readonly name: string;
  /** False: its street isn't open yet. */
  readonly hasRooms: boolean;
  /** The player has come so far. */
  readonly highlight: boolean;
  readonly finished: number;
  readonly rooms: number;
}

/** A room as a shop of the map. */
export interface RoomRoadMapData {
  readonly isCurrent: boolean;
  readonly isComplete: boolean;
  /** "2-3." is the third room of the second chapter. */
  readonly roomNo: string;
  /** Key of its name. */
  readonly areaName: string;
  /** In percent. */
  readonly progress: number;
  /** Objects built, and all objects: "4/12". */
  readonly speed: string;
}

const { Main } = GameModule;

export const chapterModels = (): readonly ChapterRow[] => ChapterModel.modelsArray;

/** Of the room that the player is building. */
export const curChapterIndex = (): number =>
  Math.max(0, RoomConfigController.chapterIndexOfRoom(RoomInfoProvider.mainRoom.roomId));

/** The last chapter that has rooms; -1 when none has. */
export const lastPlayableChapterIndex = (): number =>
  chapterModels().findLastIndex(({ belongArea }) => belongArea.length > 0);

/** Finished, and left behind. The very last room can't be left, so there it is enough that all is built. */
function isComplete(roomId: string): boolean {
  const { mainRoom } = RoomInfoProvider;
  if (roomId !== mainRoom.roomId) return Number(roomId) < Number(mainRoom.roomId);
  return mainRoom.roomAllBuilt;
}

export function chapterIconData({ chapterName, belongArea }: ChapterRow): ChapterIconData {
  const [first] = belongArea;
  return {
    name: chapterName,
    hasRooms: first !== undefined,
    highlight: first !== undefined && Number(first) <= Number(RoomInfoProvider.mainRoom.roomId),
    finished: belongArea.filter(isComplete).length,
    rooms: belongArea.length,
  };
}

export function getRoomNo(roomId: string): string {
  const chapter = RoomConfigController.chapterIndexOfRoom(roomId);
  const room = chapterModels()[chapter]?.belongArea.indexOf(roomId) ?? -1;
  return room < 0 ? '' : `${chapter + 1}-${room + 1}.`;
}

/** Null for a room that no table has. */
export function roomRoadMapData(roomId: string): RoomRoadMapData | null {
  const row = RoomConfigController.roomModelWithRoomId(Main, roomId);
  if (!row) return null;
  const { mainRoom } = RoomInfoProvider;
  const complete = isComplete(roomId);
  const current = roomId === mainRoom.roomId && !complete;
  const { length } = RoomConfigController.getObjectModelsWithRoomId(Main, roomId);
  return {
    isCurrent: current,
    isComplete: complete,
    roomNo: getRoomNo(roomId),
    areaName: row.areaName,
    progress: current ? mainRoom.roomProgress : complete ? 100 : 0,
    speed: current ? mainRoom.roomSpeed : `${complete ? length : 0}/${length}`,
  };
}
