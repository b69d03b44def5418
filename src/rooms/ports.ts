import { slot } from '../core/port';

/** What rooms ask of the floors above them. */
export const roomPorts = slot('roomPorts', {
  /** Something was built. Returns whether a guide begins. */
  checkMainBuildRoomGuide: (): boolean => false,
  /** The player reached a new level by building: what is offered then may come up. */
  executeLevelUpProcess: (): void => {},
});
