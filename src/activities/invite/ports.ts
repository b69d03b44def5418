import { slot } from '../../core/port';
import type { Prefab } from '../../engine';
import type { ChildView, Waiting } from '../../ui';

/** Another page of the invitation window. */
export interface InvitePage extends ChildView {
  /** It is in front while it is chosen and the window stands still. */
  setInFront(isInFront: boolean): void;
}

/** The host's game club, whose tasks share the window and its red dot. */
export const invitePorts = slot('invitePorts', {
  hasClub: (): boolean => false,
  /** There is a task to do or a reward to take. */
  clubTasks: (): Waiting => false,
  /** `tile` shows one reward. */
  createClubPage: (_tile: Prefab): InvitePage | null => null,
});
