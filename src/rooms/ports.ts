import { slot } from '../core/port';

/** What the rooms need from higher layers. */
export const roomPorts = slot('roomPorts', {
  /** Called after something was built. Returns whether a guide starts. */
  checkMainBuildRoomGuide: (): boolean => false,
  /**
   * Called when the choices of a puzzle are on the screen, so that a guide can point at one. `turn`
   * is 1 for the first puzzle that is shown after the room has opened, 2 for the second.
   */
  checkRoomPuzzleGuide: (_turn: number): void => {},
  /**
   * Called when the player has reached a new level by building, so that the offers for it can open.
   * Isn't called if the room is finished.
   */
  executeLevelUpProcess: (): void => {},
});
