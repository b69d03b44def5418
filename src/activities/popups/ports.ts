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
   * Returns whether pop-ups must wait for something that belongs to the current page: an event's
   * banner, the unfolded tray of buttons, or a series of windows that the page itself opens.
   */
  holdsScreen: hook<() => boolean>('popups.holdsScreen'),
  /**
   * Returns whether the player must not be interrupted, for example during a timed shift. Then the
   * only pop-ups that may still open are those in `causedByPlayer` with the urgency "owed".
   */
  cantPopup: hook<() => boolean>('popups.cantPopup'),
};
