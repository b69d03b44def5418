import { hook, slot } from '../../core/port';
import type { AnyViewController } from '../base-view-controller';

/** What the tabs need from higher layers. */
export const tabPorts = slot('tabPorts', {
  /**
   * Whether it is time for a guide. `checker` names the rule that decides this. If so, `startGuide`
   * starts the guide.
   */
  isGuideDue: (_checker: string): boolean => false,
  startGuide: (_checker: string): void => {},
  /** The window that the main module's cup tab opens instead of a page. */
  cupList: (): AnyViewController | null => null,
  /** Seconds until the player's current cup ends, or 0 if there is none. */
  currentCupSeconds: (): number => 0,
});

/**
 * Called when the curtain is down and the player is about to change between the main game and a
 * cup. Views that belong to the old module must close now.
 */
export const moduleLeaving = hook('tabs.moduleLeaving');

/**
 * Called when another module has become the current one, before its pages are shown. The player's
 * saved record already names the new cup then. `cupId` is the id of that cup, or empty in the main
 * game.
 */
export const moduleChanged = hook<(cupId: string) => void>('tabs.moduleChanged');
