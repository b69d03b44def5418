import { createAreaClass } from '../../player/record-model';
import { deleteUnknownFields, pbMsg } from '../../protocol/messages';
import { RoomConfigController } from './room-config-controller';

/** State of a puzzle. These numbers are saved. */
export const RoomPuzzleStep = { UNSOLVED: 0, ERROR: 1, SOLVED: 2 } as const;
export type RoomPuzzleStep = (typeof RoomPuzzleStep)[keyof typeof RoomPuzzleStep];

/**
 * The area of the player's record with the current main room, its built objects and its puzzles.
 */
export class UserSceneDataModel extends createAreaClass(pbMsg.UserSceneData) {
  get currentRoomId(): string {
    return this.id;
  }
  /** Ids of the built objects of the current room, in the order in which they were built. */
  get allBuiltObjectIds(): readonly string[] {
    return this.unlockObjects;
  }
  get hasGotShareReward(): boolean {
    return this.getShareReward;
  }
  set hasGotShareReward(value: boolean) {
    this.getShareReward = value;
  }

  hasObjectBuilt(objectId: string): boolean {
    return this.unlockObjects.includes(objectId);
  }

  hasAnyObjectBuilt(): boolean {
    return this.unlockObjects.length > 0;
  }

  buildObject(objectId: string): void {
    if (!this.hasObjectBuilt(objectId)) this.unlockObjects.push(objectId);
  }

  /** Begins a room with nothing built. If it is the current room, its puzzles stay solved. */
  gotoScene(roomIdToBegin: string): void {
    deleteUnknownFields(this);
    if (roomIdToBegin !== this.id) this.updateScenePuzzle(0, 0);
    this.id = roomIdToBegin;
    this.unlockObjects = [];
    this.getShareReward = false;
  }

  /** The record keeps only the current puzzle, because all puzzles before it are solved. */
  updateScenePuzzle(currentPuzzleId: number, step: RoomPuzzleStep): void {
    this.puzzleId = currentPuzzleId;
    this.puzzleStep = step;
  }

  override deserialization(saved: pbMsg.UserSceneData | null | undefined): this {
    super.deserialization(saved);
    this.unlockObjects = [...new Set(this.unlockObjects)];
    this.id ||= RoomConfigController.initRoomId;
    return this;
  }
}
