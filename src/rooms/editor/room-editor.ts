import { Component, registered } from '../../engine';

/** Saved with the player's room. */
export const RoomPuzzleStep = { UNSOLVED: 0, ERROR: 1, SOLVED: 2 } as const;
export type RoomPuzzleStep = (typeof RoomPuzzleStep)[keyof typeof RoomPuzzleStep];

/** A scene of the room with a problem and two ways out. */
export interface RoomPuzzle {
  /** Its number in the room, from 1. */
  readonly id: number;
  /** It is gone once this is built. */
  readonly objectId?: string;
  readonly [detail: string]: unknown;
}

/** On a room's top node: the puzzles that the room opens with, if it has any. */
@registered('RoomEditor')
export class RoomEditor extends Component {
  initPuzzleAnimations: readonly unknown[] = [];
  successPuzzleAnimations: readonly unknown[] = [];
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
