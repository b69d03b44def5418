import { slot } from '../../core/port';

export const invitePorts = slot('invitePorts', {
  /** The host's game club has a task to do or a reward to take: they share the red dot. */
  hasClubTasks: (): boolean => false,
});
