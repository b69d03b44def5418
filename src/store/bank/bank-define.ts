import type { Point } from '../../engine';
import type { pbMsg } from '../../protocol/messages';

/** The occasion on which the piggy bank's window opens. */
export enum BankTriggerType {
  NONE = 0,
  /** The player tapped the entrance button. */
  MAIN = 1,
  LOGIN = 2,
  /** The bank is full, and was full before. */
  LIMIT = 3,
  CAN_BUY = 4,
  BOARD = 5,
  AFTER_REWARD = 6,
  /** The bank has just become full. */
  LIMIT_FIRST = 7,
  /** The player tapped the bank's card or its floating window. */
  TASK = 8,
}

export interface BankProgress {
  /**
   * Whether the order strip may scroll to the bank's card and animate the savings there. Otherwise
   * the card only refreshes.
   */
  readonly showWindow: boolean;
  /** Savings before this order, in diamonds. */
  readonly savingValue: number;
  /** Where the diamonds start to fly, in world coordinates. */
  readonly startPosition: Point;
  readonly isFirstLimit: boolean;
  /**
   * Whether the bank's window opens after the animation, because the savings have reached a gift or
   * the amount that can be bought.
   */
  readonly showBankView: boolean;
}

declare module '../../core/event-name' {
  interface EventPayloads {
    /** The argument is missing if the change wasn't caused by an order. */
    [EventName.BANK_PROGRESS_UPDATE]: [progress?: BankProgress];
    [EventName.BANK_BUY_SUCC]: [rewards: readonly pbMsg.RewardItem[]];
  }
}
