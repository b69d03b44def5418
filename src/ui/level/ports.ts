import { hook, slot } from '../../core/port';

export const levelPorts = slot('levelPorts', {
  /**
   * False as soon as everything that gives experience has been built. Then no window promises a
   * next level.
   */
  hasMoreExp: (): boolean => true,
});

/** Called when the window that announces the newest level has closed, or couldn't open. */
export const levelAnnounced = hook('level.announced');
