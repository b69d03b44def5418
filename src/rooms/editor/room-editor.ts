import { Component, registered } from '../../engine';
import { RoomPuzzleStep } from '../model/user-scene-data-model';
import type { ChoiceAnimation, RoomPuzzle } from '../puzzle/puzzle-data';

/** On a room's top node: the puzzles that the room opens with, if it has any. */
@registered('RoomEditor')
export class RoomEditor extends Component {
  initPuzzleAnimations: readonly ChoiceAnimation[] = [];
  successPuzzleAnimations: readonly ChoiceAnimation[] = [];
  puzzles: readonly RoomPuzzle[] = [];

  /** The puzzle that the player is at, with its saved step; once that is solved the one after it. */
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
