import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { PassName } from './pass-settings';

/** The period in which a pass is played. An `Activity` can serve as one. */
export interface PassRun {
  readonly id: number | string;
  /** Whether rewards can be claimed and tracks bought. */
  isOnline(): boolean;
  /** Whether players can also earn points, and not only claim rewards and buy tracks. */
  isOpenCanPlay(): boolean;
  /** Returns the seconds until the end of play. */
  intervalToClose(): number;
}

/** How a pass differs from the others. Most passes need none of these. */
export interface PassRules {
  /**
   * Returns the current run. Only needed if this isn't the run of the live event that belongs to
   * the pass: the task pass has runs of its own, and for a level cup, the cup itself is the run.
   */
  run?(): PassRun | null;
  /**
   * Whether the run with this id, which may be an earlier run, is no longer online. Required if
   * `run` is defined.
   */
  isOver?(runId: string): boolean;
  /**
   * Whether the player's level is high enough for the pass. If omitted, the common minimum level of
   * live events applies.
   */
  levelOK?(): boolean;
  /** An additional condition for the purchase reminder. */
  canRemind?(): boolean;
  /**
   * Whether the red dot shows although no reward waits. By default, it shows while the player
   * hasn't opened the pass window in this run.
   */
  hasNews?(): boolean;
}

/**
 * The passes that are switched on. A live event switches its pass on with `scope.provide(passes, {
 * candy: {} })`.
 */
export const passes = slot<Partial<Record<PassName, PassRules>>>('passes', {});

export const passHooks = {
  /**
   * Called when the player has received rewards of a pass, whether claimed or paid out at the run's
   * end.
   */
  granted: hook<(name: PassName, rewards: readonly pbMsg.RewardItem[]) => void>('pass.granted'),
  /** Called when unclaimed rewards of a run that is over were paid out. */
  settled: hook<(name: PassName, rewards: readonly pbMsg.RewardItem[]) => void>('pass.settled'),
  /** Called when a purchase, or a part of one, was refunded in diamonds. */
  refunded: hook<(rewards: readonly pbMsg.RewardItem[]) => void>('pass.refunded'),
  /** Whether an open window already shows the player that a track of this pass was unlocked. */
  isWatched: hook<(name: PassName) => boolean>('pass.isWatched'),
};
