import { slot } from '../../core/port';

/** What the puzzles of a room ask of the floors above them. */
export const puzzlePorts = slot('puzzlePorts', {
  /** The choices of that turn, from 1, are on the screen: a guide may point at one. */
  checkRoomPuzzleGuide: (_turn: number): void => {},
});
