import { hook } from '../../core/port';

export const candyHooks = {
  /** Called when the player has got a candy from the board. */
  candyEarned: hook<() => void>('candy.candyEarned'),
  /**
   * The player's store of candy is full. A listener returns whether a guide explains this, because
   * then no notice is needed.
   */
  guidesToFullStore: hook<() => boolean>('candy.guidesToFullStore'),
  /** Called when the player's store of candy has just become full, if no guide explains this. */
  storeFilled: hook<() => void>('candy.storeFilled'),
  passLevelGained: hook<() => void>('candy.passLevelGained'),
};
