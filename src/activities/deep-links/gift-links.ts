import type { ShareType } from '../../core/game-enum';
import type { LaunchQuery } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';

/** A gift that a player has put aside on the server, for the first player who opens its link. */
export interface GiftLink {
  /** The name of the feature to which the gift belongs, such as "card". */
  readonly activity: string;
  readonly recordId: string;
  /**
   * What the link says about the gift. Anybody can change a link, so only the server's data counts.
   */
  readonly details: LaunchQuery;
}

export function shareGift(gift: GiftLink, title: string, type: ShareType, imageUrl = ''): void {
  const { platform } = PlatformManager.instance;
  if (!platform.enableShare()) return;
  const { recordId, activity, details } = gift;
  const query = Object.entries({ recordId, activity, ...details }).map((pair) => pair.join('='));
  platform.share({ title, imageUrl, query: query.join('&') }, type);
}

/**
 * Removes a gift from the link with which the game was opened. Called when the player has the gift,
 * or when nobody can get it any more.
 */
export const forgetGiftLink = (recordId: string): void =>
  PlatformManager.instance.platform.removeGiftFromLink(recordId);

/** Returns the gift that a link contains for this feature; null if there is none. */
export function findGiftLink(query: LaunchQuery, activity: string): GiftLink | null {
  const { recordId } = query;
  return recordId && query.activity === activity ? { activity, recordId, details: query } : null;
}
