import { hook } from '../../core/port';

export const candyHooks = {
  /** The player has got a candy from the board. */
  candyEarned: hook<() => void>('candy.candyEarned'),
  /**
   * The store is full. A listener returns whether a guide explains this, so that the notice isn't
   * needed.
   */
  guidesToFullStore: hook<() => boolean>('candy.guidesToFullStore'),
  /** The store has just become full, and no guide explains it. */
  storeFilled: hook<() => void>('candy.storeFilled'),
  passLevelGained: hook<() => void>('candy.passLevelGained'),
};
