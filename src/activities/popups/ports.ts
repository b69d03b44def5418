import { hook, slot } from '../../core/port';
import type { PopupName } from './popup-order';
import type { PopupTask } from './show-view-task';

/** What may come up by itself. One that no feature provides is skipped. */
export const popups = slot<Partial<Record<PopupName, PopupTask>>>('popups', {});

/** Each returns whether its guide begins: one at most does. */
export const tabUnlockGuides = slot('tabUnlockGuides', {
  card: (): boolean => false,
  cup: (): boolean => false,
  rank: (): boolean => false,
});

export const popupHooks = {
  /** Returns whether a page is between two windows of its own, or shows its tray: nothing may step in. */
  holdsScreen: hook<() => boolean>('popups.holdsScreen'),
  /** Returns whether the player is in the middle of something that only answers to a move may break. */
  cantPopup: hook<() => boolean>('popups.cantPopup'),
};
