import { slot } from '../core/port';

/** The windows in which a host's own features are offered, for the adapter of that host. */
export const hostRewards = slot('hostRewards', {
  showCollectionReward: (): void => {},
  showSignsReward: (): void => {},
  showSubscribeReward: (): void => {},
  showShareReward: (): void => {},
  /** The host has let the player share nothing. */
  cancelShareReward: (): void => {},
  /** There are notices that the player has not subscribed to. */
  hasUnacceptedNotices: (): boolean => false,
  /** The host has a sidebar, and its reward is still to be had. */
  hasSidebarReward: (): boolean => false,
});
