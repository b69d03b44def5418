import { slot } from '../../core/port';

/** What the tabs ask of the floors above them. */
export const tabPorts = slot('tabPorts', {
  /** Whether the guide of that checker is to run now. */
  isCheckerSatisfied: (_checker: unknown): boolean => false,
  /** Seconds that the player's cup still lasts; 0 without one. */
  currentCupSeconds: (): number => 0,
});
