import { slot } from '../core/port';

/** The windows in which a host's own features are offered, for the adapter of that host. */
export const hostRewards = slot('hostRewards', {
  showCollection: (): void => {},
  showSigns: (): void => {},
  showSubscribe: (): void => {},
  showShare: (): void => {},
  /** The host has let the player share nothing. */
  shareFailed: (): void => {},
  /** There are notices that the player has not subscribed to. */
  hasSubscriptionsLeft: (): boolean => false,
  /** The host has a sidebar, and its reward is still to be had. */
  hasSidebar: (): boolean => false,
});
