import type { ConfigRow } from '../../config/config-model';
import type { pbMsg } from '../../protocol/messages';

/**
 * A row of the gift table. `TriggeNum` holds a threshold for each trigger in `Triggertype`,
 * `countdown` the seconds for which an offer lasts, and `winTime` the seconds from the start of one
 * offer of the pack to the next.
 */
export type Pack = ConfigRow<pbMsg.Gift>;

/**
 * When the quota of a pack is renewed, which limits how often the player can buy it. Days and weeks
 * begin at midnight in UTC+8.
 */
export enum GiftQuotaType {
  /** With each new offer of the pack. */
  Common = 0,
  Day = 1,
  Week = 2,
  Forever = 3,
}

/**
 * Reasons for putting a pack on offer. A pack without a trigger is always on offer. The pack's
 * threshold is a level, a number of times or seconds.
 */
export enum GiftBoxTriggerType {
  /** The player has reached the level. Such a pack is offered only once. */
  Level = 1,
  /** Energy has run out so many times since the last offer of an energy pack. */
  PowerEmpty = 2,
  /** As `PowerEmpty`, but only the current day counts. */
  PowerEmptyInDay = 3,
  /** The player had too few diamonds for something, and has reached the level. */
  DiamondShort = 4,
  /** The player has been in the game for so many seconds since it started. */
  OnlineTime = 5,
}
