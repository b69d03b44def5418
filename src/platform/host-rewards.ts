import { slot } from '../core/port';

/**
 * Reward windows for features of the host, such as its sidebar. The host's platform adapter opens
 * them through this slot.
 */
export const rewardWindowsForHost = slot('rewardWindowsForHost', {
  showCollectionReward: (): void => {},
  showSignsReward: (): void => {},
  showSubscribeReward: (): void => {},
  showShareReward: (): void => {},
  /** Called when the host has failed to share something, unless the player cancelled it. */
  cancelShareReward: (): void => {},
  /** Whether there are kinds of notices to which the player hasn't subscribed. */
  hasUnacceptedNotices: (): boolean => false,
  /** Whether the host has a sidebar whose reward the player hasn't received yet. */
  hasSidebarReward: (): boolean => false,
});
