import { hook } from '../../core/port';

export const candyHooks = {
  /** The board has given a candy. */
  candyEarned: hook<() => void>('candy.candyEarned'),
  /** The store is full. Returns whether a guide tells so, in place of the notice. */
  guidesToFullStore: hook<() => boolean>('candy.guidesToFullStore'),
  /** Once for each filling. */
  storeFilled: hook<() => void>('candy.storeFilled'),
  passLevelGained: hook<() => void>('candy.passLevelGained'),
};
