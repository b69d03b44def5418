import { Component, registered } from '../../engine';
import { RoomPuzzleStep } from '../model/user-scene-data-model';
import type { ChoiceAnimation, RoomPuzzle } from '../puzzle/puzzle-data';

/** Component of a room's top node that holds the puzzles of the room, if it has any. */
@registered('RoomEditor')
export class RoomEditor extends Component {
  initPuzzleAnimations: readonly ChoiceAnimation[] = [];
  successPuzzleAnimations: readonly ChoiceAnimation[] = [];
  puzzles: readonly RoomPuzzle[] = [];

  /**
   * Returns the puzzle that the player has to solve next: the saved one with its step, or the
   * following one if the saved one is solved. Skips puzzles whose `objectId` is already built.
   */
  findNextPuzzleChoice(
    savedId: number,
    savedStep: RoomPuzzleStep,
    isBuilt: (objectId: string) => boolean,
  ): (RoomPuzzle & { step: RoomPuzzleStep }) | null {
    const first = savedStep === RoomPuzzleStep.SOLVED ? savedId + 1 : savedId;
    const next = this.puzzles.find(
      ({ id, objectId }) => id >= first && !(objectId && isBuilt(objectId)),
    );
    if (!next) return null;
    return { ...next, step: next.id === savedId ? savedStep : RoomPuzzleStep.UNSOLVED };
  }
}
