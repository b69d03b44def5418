import { hook, slot } from '../../core/port';
import type { AnyViewController } from '../base-view-controller';

/** What the tabs ask of the floors above them. */
export const tabPorts = slot('tabPorts', {
  /** Whether the guide of that checker is to run now, and what begins it. */
  isGuideDue: (_checker: string): boolean => false,
  startGuide: (_checker: string): void => {},
  /** What the cup tab of the main module opens in place of a page. */
  cupList: (): AnyViewController | null => null,
  /** Seconds that the player's cup still lasts; 0 without one. */
  currentCupSeconds: (): number => 0,
});

/** The curtain is down, and the module is about to change: views that belong to it go now. */
export const moduleLeaving = hook('tabs.moduleLeaving');

/** The record names the new module's cup, or none; its pages are shown next. */
export const moduleChanged = hook<(cupId: string) => void>('tabs.moduleChanged');
