import { slot } from '../core/port';

/** What the rooms need from higher layers. */
export const roomPorts = slot('roomPorts', {
  /** Called after something was built. Returns whether a guide starts. */
  checkMainBuildRoomGuide: (): boolean => false,
  /**
   * Called when the player has reached a new level by building, so that the offers for it can open.
   */
  executeLevelUpProcess: (): void => {},
});
