import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { PassName } from './pass-settings';

/** The time in which a pass is played. An `Activity` is one. */
export interface PassRun {
  readonly id: number | string;
  /** Rewards can be claimed and tracks bought. */
  isOnline(): boolean;
  /** Points can be earned too. */
  isOpenCanPlay(): boolean;
  /** Seconds. */
  intervalToClose(): number;
}

/** What is special about a pass; for most of them nothing is. */
export interface PassRules {
  /** In place of the activity of its type: the task pass has runs of its own, a cup has its id. */
  run?(): PassRun | null;
  /** With `run`: whether the run of that id, which need not be the current one, has left the screen. */
  isOver?(runId: string): boolean;
  /** In place of the level at which activities begin. */
  levelOK?(): boolean;
  /** A further condition of the purchase reminder. */
  canRemind?(): boolean;
  /** Lights the red dot, in place of "its window was never opened in this run". */
  hasNews?(): boolean;
}

/** A pass is on when its event provides it here: `scope.provide(passes, { candy: {} })`. */
export const passes = slot<Partial<Record<PassName, PassRules>>>('passes', {});

export const passHooks = {
  /** The rewards of a level are the player's, by whatever way. */
  granted: hook<(name: PassName, rewards: readonly pbMsg.RewardItem[]) => void>('pass.granted'),
  /** They came unasked: what a run that is over still held. */
  settled: hook<(name: PassName, rewards: readonly pbMsg.RewardItem[]) => void>('pass.settled'),
  /** What of a payment has brought nothing, in diamonds. */
  refunded: hook<(rewards: readonly pbMsg.RewardItem[]) => void>('pass.refunded'),
  /** Whether the player is looking at a window that shows how a track of the pass opens. */
  isWatched: hook<(name: PassName) => boolean>('pass.isWatched'),
};
