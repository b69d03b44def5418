import { hook, slot } from '../../core/port';
import type { FlowName, PopupName } from './flows';
import type { PopupTask } from './show-view-task';

/** The windows that open by themselves. One that no feature provides is skipped. */
export const popups = slot<Partial<Record<PopupName, PopupTask>>>('popups', {});

export interface FundState {
  readonly isPaid: boolean;
  /** A reward was reached and is not taken yet. */
  readonly hasReward: boolean;
}

/** A level-up shows a fund or the level's gift pack. Null: that fund can't be shown. */
export const levelUpFunds = slot('levelUpFunds', {
  LifelongFundTask: (): FundState | null => null,
  GrowthFundTask: (): FundState | null => null,
});

/** After the start and after a level-up. Each returns whether its guide begins: one at most does. */
export const tabUnlockGuides = slot('tabUnlockGuides', {
  card: (): boolean => false,
  cup: (): boolean => false,
  rank: (): boolean => false,
});

export const popupHooks = {
  /** Returns whether the player is in the middle of something that the 30 s loop must not break. */
  cantPopup: hook<() => boolean>('popups.cantPopup'),
  /** Returns whether a page is between two windows of its own, or shows its tray: no flow may step in. */
  holdsScreen: hook<() => boolean>('popups.holdsScreen'),
  /** `completed` is false when a window ended the flow early. */
  flowEnded: hook<(flow: FlowName, completed: boolean) => void>('popups.flowEnded'),
};
