import { slot } from '../../core/port';

/** What the puzzles of rooms need from higher layers. */
export const puzzlePorts = slot('puzzlePorts', {
  /**
   * Called when the choices of a puzzle are on the screen, so that a guide can point at one. `turn`
   * is 1 for the first puzzle that is shown after the room has opened, 2 for the second.
   */
  checkRoomPuzzleGuide: (_turn: number): void => {},
});
