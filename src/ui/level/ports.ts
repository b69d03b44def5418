import { hook, slot } from '../../core/port';

export const levelPorts = slot('levelPorts', {
  /**
   * False as soon as everything that gives experience has been built. Then no window promises a
   * next level.
   */
  hasMoreExp: (): boolean => true,
});

/** Called when the player has closed the window that announces the newest level. */
export const levelAnnounced = hook('level.announced');
