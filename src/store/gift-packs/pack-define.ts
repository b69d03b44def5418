import type { ConfigRow } from '../../config/config-model';
import type { pbMsg } from '../../protocol/messages';

/**
 * A row of the gift table. `TriggeNum` holds a threshold for each of `Triggertype`, `countdown` the
 * seconds for which an offer stands, and `winTime` those from one offer to the next.
 */
export type Pack = ConfigRow<pbMsg.Gift>;

/** When a pack that is sold out can be bought again. Days and weeks begin in UTC+8. */
export enum GiftQuotaType {
  /** With each new offer of it. */
  Common = 0,
  Day = 1,
  Week = 2,
  Forever = 3,
}

/** What puts a pack on offer. One without a trigger always is. */
export enum GiftBoxTriggerType {
  /** Once, from this level on. */
  Level = 1,
  /** Energy ran out so often since the last offer of this kind. */
  PowerEmpty = 2,
  /** The same within one day. */
  PowerEmptyInDay = 3,
  /** A payment in diamonds failed, from this level on. */
  DiamondShort = 4,
  /** Seconds since the game started. */
  OnlineTime = 5,
}
