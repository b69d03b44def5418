import { hook, slot } from '../../core/port';
import type { AnyViewController } from '../base-view-controller';

/** What the tabs need from higher layers. */
export const tabPorts = slot('tabPorts', {
  /** Whether the guide of this checker should run now. If so, `startGuide` starts it. */
  isGuideDue: (_checker: string): boolean => false,
  startGuide: (_checker: string): void => {},
  /** The window that the main module's cup tab opens instead of a page. */
  cupList: (): AnyViewController | null => null,
  /** Seconds until the player's current cup ends, or 0 if there is none. */
  currentCupSeconds: (): number => 0,
});

/**
 * Called when the curtain is down and the module is about to change. Views that belong to the old
 * module must close now.
 */
export const moduleLeaving = hook('tabs.moduleLeaving');

/**
 * Called when the player's record contains the cup of the new module, or none, and before its pages
 * are shown.
 */
export const moduleChanged = hook<(cupId: string) => void>('tabs.moduleChanged');
