import { hook, slot } from '../../core/port';
import type { PopupName } from './popup-order';
import type { PopupTask } from './show-view-task';

/** The pop-ups of all features. A name that no feature provides is skipped. */
export const popups = slot<Partial<Record<PopupName, PopupTask>>>('popups', {});

/**
 * Each function starts the guide to a newly unlocked tab if it is due, and returns whether it has
 * started. At most one of them does.
 */
export const tabUnlockGuides = slot('tabUnlockGuides', {
  card: (): boolean => false,
  cup: (): boolean => false,
  rank: (): boolean => false,
});

export const popupHooks = {
  /**
   * Returns whether pop-ups must wait because of the current page: it is between two windows of its
   * own, or shows its unfolded tray of buttons.
   */
  holdsScreen: hook<() => boolean>('popups.holdsScreen'),
  /**
   * Returns whether the player is in the middle of something, such as a timed shift. Then only
   * pop-ups may open that answer a move or a followed link.
   */
  cantPopup: hook<() => boolean>('popups.cantPopup'),
};
