import type { ConfigRow } from '../../config/config-model';
import type { pbMsg } from '../../protocol/messages';

/**
 * A row of the gift table. `TriggeNum` holds a threshold for each trigger in `Triggertype`,
 * `countdown` the seconds for which an offer lasts, and `winTime` the seconds from the start of one
 * offer of the pack to the next.
 */
export type Pack = ConfigRow<pbMsg.Gift>;

/**
 * When the quota of a pack is renewed. The quota limits how often the player can buy the pack. Days
 * and weeks begin at midnight in UTC+8.
 */
export enum GiftQuotaType {
  /** The quota is renewed with each new offer of the pack. */
  Common = 0,
  Day = 1,
  Week = 2,
  Forever = 3,
}

/**
 * Reasons for putting a pack on offer. A pack without a trigger is always on offer. Depending on
 * the trigger, the pack's threshold is a level, a number of times, or a number of seconds.
 */
export enum GiftBoxTriggerType {
  /**
   * The player has reached the level that the pack's threshold names. Such a pack is offered only
   * once.
   */
  Level = 1,
  /**
   * Since the last offer of an energy pack, energy has run out as many times as the pack's
   * threshold says.
   */
  PowerEmpty = 2,
  /** As `PowerEmpty`, but only the current day counts. */
  PowerEmptyInDay = 3,
  /**
   * The player had too few diamonds for something. The pack's threshold is the level from which
   * this counts.
   */
  DiamondShort = 4,
  /**
   * The player has played for a certain time since the game started. The pack's threshold is that
   * time in seconds.
   */
  OnlineTime = 5,
}
