import type { BoardType } from '../../board/model/game-board-define';
import { slot } from '../../core/port';
import type { PassName } from '../model/pass-settings';

/** The rank button of a pass window. Without one, or while it is not shown, there is no button. */
export const passRankings = slot<Partial<Record<PassName, { isShown(): boolean; open(): void }>>>(
  'passRankings',
  {},
);

export interface PassLinks {
  /** In place of the rules that all passes share. */
  openRules?(): void;
  /** Those that bring points, if the main one is not alone. Nobody is led away from there. */
  readonly boards?: readonly BoardType[];
  /** Where the button at the foot leads once the window has closed, in place of the main board. */
  goEarnPoints?(): void;
  /** Whether points can be earned, in place of "its run is open". */
  canEarnPoints?(): boolean;
  /** The key of that button's words. */
  readonly earnButtonText?: string;
}

export const passLinks = slot<Partial<Record<PassName, PassLinks>>>('passLinks', {});
