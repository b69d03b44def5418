import { slot } from '../../core/port';
import type { Prefab } from '../../engine';
import type { ChildView, RedDotState } from '../../ui';

/** An additional page of the invitation window. */
export interface InvitePage extends ChildView {
  /** Called when this page is selected and the window has finished opening. */
  enableClubButtonAndReload(): void;
  /** Called when another page is selected, and whenever the window begins to open or closes. */
  disableClubButton(): void;
}

/**
 * The game club of the host. Its tasks have a page in the invitation window, and share the window's
 * red dot.
 */
export const gameClubPorts = slot('gameClubPorts', {
  hasClub: (): boolean => false,
  /** Returns true if a reward of the club can be claimed, or 'news' if there is a task to do. */
  clubTasks: (): RedDotState => false,
  /**
   * Creates the game club's page in the invitation window. `tile` is the prefab that shows one
   * reward.
   */
  createClubPage: (_tile: Prefab): InvitePage | null => null,
});
