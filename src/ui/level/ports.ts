import { hook, slot } from '../../core/port';

export const levelPorts = slot('levelPorts', {
  /** False once everything is built that gives experience: then no next level is promised. */
  hasMoreExp: (): boolean => true,
});

/** The player has closed the window of the newest level. */
export const levelAnnounced = hook('level.announced');
