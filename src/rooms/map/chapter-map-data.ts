import { ChapterModel } from '../../config/models';
import { GameModule } from '../../core/game-enum';
import { type ChapterRow, RoomConfigController } from '../model/room-config-controller';
import { RoomInfoProvider } from '../model/room-info-provider';

/** State of a chapter, as the row below the map shows it. */
export interface ChapterIconData {
  readonly name: string;
  /** False for a chapter without rooms, which the map announces for later. */
  readonly hasRooms: boolean;
  /** Whether the player has reached the chapter. Chapters that aren't reached yet are grey. */
  readonly highlight: boolean;
  readonly finished: number;
  readonly rooms: number;
}

/** State of a room. The map shows each room as a shop. */
export interface RoomRoadMapData {
  readonly isCurrent: boolean;
  readonly isComplete: boolean;
  /** Number of the room: "2-3." is the third room of the second chapter. */
  readonly roomNo: string;
  /** Text key of the room's name. */
  readonly areaName: string;
  /** Built objects, in percent of all. */
  readonly progress: number;
  /** Built objects and all objects, such as "4/12". */
  readonly speed: string;
}

const { Main } = GameModule;

export const chapterModels = (): readonly ChapterRow[] => ChapterModel.modelsArray;

export const curChapterIndex = (): number =>
  Math.max(0, RoomConfigController.chapterIndexOfRoom(RoomInfoProvider.mainRoom.roomId));

export const lastChapterIndexWithRooms = (): number =>
  chapterModels().findLastIndex(({ belongArea }) => belongArea.length > 0);

/**
 * Whether a room is finished and the player has gone on to the next one. The player can't leave the
 * very last room, so there it is enough that everything is built.
 */
function isComplete(roomId: string): boolean {
  const { mainRoom } = RoomInfoProvider;
  if (roomId !== mainRoom.roomId) return Number(roomId) < Number(mainRoom.roomId);
  return mainRoom.roomAllBuilt;
}

export function chapterNameAndProgress({ chapterName, belongArea }: ChapterRow): ChapterIconData {
  const [first] = belongArea;
  return {
    name: chapterName,
    hasRooms: first !== undefined,
    highlight: first !== undefined && Number(first) <= Number(RoomInfoProvider.mainRoom.roomId),
    finished: belongArea.filter(isComplete).length,
    rooms: belongArea.length,
  };
}

/** Returns the number of the chapter and of the room in it, such as "2-3.". */
export function getRoomNo(roomId: string): `${number}-${number}.` | '' {
  const chapter = RoomConfigController.chapterIndexOfRoom(roomId);
  const room = chapterModels()[chapter]?.belongArea.indexOf(roomId) ?? -1;
  return room < 0 ? '' : `${chapter + 1}-${room + 1}.`;
}

export function mapCellDataOfRoom(roomId: string): RoomRoadMapData | null {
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
