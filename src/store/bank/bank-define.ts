import type { Point } from '../../engine';
import type { pbMsg } from '../../protocol/messages';

/** Why the window opens. */
export enum BankTriggerType {
  NONE = 0,
  /** The entrance button. */
  MAIN = 1,
  LOGIN = 2,
  /** The bank is full. */
  LIMIT = 3,
  CAN_BUY = 4,
  BOARD = 5,
  AFTER_REWARD = 6,
  /** It has just become full. */
  LIMIT_FIRST = 7,
  /** A tap on its card or its floating window. */
  TASK = 8,
}

export interface BankProgress {
  /** Worth a look: the card comes into view and plays it. Else it only refreshes. */
  readonly showWindow: boolean;
  /** The savings before this order. */
  readonly savingValue: number;
  /** From where the diamonds fly, in the world. */
  readonly startPosition: Point;
  readonly isFirstLimit: boolean;
  /** The window opens afterwards. */
  readonly showBankView: boolean;
}

declare module '../../core/event-name' {
  interface EventPayloads {
    /** Without a payload where no order has caused it. */
    [EventName.BANK_PROGRESS_UPDATE]: [progress?: BankProgress];
    [EventName.BANK_BUY_SUCC]: [rewards: readonly pbMsg.RewardItem[]];
  }
}
